/*
 * Measures what large records cost on their way to pages, in two parts. First, a graph dispatched
 * as an object races the same graph as ready JSON text, timed until the pages have it parsed. Then
 * a single page is kept, and the processor time of both sides is compared between the first
 * sending of a record and its repeats, by event and by call result. Both roads read the shared
 * record variable, which is replaced before each round.
 */
import { published } from '@corvantile/framework/bridge/published';
import { event } from '@corvantile/framework/keys';
import { encode } from '@corvantile/platform-page/wire-codec';
import { median, medians, printFigure, printRatio } from './figures';
import { openBridgedPages } from './probes/bridged-pages';
import { staticData, tftGraph } from './probes/large-records';

const DATA = event<[unknown]>('DATA');
const REPEATS = 10;

/**
 * The snapshot handler reads this variable when it is called, so a record assigned later is what
 * the page gets.
 */
let record = {};
const { pages, bus, quit } = await openBridgedPages({ snapshot: () => ({ gold: 500, record }) });
const inAll = (script: string) => Promise.all(pages.map((page) => page.evaluate(script)));
// Text arrives with its double quotes turned into single ones, and is turned back before parsing.
// That works only while the data itself holds no apostrophe.
await inAll(`__DESKTOP__BRIDGE__.eventBus.addEventListener('${DATA}', (data) => {
  globalThis.latest = typeof data === 'string' ? JSON.parse(data.replaceAll("'", '"')) : data;
  heard.resolve();
})`);

async function timeToListeners(data: unknown): Promise<number> {
  // The listener resolves whatever promise is current, so the new one must be in place before the
  // dispatch.
  await inAll('void (globalThis.heard = Promise.withResolvers())');
  const startedAt = performance.now();
  bus.dispatchEvent(DATA, data);
  await inAll('heard.promise');
  return performance.now() - startedAt;
}

const graph = tftGraph();
// Without the letter that names the codec's form, it is JSON. Double quotes would be escaped once more on
// the way, and make the text dearer than it need be.
const readyText = encode(graph).slice(1).replaceAll('"', "'");
const times = await medians(31, {
  graph: () => timeToListeners(graph),
  text: () => timeToListeners(readyText),
});
printFigure("a graph of TFT's size, as text", 'MB', readyText.length / 1e6);
printRatio('to the listeners of three pages', 'ms', times.graph, {
  name: 'as ready text, parsed there',
  value: times.text,
  aim: 1.5,
});

const [page, ...others] = pages as [(typeof pages)[0], ...typeof pages];
// Leaves one page with the bridge, so that the costs below are not those of three receivers.
await Promise.all(others.map((other) => other.load('about:blank')));
await page.debugger.attach();
await page.debugger.send('Performance.enable', { timeDomain: 'threadTicks' });

/** Processor time of the two main threads so far, in ms. */
async function spent(): Promise<{ main: number; page: number }> {
  // The two sources differ in unit: threadCpuUsage gives microseconds, hence / 1000, and
  // ThreadTime gives seconds, hence * 1000.
  const { user, system } = process.threadCpuUsage();
  const { metrics } = await page.debugger.send<{ metrics: { name: string; value: number }[] }>(
    'Performance.getMetrics',
  );
  return {
    main: (user + system) / 1000,
    page: metrics.find(({ name }) => name === 'ThreadTime')!.value * 1000,
  };
}

async function costOfEach(count: number, send: () => unknown) {
  const before = await spent();
  for (let sent = 0; sent < count; sent++) await send();
  // A dispatched event is not awaited as far as the page, so this round trip gives the page its
  // turn before the clocks are read.
  await page.evaluate('0');
  const after = await spent();
  return { main: (after.main - before.main) / count, page: (after.page - before.page) / count };
}

const roads = {
  'an event': () => bus.dispatchEvent(DATA, { gold: 500, record }),
  'a call result': () => page.evaluate('__DESKTOP__BRIDGE__.snapshot().then(() => {})'),
};
for (const [road, send] of Object.entries(roads)) {
  const rounds = [];
  for (let round = 0; round < 11; round++) {
    // A fresh record makes the first send of the round a real first. The same object then goes out
    // ten more times, and those are averaged.
    record = published(staticData());
    rounds.push({ first: await costOfEach(1, send), again: await costOfEach(REPEATS, send) });
  }
  for (const side of ['main', 'page'] as const) {
    printRatio(`1 MB again in ${road}, ${side}`, 'ms', median(rounds.map(({ again }) => again[side])), {
      name: 'the first time',
      value: median(rounds.map(({ first }) => first[side])),
      aim: 0.1,
    });
  }
}
quit();
