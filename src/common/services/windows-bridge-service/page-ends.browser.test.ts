/*
 * Checks that events sent after a page's end are not lost to that dead page. A page keeps adding
 * listeners up to its last moment, is ended in one of several ways, and only then are all results
 * dispatched. A second page then listens to every type and must receive each one.
 */
import { event } from '@corvantile/framework/keys';
import { next } from '@corvantile/platform/runtime/browser-host/testing/host.fixture';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { expect, test } from 'vitest';
import { startRealBridge } from './real-bridge.fixture';

/**
 * The timed loop in the page stops after type 194. Its three farewell listeners can then still
 * take 195, 196 and 197, which exist.
 */
const MOST_RESULTS = 200;
const results = Array.from({ length: MOST_RESULTS }, (_, number) => event<[number]>(`RESULT_${number}`));

/** Listens to one more type each millisecond until its end, and once more at each notice of that. */
const LISTEN_ON = `{
  let listening = 0;
  const listen = () => __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener('RESULT_' + listening++, () => {});
  for (const farewell of ['beforeunload', 'pagehide', 'visibilitychange']) addEventListener(farewell, listen);
  const { port1, port2 } = new MessageChannel();
  const begunAt = performance.now();
  port1.onmessage = () => {
    while (listening < Math.min(performance.now() - begunAt, ${MOST_RESULTS} - 5)) listen();
    port2.postMessage(0);
  };
  port2.postMessage(0);
}`;

/**
 * Also compared with the test's name, because this case ends like a plain close but needs a page
 * opened as an overlay.
 */
const OVERLAY = 'the app closes it over a game';
const ENDS: Record<string, (window: AppWindow) => unknown> = {
  'the app closes it': (window) => window.close(),
  [OVERLAY]: (window) => window.close(),
  'the app ends its window': (window) => window.destroy(),
  'it is loaded anew': ({ page }) => (page.reload(), next(page, 'load-finished')),
  'it leaves for the next': ({ page }) =>
    Promise.all([page.evaluate(`void (location.href = '/next')`), next(page, 'load-finished')]),
  'its process crashes': async ({ page }) => {
    // The crash command may fail along with the process it is sent to, so its failure is swallowed
    // and the process-gone event decides.
    await page.debugger.attach();
    await Promise.all([next(page, 'process-gone'), page.debugger.send('Page.crash').catch(() => {})]);
  },
};

test.each(Object.entries(ENDS))(
  'however late a page begins to listen before %s, what comes then waits for the next page',
  async (name, end) => {
    const { bus, open, openOverlay } = await startRealBridge();
    for (const result of results) bus.letWait(result, event('NEXT_MATCH'));
    const { window, page } = await (name === OVERLAY ? openOverlay() : open());
    await page.evaluate(LISTEN_ON);
    // After about 50 ms the page has reached only part of the 200 types, so its end falls in the
    // middle of its subscribing.
    await new Promise((resolve) => setTimeout(resolve, 50));
    await end(window);
    // Its last words are still on their way.
    await new Promise((resolve) => setTimeout(resolve, 300));
    results.forEach((result, number) => bus.dispatchEvent(result, number));

    const { page: nextPage } = await open();
    // Each number is struck out when its event arrives. A result that went to the old page stays
    // in the set, and the failed poll shows which one it was.
    await nextPage.evaluate(`missing = new Set(Array(${MOST_RESULTS}).keys()), void missing.forEach((number) =>
      __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener('RESULT_' + number, () => missing.delete(number)))`);
    await expect.poll(() => nextPage.evaluate('[...missing].join()')).toBe('');
  },
);
