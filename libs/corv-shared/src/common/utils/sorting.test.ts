/*
 * Checks the comparators one by one, then `sortBy` with them, including what happens when keys are
 * missing.
 */
import { expect, test } from 'vitest';
import { cases } from '../../cases.fixture';
import { SortDirection } from '../types/sorting';
import {
  numberComparator,
  sortBy,
  stringComparator,
  tierComparator,
  tierLevelComparator,
  toggleSortingParams,
} from './sorting';

const { ASC, DESC } = SortDirection;

// A missing side gives -1 in both orders, so with nulls the comparator is no consistent ordering.
cases(numberComparator, [[3, 5], -2], [[0, -1], 1], [[3, null], -1], [[null, 3], -1]);
cases(
  stringComparator,
  [['Café', 'cafe'], 0],
  [["Kai'Sa.", 'kaisa'], 0],
  [['a', 'B'], -1],
  [['b', ''], 1],
  [['b', null], -1],
);
cases(tierLevelComparator, [['M', 'E'], -1], [['No Tier', 'S'], -7], [['S', null], 0]);
// 's' against 'A' is 6 - 5. 'No Tier' is no tier letter, so it counts as missing here, unlike in
// the -7 above.
cases(tierComparator, [['s', 'A'], 1], [['No Tier', 'S'], 0]);
cases(
  toggleSortingParams,
  [
    ['a', 'a', ASC],
    ['a', DESC],
  ],
  [
    ['a', 'a', DESC],
    ['a', ASC],
  ],
  [
    ['a', 'b', DESC],
    ['a', DESC],
  ],
  [
    ['a', null, null, ASC],
    ['a', ASC],
  ],
);

test('sorts a copy, descending unless told otherwise, and ties keep their order both ways', () => {
  const list = ['1a', '2a', '1b', '2b'];
  expect(sortBy(list, parseInt, numberComparator)).toEqual(['2a', '2b', '1a', '1b']);
  expect(sortBy(list, parseInt, numberComparator, ASC)).toEqual(['1a', '1b', '2a', '2b']);
  expect(list).toEqual(['1a', '2a', '1b', '2b']);
  // Has to come last, since without the copy `list` itself is sorted.
  expect(sortBy(list, parseInt, numberComparator, ASC, false)).toBe(list);
});

test('missing keys cost no item', () => {
  // Every third key is null; their final places are not fixed, so only the set of items is
  // compared.
  const items = Array.from({ length: 500 }, (_, id) => ({ id, key: id % 3 ? (id * 37) % 11 : null }));
  const sorted = sortBy(items, (item) => item.key, numberComparator);
  expect(sorted.sort((a, b) => a.id - b.id)).toEqual(items);
});
