/*
 * Checks the arithmetic helpers by table, and the random ones with `Math.random` fixed.
 */
import { expect, test, vi } from 'vitest';
import { cases } from '../../cases.fixture';
import { calcCsm, calcKDA, calcWinRate, clamp, isInBounds, randomInt, randomIntBetween, round } from './math';

const square = { x: 10, y: 10, width: 5, height: 5 };

cases(calcWinRate, [[0, 0], 0], [[3, 1], 75]);
cases(calcKDA, [[5, 0, 3], 8], [[5, 2, 3], 4]);
cases(calcCsm, [[150, 0], 0], [[150, 600], 15]);
// In floating point 1.005 * 100 falls just below 100.5, so it rounds to 100 and gives 1.
cases(round, [[1.005, 2], 1], [[-2.5, 0], -2], [[0.25, 1], 0.3]);
cases(clamp, [[5, 10, 0], 10], [[5, 0, 3], 3]);
cases(isInBounds, [[{ x: 15, y: 10 }, square], true], [[{ x: 15, y: 16 }, square], false]);

test.each([
  [0, [0, 2, 4]],
  [0.999, [1, 4, 4]],
])('a draw of %d stays below the upper bound', (draw, drawn) => {
  // `using` restores `Math.random` when the test ends. The bounds 1.2 and 5.9 become 2 and 5, so a
  // draw of 0.999 gives 2 + 2.997, floored to 4.
  using _random = vi.spyOn(Math, 'random').mockReturnValue(draw);
  expect([randomInt(2), randomIntBetween(1.2, 5.9), randomIntBetween(4, 4)]).toEqual(drawn);
});
