/*
 * Checks the list helpers at their edges: empty and null lists, indexes out of range, falsy items,
 * and keys that are also names on `Object.prototype`.
 */
import { expect, test } from 'vitest';
import { cases } from '../../cases.fixture';
import {
  dictByKey,
  findValueByKey,
  firstItem,
  firstNItems,
  getPaletteItem,
  groupByKey,
  isEqualsLists,
  itemByIndex,
  lastItem,
  processUnionEntries,
  secondItem,
  uniqueList,
} from './list';

cases(firstItem, [[[5]], 5], [[[0, 5]], null], [[null], null]);
cases(secondItem, [[[1, 0]], 0], [[[1]], null]);
cases(lastItem, [[[1, 2]], 2], [[[1, '']], null]);
cases(itemByIndex, [[[1, 2, 3], 2], 3], [[[1, 2, 3], 3], null], [[[1, 2, 3], -1], null]);
cases(
  firstNItems,
  [[[], 5], null],
  [
    [[1, 2], 5],
    [1, 2],
  ],
);
cases(uniqueList<{ a: number }, 'a'>, [
  [[{ a: 2 }, { a: 1 }, { a: 2 }], 'a'],
  [2, 1],
]);
// Index 6 wraps to 6 % 4 = 2, the third entry. For the empty palette 0 % 0 is NaN, which
// `hasIndex` refuses, so the result is null.
cases(getPaletteItem, [[[1, 2, 3, 4], 6], 3], [[[1, 2, 3, 4], -3], 4], [[[], 0], null]);
cases(
  findValueByKey,
  [['a', [{ key: 'a', value: 'x' }]], 'x'],
  [['a', [{ key: 'a', value: '' }]], null],
  [[1, [{ key: '1', value: 'x' }]], null],
);
cases(
  isEqualsLists<unknown>,
  [
    [
      [1, 1, 2],
      [2, 1],
    ],
    true,
  ],
  [[[{ a: [1], b: 2 }], [{ b: 2, a: [1] }]], true],
  [[[{ a: [1] }], [{ a: [2] }]], false],
  [[[{ a: 1 }], [{ a: 1, b: 2 }]], false],
  [[[new Date(1)], [new Date(2)]], false],
  [[[1], [1, 2]], false],
  [[null, undefined], true],
  [[null, []], false],
);

test('a union is filtered by type, and nothing left is null', () => {
  const entries = [{ __typename: 'A' }, { __typename: 'B' }, null, {}];
  expect(processUnionEntries(entries, 'A')).toEqual([entries[0]]);
  // Null and `{}` have no `__typename`, so they count as other than `A` and stay.
  expect(processUnionEntries(entries, 'A', true)).toEqual(entries.slice(1));
  expect(processUnionEntries(entries, 'C')).toBeNull();
});

test('any text can be the key of a dictionary or a group', () => {
  const items = [
    { slug: '__proto__', n: 1 },
    { slug: 'constructor', n: 2 },
    { slug: '__proto__', n: 3 },
  ];
  // The third item replaces the first under `__proto__`, yet the key keeps its earlier place. The
  // item with an undefined slug is left out.
  expect(Object.entries(dictByKey([...items, { slug: undefined, n: 4 }], 'slug'))).toEqual([
    ['__proto__', items[2]],
    ['constructor', items[1]],
  ]);
  expect(Object.values(groupByKey(items, 'slug'))).toEqual([[items[0], items[2]], [items[1]]]);
  expect(dictByKey(new Map([['x', { id: 7 }]]), 'id')).toEqual({ 7: { id: 7 } });
  // `in` also searches the prototype chain, so this holds only for a dictionary without a
  // prototype.
  expect('toString' in dictByKey<{ id: number }>(null, 'id')).toBe(false);
});
