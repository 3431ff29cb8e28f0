/*
 * Times the desktop bridge against bare messages, both for calls from a page and for events sent
 * to the open pages. Calls are clocked inside the first page, events in this process from the
 * first send until the pages report 500 heard. The listeners go in once, before the rounds start.
 */
import { event } from '@corvantile/framework/keys';
import { medians, printRatio } from './figures';
import { openBridgedPages } from './probes/bridged-pages';

const TIMES = 500;
const LIVE_DATA = event<[unknown]>('LIVE_DATA');
const PAYLOAD = {
  players: Array.from({ length: 10 }, (_, id) => ({
    id,
    name: `Player ${id}`,
    items: [1001, 3020, 6655],
    gold: 1234.5,
  })),
};

const { pages, bus, messages, quit } = await openBridgedPages({ echo: (value: unknown) => value });
messages.handle('echo', (_page, value) => value);
// One counter serves both roads and is not reset, so a round must send exactly 500 for it to land
// on a multiple again: 500, 1000, 1500.
for (const page of pages) {
  await page.evaluate(`{
    let heard = 0;
    const hear = () => ++heard % ${TIMES} === 0 && allHeard.resolve();
    __DESKTOP__BRIDGE__.eventBus.addEventListener('${LIVE_DATA}', hear);
    bare.listen(hear);
  }`);
}

const perCall = (caller: string) => () =>
  pages[0]!.evaluate<number>(`(async () => {
    const payload = ${JSON.stringify(PAYLOAD)};
    const startedAt = performance.now();
    for (let call = 0; call < ${TIMES}; call++) await ${caller}.echo(payload);
    return (performance.now() - startedAt) * 1000 / ${TIMES};
  })()`);

/**
 * The new promises must stand before the first send, because a listener resolves whichever
 * allHeard it finds at its 500th event. 60 ms for 500 events gives 60 * 1000 / 500 = 120 µs.
 */
const perEvent = (send: () => void) => async () => {
  await Promise.all(
    pages.map((page) => page.evaluate('void (globalThis.allHeard = Promise.withResolvers())')),
  );
  const startedAt = performance.now();
  for (let sent = 0; sent < TIMES; sent++) send();
  await Promise.all(pages.map((page) => page.evaluate('allHeard.promise')));
  return ((performance.now() - startedAt) * 1000) / TIMES;
};

const figures = await medians(7, {
  call: perCall('__DESKTOP__BRIDGE__'),
  message: perCall('bare'),
  event: perEvent(() => bus.dispatchEvent(LIVE_DATA, PAYLOAD)),
  byHand: perEvent(() => messages.send(pages, 'by-hand', PAYLOAD)),
});
printRatio('a bridge call', 'µs', figures.call, {
  name: 'a bare message there and back',
  value: figures.message,
  aim: 1.5,
});
printRatio('an event to three windows', 'µs', figures.event, {
  name: 'sent by hand',
  value: figures.byHand,
  aim: 1.5,
});

quit();
