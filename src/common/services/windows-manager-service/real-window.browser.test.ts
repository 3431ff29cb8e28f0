/*
 * Puts a window before a site whose routes fail, stall or answer oddly, and checks which page it
 * ends up showing. The title tells the pages apart, so each route serves one of its own. A test
 * sets its routes, opens the window and waits for a title. The table's cases share one course: the
 * mishap runs its full length, then the route turns well, and the window must find its page
 * without another call to open.
 */
import type { ServerResponse } from 'node:http';
import type { Route } from '@corvantile/platform/runtime/browser-host/testing/host.fixture';
import { expect, test } from 'vitest';
import { realWindow, THIEF } from './real-window.fixture';

type World = Awaited<ReturnType<typeof realWindow>>;

const APP = '<title>the app</title>';
/**
 * Some 2800 characters with the paragraph left open. A route that writes this without ending the
 * response keeps the load unfinished.
 */
const BEGINNING = `<title>half a page</title><p>${'the beginning '.repeat(200)}`;
const OFFLINE = /^(No Internet Connection|Corvantile Is Not Available)$/;
const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
/**
 * Resets the connection, so the browser gets no status at all, unlike the error answers below.
 */
const cut = (response: ServerResponse) => response.socket?.resetAndDestroy();
/**
 * The status is also the title: answer(404) is awaited as '404'. With 204 there is no body, and
 * the browser stays on the page it had.
 */
const answer =
  (status: number, headers: Record<string, string> = {}) =>
  (response: ServerResponse) =>
    response.writeHead(status, headers).end(`<title>${status}</title>`);

/**
 * A string matches anywhere in the title. The limit is generous because the pauses between tries
 * for a missing page start at 2 seconds and may grow to 30.
 */
const comes = ({ shown }: World, title: string | RegExp) =>
  expect.poll(() => shown(), { timeout: 60_000 }).toEqual(expect.stringMatching(title));

/** What befalls a window while its page is as the route has it. Then the server is well. */
const MISHAPS: Record<string, [route: Route, (world: World) => unknown]> = {
  'its page leaves for another site while it loads': [
    `${BEGINNING}<script>location = 'https://other.example/'</script>`,
    () => sleep(1000),
  ],
  'the player stops its first load': [
    () => {},
    async (world) => {
      await sleep(500);
      await world.asUser('Page.stopLoading');
    },
  ],
  'he stops it halfway': [
    (response) => response.write(BEGINNING),
    async (world) => {
      await sleep(500);
      await world.asUser('Page.stopLoading');
    },
  ],
  'he clicks a link before the page is whole, and goes back at once': [
    (response) => response.write(`${BEGINNING}<a href="/silent">`),
    async (world) => {
      await sleep(500);
      // The link leads to a route that never answers, so going back happens while that navigation
      // is still pending.
      await world.asUser('Runtime.evaluate', { expression: `document.querySelector('a').click()` });
      await sleep(200);
      await world.goBack();
      await sleep(200);
    },
  ],
  'a match loads it again and again': [
    cut,
    async (world) => {
      await comes(world, OFFLINE);
      for (let moment = 0; moment < 4; moment++) {
        world.open();
        // So short a pause lets the next load begin before the last one has failed.
        await sleep(3);
      }
      await sleep(2000);
    },
  ],
  'the server takes a permanent redirect back': [
    answer(301, { location: 'https://other.example/' }),
    (world) => comes(world, OFFLINE),
  ],
  'the server fails with a page that may be kept': [
    answer(503, { 'cache-control': 'max-age=3600' }),
    (world) => comes(world, OFFLINE),
  ],
  'the server has had no page for it, again and again': [
    answer(204),
    async (world) => {
      await comes(world, OFFLINE);
      // The offline page takes even a 204 for an answer, so the window tries its page again and
      // misses it again. The first pause is 2 seconds, which leaves room for such a round.
      await sleep(3000);
    },
  ],
  'it is not to be had': [answer(404, { 'cache-control': 'max-age=3600' }), (world) => comes(world, '404')],
  'the page that says so may ask for nothing': [
    answer(404, { 'content-security-policy': "default-src 'none'" }),
    (world) => comes(world, '404'),
  ],
};

test.each(Object.entries(MISHAPS))('the window shows its page soon after %s', async (_, [route, befall]) => {
  const world = await realWindow();
  const { site, open } = world;
  site.routes['/silent'] = () => {};
  site.routes['/onboarding'] = route;
  open();
  await befall(world);
  site.routes['/onboarding'] = APP;
  site.restart();
  await comes(world, 'the app');
});

test('an advertisement that is clicked again and again cannot keep the window', async () => {
  const world = await realWindow();
  const { site, open, page, click } = world;
  site.routes['/onboarding'] = (response) =>
    setTimeout(
      () => response.end(`${APP}<iframe src="${site.foreignOrigin}/ad" style="position: fixed; inset: 0">`),
      300,
    );
  site.routes['/ad'] = THIEF;
  open();
  await comes(world, 'the app');
  const addresses: string[] = [];
  // Listens once the app is up, so the first address noted comes from what the clicks set off.
  page()!.on('navigated', (url) => addresses.push(url));
  // On a machine with nothing else to do, it may be kept from the window each time.
  for (let [more, clicks] = [20, 0]; more > 0; more--) {
    await click();
    await sleep(60);
    // Until the first address is a blob, each click sets the count back to 20, for at most 399
    // clicks. Then it runs out: 19 more clicks follow the last reset, so a run without any blob
    // ends after 418.
    if (!addresses[0]?.startsWith('blob:') && ++clicks < 400) more = 20;
  }
  await comes(world, 'the app');
});

test('"Back" never leads to the offline page', async () => {
  const world = await realWindow();
  const { site, open } = world;
  site.routes['/onboarding'] = cut;
  open();
  await comes(world, OFFLINE);
  site.routes['/onboarding'] = APP;
  await comes(world, 'the app');
  await world.goBack();
  await sleep(1000);
  // Read once after the wait: polling would pass at once, before going back has had any effect.
  expect(await world.shown()).toBe('the app');
});

test('a page that works stays, though its server calls it an error and knows no HEAD', async () => {
  const world = await realWindow();
  const { site, open, page } = world;
  site.routes['/onboarding'] = (response, { method }) =>
    response.writeHead(method === 'HEAD' ? 405 : 404).end(`${APP}<script></script>`);
  open();
  await comes(world, 'the app');
  await page()!.evaluate('void (window.isInUse = true)');
  // The window has asked for another status, and goes on asking.
  await expect.poll(() => site.requests.length, { timeout: 60_000 }).toBeGreaterThan(2);
  // The mark lives in the document's own window object, so loading the page again would have wiped
  // it.
  expect(await page()!.evaluate('window.isInUse')).toBe(true);
});

test('a page that moves on as soon as it is back has the cache again', async () => {
  const world = await realWindow();
  const { site, open, page } = world;
  site.routes['/onboarding'] = cut;
  site.routes['/next'] = '<title>the next page</title>';
  site.routes['/kept'] = answer(200, { 'cache-control': 'max-age=3600' });
  open();
  await comes(world, OFFLINE);
  site.routes['/onboarding'] = APP;
  page()!.once('dom-ready', () => void page()!.load(`${site.origin}/next`));
  await comes(world, 'the next page');
  const ask = `fetch('/kept').then((given) => given.text())`;
  await page()!.evaluate(ask);
  await page()!.evaluate(ask);
  // The first fetch fills the cache and the second must be served from it. Were the cache still
  // bypassed, the site would count two.
  expect(site.requests.filter(({ url }) => url === '/kept')).toHaveLength(1);
});

test('what a form is answered stays, since the player may be writing there', async () => {
  const world = await realWindow();
  const { site, open, page } = world;
  site.routes['/onboarding'] = (response, { method }) =>
    method === 'POST'
      ? answer(422)(response)
      : response.end(`${APP}<form method="post"></form><script>document.forms[0].submit()</script>`);
  open();
  await comes(world, '422');
  // Changes the title in the live document only; another load would replace it with one from the
  // server.
  await page()!.evaluate(`void (document.title = 'half a word')`);
  await sleep(4000);
  expect(await world.shown()).toBe('half a word');
});

test('a link to the mail program ends none of the requests of the page', async () => {
  const world = await realWindow();
  const { site, open, page } = world;
  site.routes['/onboarding'] = APP;
  site.routes['/late'] = (response) => setTimeout(() => response.end(), 1000);
  open();
  await comes(world, 'the app');
  // Not awaited yet, so the request is still open when the address changes. A failure becomes its
  // own text, which the comparison then shows.
  const request = page()!.evaluate(`fetch('/late').then(() => 'answered', String)`);
  await page()!.evaluate(`void (location = 'mailto:someone@example.com')`);
  expect(await request).toBe('answered');
});
