/*
 * Searches the same array in three modes and compares the indexes in that order. For 25, the loop
 * ends with `first` at 2, hence 1 and 2.
 */
import { expect, test } from 'vitest';
import { binarySearchAdvanced } from './binary-search';

test.each([
  [[10, 20, 30], 20, [1, 1, 1]],
  [[10, 20, 30], 25, [-1, 1, 2]],
  [[10, 20, 30], 5, [-1, 0, 0]],
  [[10, 20, 30], 35, [-1, 2, 2]],
  [[], 1, [-1, 0, -1]],
])('in %j, %d is found exactly, to the left and to the right at %j', (times, target, expected) => {
  const modes = ['exact', 'leftNearest', 'rightNearest'] as const;
  expect(modes.map((mode) => binarySearchAdvanced(times, (time) => time - target, mode))).toEqual(expected);
});
