import { setImmediate } from 'node:timers/promises';
import { published } from '@corvantile/framework/bridge/published';
import type { HostMessage } from '@corvantile/platform-page/host-protocol';
import { decode } from '@corvantile/platform-page/wire-codec';
import { collectGarbage } from '@corvantile/testing/collect-garbage';
import { expect, test } from 'vitest';
import { ParcelSender, prepareRecord, toParcel } from './parcels';

/** A document that fails on a message whose records it does not hold. */
function openDocument() {
  const kept = new Map<number, object>();
  const kinds: string[] = [];
  // Decoding comes before the map changes, so a record must already be kept when another message
  // names it. String() also turns a long parcel's Buffer back into text.
  const sender = new ParcelSender((json) => {
    const message = decode(JSON.parse(String(json)) as string, kept) as HostMessage;
    kinds.push(message[0]);
    if (message[0] === 'keep') kept.set(message[1], message[2]);
    if (message[0] === 'forget') kept.delete(message[1]);
  });
  /** Gives the kinds of the messages that it took. */
  const send = (...args: unknown[]) => (sender.send(toParcel(['send', 'news', args])), kinds.splice(0));
  // The map stays live, so a test also sees records go between two sends.
  return { kept, send };
}

// The numbered parcels are shared, but what is held is counted per document, so the second one
// still needs its own keep.
test('each document gets a record once, also one that lies in another', () => {
  const items = published(['boots']);
  const [first, second] = [openDocument(), openDocument()];
  expect(first.send({ data: published({ items }) })).toEqual(['keep', 'keep', 'send']);
  expect(first.send(new Map([['items', items]]), items)).toEqual(['send']);
  expect(first.send(published({ items, patch: 2 }))).toEqual(['keep', 'send']);
  expect(second.send(items)).toEqual(['keep', 'send']);
});

// The turns land the send before the preparation starts, between its two steps, and after its
// parcel is stored.
test('a record that is being prepared can be sent at any moment, and still crosses once', async () => {
  for (let turns = 0; turns < 4; turns++) {
    const { kept, send } = openDocument();
    const record = published({ items: published(['boots']) });
    const prepared = prepareRecord(record);
    for (let turn = 0; turn < turns; turn++) await setImmediate();
    expect(send(record)).toEqual(['keep', 'keep', 'send']);
    await prepared;
    // The inner record is kept first, so the outer one is last in the map.
    expect([send(record), [...kept.values()].at(-1)]).toEqual([['send'], record]);
  }
});

// Finalizers run some time after a collection, hence the polling. The later use of the lasting
// record keeps it reachable.
test('a document forgets what the main process has dropped', async () => {
  const { kept, send } = openDocument();
  const lasting = published({ name: 'static data' });
  for (let match = 0; match < 10; match++) send(lasting, published({ match }));
  await expect.poll(() => (collectGarbage(), [...kept.values()])).toEqual([lasting]);
  // Forget messages that came since the last send are in this list too, so it cannot be compared
  // with a lone send.
  expect(send(lasting)).not.toContain('keep');
});

// Each record counts for a little over 6,002,000, so two fit under 16,000,000 and a third does
// not.
test('beyond its limit a document forgets what was used longest ago, and gets it again when needed', () => {
  const { send } = openDocument();
  const [often, old, recent] = ['a', 'b', 'c'].map((letter) => published([letter.repeat(6_000_000)]));
  send(often, old);
  // Naming the first record again moves it behind the second, which is then the one to go.
  expect(send(often, recent)).toEqual(['keep', 'send', 'forget']);
  expect(send(often)).toEqual(['send']);
  // The three end in the order of these arguments, so the record just sent again is the first to
  // go, though only after the message that needs it.
  expect(send(old, often, recent)).toEqual(['keep', 'send', 'forget']);
});
