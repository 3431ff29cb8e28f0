/*
 * Checks in a real browser what becomes of data sent over the bridge, both as an event and as the
 * result of a call. Each look sends one value both ways, runs a piece of source text on the two
 * arrivals in the page and returns the pair of findings. The tests compare plain data with
 * published records, for web and local pages, and measure whether the page frees dropped records.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { published } from '@corvantile/framework/bridge/published';
import { event } from '@corvantile/framework/keys';
import { next } from '@corvantile/platform/runtime/browser-host/testing/host.fixture';
import { collectGarbage } from '@corvantile/testing/collect-garbage';
import { expect, test } from 'vitest';
import { startRealBridge } from './real-bridge.fixture';

const DATA = event<[unknown]>('DATA');

/** A real page on the real bridge. `lookAt` hands it a value as an event, then as a call's result. */
async function openPage({ isLocal = false } = {}) {
  // Both operations read this when they are called, so it has to be set before the page is asked
  // to look.
  let current: unknown;
  const { bus, folder, open } = await startRealBridge({
    announce: () => bus.dispatchEvent(DATA, current),
    read: () => current,
  });
  const file = join(folder, 'page.html');
  writeFileSync(file, '<p>a page</p>');
  const { page } = await open(isLocal ? pathToFileURL(file).href : '/page');

  // The look is pasted into the page as text, so it cannot use variables of the test.
  const lookAt = (value: unknown, look: string) => {
    current = value;
    return page.evaluate(`(async () => {
      const { eventBus, announce, read } = __DESKTOP__BRIDGE__;
      const { promise, resolve } = Promise.withResolvers();
      const stop = eventBus.addRemoteEventListener('${DATA}', resolve);
      await announce();
      stop();
      return [await promise, await read()].map(${look});
    })()`);
  };
  return { page, lookAt };
}

function makeData() {
  // The same object sits in the list and in the map, to show whether identity survives. Its null
  // shows a difference between the ways: the event keeps "into", the call's result drops it.
  const boots = { name: 'Boots', into: null };
  return { items: [boots], byId: new Map([[1001, boots]]), at: new Date(5) };
}

test('shared parts stay shared, and a published record arrives whole every time, whatever the page did to it', async () => {
  const { page, lookAt } = await openPage();
  // Notes what arrived before spoiling it, so damage done to a kept copy would show in the next
  // look.
  const lookAndSpoil = `({ gold, data: { items, byId, at } }) => {
    const seen = [gold, JSON.stringify(items), items[0] === byId.get(1001), at.getTime()];
    items[0].name = 'spoilt'; items.push(1); byId.clear(); at.setTime(0);
    return seen;
  }`;
  const expectWhole = async (gold: number, data: object) =>
    expect(await lookAt({ gold, data }, lookAndSpoil)).toEqual([
      [gold, '[{"name":"Boots","into":null}]', true, 5],
      [gold, '[{"name":"Boots"}]', true, 5],
    ]);

  await expectWhole(1, makeData());
  const data = published(makeData());
  await expectWhole(2, data);
  await expectWhole(3, data);
  // The new document has received nothing yet, and must still get the whole record.
  page.reload();
  await next(page, 'load-finished');
  await expectWhole(4, data);
  // The earlier looks each pushed one more item, so a spoilt record would have a length above 1.
  expect(await lookAt(published({ data }), '({ data }) => data.items.length')).toEqual([1, 1]);
});

test("the app's own page is given one frozen record, however often and inside whatever it comes", async () => {
  const { lookAt } = await openPage({ isLocal: true });
  // The first record seen is kept in the page, and later arrivals are compared with that same
  // object.
  const look = `({ data }) => [data === (globalThis.first ??= data), Object.isFrozen(data.items[0])]`;
  const data = published(makeData());
  // For the call's result only the freezing is asserted, not that it is the same object.
  for (const value of [{ data }, { data }, published({ data })])
    expect(await lookAt(value, look)).toEqual([
      [true, true],
      [expect.any(Boolean), true],
    ]);
  expect(await lookAt({ data: makeData() }, look)).toEqual([
    [false, false],
    [false, false],
  ]);
});

test('a page lets go of the records that the main process has dropped', async () => {
  const { page, lookAt } = await openPage();
  await page.debugger.attach();
  const heapMB = async () => {
    await page.debugger.send('HeapProfiler.collectGarbage');
    return (await page.debugger.send<{ usedSize: number }>('Runtime.getHeapUsage')).usedSize / 1e6;
  };
  const before = await heapMB();

  // Three strings of 300,000 letters come to about 0.9 MB at one byte per letter, which is the
  // growth expected below.
  const records = ['a', 'b', 'c'].map((letter) => published([letter.repeat(300_000)]));
  await lookAt(records, '() => 0');
  expect((await heapMB()) - before).toBeGreaterThan(0.9);

  // The variable behind the last look still holds this very array, so emptying it lets go of the
  // records there too.
  records.length = 0;
  await expect.poll(async () => (collectGarbage(), (await heapMB()) - before)).toBeLessThan(0.3);
});
