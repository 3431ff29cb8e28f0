/*
 * Runs two pieces of data through one sharer and checks which results are the same object. The
 * strict comparison would fail if lookalikes such as `['1']` and `[1]` were merged.
 */
import { expect, test } from 'vitest';
import { partSharer } from './shared-parts';

test('equal parts become one object across calls, and nothing else does', () => {
  const share = partSharer();
  const frozen = Object.freeze({ slug: 'ada' });
  const lookalikes = [[], {}, ['1'], [1], { 0: 1 }, { a: null }, { a: undefined }, { a: 'b' }, { b: 'a' }];
  const data = { slot: { champion: frozen, items: [{ id: 1 }] }, lookalikes };
  const [first, second] = [share(data), share({ slot: { champion: frozen, items: [{ id: 1 }] } })];

  expect(first).toStrictEqual(data);
  expect(second.slot).toBe(first.slot);
  expect(first.slot.champion).toBe(frozen);
});
