/*
 * Filters round texts by number: " 3-2 " gives 32 and passes, "3-3" gives 33 and fails, "1-1-1" is
 * no number.
 */
import { expect, test } from 'vitest';
import { checkIsEarlyGameRound } from './rounds';

test('the early game ends with round 3-2', () => {
  const rounds = ['1-1', ' 3-2 ', '3-3', '10-1', '1-1-1', '0-0', '', null];
  expect(rounds.filter(checkIsEarlyGameRound)).toEqual(['1-1', ' 3-2 ']);
});
