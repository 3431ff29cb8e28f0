/*
 * Checks that messages sent from a page's leaving handlers reach the host, by `send` as well as by
 * `invoke`. The first test leaves by link, load, reload and window close in turn and compares the
 * growing `heard` list slice by slice; the second quits the app.
 */
import { expect, test } from 'vitest';
import { next, startHost } from '../testing/host.fixture';

const FAREWELLS = ['beforeunload', 'pagehide', 'visibilitychange'];

test.each([
  ['no policy', ''],
  ["a policy that names only the page's own origin", "default-src 'self' 'unsafe-inline'"],
])('what a page with %s says as it leaves arrives, however it leaves', async (_, policy) => {
  const { site, messages, open } = await startHost();
  const heard: unknown[] = [];
  messages.on('farewell', (_page, ...words) => heard.push(words));
  messages.handle('save', (_page, ...words) => void heard.push(words));
  site.routes['/leaver'] =
    `<meta charset="utf-8"><meta http-equiv="content-security-policy" content="${policy}"><script>
    for (const type of ${JSON.stringify(FAREWELLS)}) addEventListener(type, () => {
      host.send('farewell', type, location.search);
      void host.invoke('save', type, 'é');
    });
  </script>`;
  // Three event types with two messages each make six entries per departure, so the later slices
  // start at 6, 12 and 18. The `é` shows that text beyond ASCII survives the journey.
  const said = (how: string) =>
    FAREWELLS.flatMap((type) => [
      [type, how],
      [type, 'é'],
    ]);

  const { window, page } = await open('/leaver?link');
  const arriving = () => next(page, 'load-finished');
  await Promise.all([arriving(), page.evaluate(`void (location.href = '/other')`)]);
  await expect.poll(() => heard).toEqual(said('?link'));
  await page.load(`${site.origin}/leaver?load`);
  // This load drives out the `?load` document; the one it brings speaks only at the reload.
  await page.load(`${site.origin}/leaver?reload`);
  await expect.poll(() => heard.slice(6)).toEqual(said('?load'));
  const reloaded = arriving();
  page.reload();
  await reloaded;
  await expect.poll(() => heard.slice(12)).toEqual(said('?reload'));
  // The reloaded document kept its address, so it says `?reload` once more.
  window.close();
  await expect.poll(() => heard.slice(18)).toEqual(said('?reload'));
});

test('what a page says as the app quits arrives before the last notice', async () => {
  const { app, site, messages, open } = await startHost();
  const heard: unknown[] = [];
  messages.on('farewell', (_page, type) => heard.push(type));
  site.routes['/leaver'] = `<script>
    for (const type of ${JSON.stringify(FAREWELLS)}) addEventListener(type, () => host.send('farewell', type));
  </script>`;
  await open('/leaver');
  app.quit();
  await next(app, 'will-quit');
  // Compared without polling, since the words must be in by the time `will-quit` is emitted.
  expect(heard).toEqual(FAREWELLS);
});
