/*
 * Checks which calls of a throttle get through, on a clock that the test moves.
 */
import { testBed } from '@corvantile/testing/test-bed';
import { expect, it } from 'vitest';
import { dispose } from '../disposable';
import { throttle } from './throttle';

it('runs the first call at once and the last of each pause after it, unless disposed', async () => {
  const { clock, own } = testBed();
  const seen: number[] = [];
  const report = own(throttle(clock, 100, (value: number) => seen.push(value)));
  for (const value of [1, 2, 3]) report(value);
  expect(seen).toEqual([1]);
  // The waiting 3 runs now and begins a new pause, so 4 must wait.
  await clock.advance(100);
  report(4);
  expect(seen).toEqual([1, 3]);
  dispose(report);
  await clock.advance(100);
  report(5);
  expect(seen).toEqual([1, 3, 5]);
});
