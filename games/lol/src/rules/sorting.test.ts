/*
 * Checks the comparators on missing and unknown keys, on ties and on the number 0.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { expect, test } from 'vitest';
import { championTierTagsComparator, gameItemTypeComparator, ranksFilterOptionsComparator } from './sorting';

cases(
  championTierTagsComparator,
  [['hot', 'new'], 1],
  [['nerfed', null], 1],
  [[null, 'hot'], -1],
  [['hot', 'other'], -1],
);

// `MASTER_PLUS` and `Master` share number 12, so the stable sort leaves them in the order of the
// input.
test('ranks of different vocabularies share one scale, the highest first', () => {
  expect(
    ['iron', 'Pro', 'MASTER_PLUS', 'All', 'Master', 'EMERALD'].toSorted(ranksFilterOptionsComparator),
  ).toEqual(['All', 'MASTER_PLUS', 'Master', 'EMERALD', 'iron', 'Pro']);
});

test('the number 0 is a place in an order, and a name of the prototype is none', () => {
  expect(gameItemTypeComparator('boots', 'misc')).toBe(1);
  expect(gameItemTypeComparator('boots', 'constructor')).toBe(-1);
});
