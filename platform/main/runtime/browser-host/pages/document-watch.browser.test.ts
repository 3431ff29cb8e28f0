/*
 * Sends pages to addresses that the test site answers slowly, partly or not at all, and checks
 * which of them end in `load-failed`. A local helper opens one page per address, navigates it by
 * `load` or from its own script, and hands back a list that gathers failure texts as they come.
 * The sound group starts before the failing one and both stay open, so a single wait covers them.
 */
import type { ServerResponse } from 'node:http';
import { expect, test } from 'vitest';
import { ERR_ABORTED } from '../../page.types';
import { next, startHost } from '../testing/host.fixture';

const BEGINNING = `<p>${'the beginning '.repeat(200)}`;

/** The limit is one of real time, so all cases wait it out side by side. */
test('a document that stalls or is cut has failed; a slow one, a slow picture and an aborted navigation have not', async () => {
  const { site, open } = await startHost();
  const dripping = new Set<ServerResponse>();
  // A write every 2 s renews the 30 s stall limit, so this document never finishes and yet never
  // counts as stalled.
  const drops = setInterval(() => dripping.forEach((response) => response.write(BEGINNING)), 2000);
  using _ = { [Symbol.dispose]: () => clearInterval(drops) };
  // Two servers' worth of connections: a browser opens only six to one.
  const other = site.foreignOrigin;
  Object.assign(site.routes, {
    '/silent': () => {},
    '/stalls': (response: ServerResponse) => response.write(BEGINNING),
    '/cut': (response: ServerResponse) =>
      response.write(BEGINNING, () => setTimeout(() => response.destroy(), 500)),
    '/drips': (response: ServerResponse) => dripping.add(response),
    '/slow-picture': `<img src="${other}/silent?picture"><iframe src="${other}/stalls?frame"></iframe>`,
    '/slow-script': `<script src="${other}/silent?script"></script>`,
    '/no-content': (response: ServerResponse) => response.writeHead(204).end(),
  });

  async function leave(how: 'load' | 'itself', address: string) {
    const { page } = await open();
    const failures: string[] = [];
    page.on('will-navigate', (url, event) => /refused|mailto/.test(url) && event.preventDefault());
    page.on('load-failed', ({ code, desc }) => code !== ERR_ABORTED && failures.push(desc));
    // The listener must stand before the navigation begins, or the event could pass unheard.
    const started = next(page, 'navigation-started');
    // In the other case the timeout lets `evaluate` return before the page starts to leave.
    if (how === 'load') page.load(site.origin + address).catch(() => {});
    else await page.evaluate(`void setTimeout(() => (location.href = '${address}'))`);
    await started;
    return { page, failures };
  }

  const sound = await Promise.all([
    leave('load', '/drips'),
    leave('load', '/slow-picture'),
    leave('itself', '/slow-script'),
    leave('itself', '/no-content'),
    leave('itself', '/refused'),
    leave('itself', 'mailto:someone@example.com'),
  ]);
  const failing = await Promise.all([
    leave('load', '/silent?1'),
    leave('itself', '/silent?2'),
    leave('load', '/stalls'),
    leave('load', '/cut?1'),
    leave('itself', '/cut?2'),
  ]);
  expect(failing[0].page.isNavigating()).toBe(true);
  await expect.poll(() => sound.map(({ page }) => page.isNavigating())).not.toContain(true);

  // One entry per page, so a failure told twice would show. `/cut` loses its connection before the
  // closing chunk, hence the second error.
  const [timedOut, cut] = [['ERR_TIMED_OUT'], ['ERR_INCOMPLETE_CHUNKED_ENCODING']];
  // A silent server takes 30 s, plus up to 1 s in which the page is probed.
  await expect
    .poll(() => failing.map(({ failures }) => failures), { timeout: 60_000 })
    .toEqual([timedOut, timedOut, timedOut, cut, cut]);
  // Checked only now, when the sound pages have outlived the limit as well.
  expect(sound.flatMap(({ failures }) => failures)).toEqual([]);
  for (const { page } of failing) await page.load(`${site.origin}/offline`);
});
