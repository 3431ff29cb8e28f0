/*
 * Pins down the list edits by rows that pair arguments with an expected result, then by tests of
 * edits by identity and of removal in place.
 */
import { expect, test } from 'vitest';
import { cases } from '../cases.fixture';
import {
  changeArray,
  modifyArray,
  moveItem,
  moveItems,
  removeByIndex,
  replaceOrPushItemToArray,
  toggleInList,
} from './list-edits';

/**
 * Frozen, so an edit that touched its input would throw.
 */
const letters = Object.freeze(['a', 'b', 'c', 'd', 'e']);
const order = (text: string) => text.split('');

// Taking "bc" out leaves "ade"; target 3 then becomes 3 - 2 + 1 = 2, giving "adbce". For a run
// longer than its target allows, the position stops at 0.
cases(
  moveItems,
  [[letters, 1, 3, 2], order('adbce')],
  [[letters, 1, 4, 2], order('adebc')],
  [[letters, 3, 0, 2], order('deabc')],
  [[letters, 0, 1, 3], letters],
  [[letters, 5, 0, 1], letters],
);
cases(
  moveItem,
  [[letters, 0, 2], order('bcade')],
  [[letters, 0, 9], order('bcdea')],
  [[letters, -1, 0], letters],
  [[letters, 3, -1], letters],
);
cases(
  changeArray,
  [[2, [1, 2, 2]], [1]],
  [
    [3, [1]],
    [1, 3],
  ],
  [[0, null], [0]],
  [[null, [1]], null],
);
cases(
  toggleInList,
  [
    [2, [2, 1, 2]],
    [1, 2],
  ],
  [
    ['1', [1]],
    [1, '1'],
  ],
  [[1, null], [1]],
);

test('an element replaces the first one of its identity', () => {
  const list = ['a1', 'b1', 'b2'];
  const initial = (item: string) => item[0];
  expect(modifyArray('b3', list, initial)).toEqual(['a1', 'b3', 'b2']);
  expect(modifyArray('c1', list, initial)).toBe(list);
  expect(replaceOrPushItemToArray('a2', list, initial)).toEqual(['a2', 'b1', 'b2']);
  expect(replaceOrPushItemToArray('c1', list, initial)).toEqual([...list, 'c1']);
});

// A bare `splice` would treat -4 as 0 here and remove "a".
test.each([
  [0, 'bc'],
  [-1, 'ab'],
  [3, 'abc'],
  [-4, 'abc'],
])('removing at %i leaves %s', (index, left) => {
  const list = order('abc');
  removeByIndex(list, index);
  expect(list).toEqual(order(left));
});
