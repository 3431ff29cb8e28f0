/*
 * Checks time limits and debounced runs on a clock that the test moves.
 */
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { debounce } from './debounce';
import { sleep, withTimeLimit } from './waits';

test('a time limit fails late work, aborts it, and leaves no timer behind work that was in time', async () => {
  const { clock } = testBed();
  expect(await withTimeLimit(clock, 100, Promise.resolve('quick'))).toBe('quick');
  // The limit at 100 aborts the signal, which ends the sleep long before its 5000.
  const late = withTimeLimit(clock, 100, (signal) => sleep(clock, 5000, signal), 'too slow').catch(String);
  await clock.advance(100);
  expect(await late).toBe('TimeoutError: too slow');
});

test('a debounced run waits for the last change, or for a flush', async () => {
  const { clock, own } = testBed();
  const runs: number[] = [];
  const save = own(debounce(clock, 300, () => runs.push(clock.monotonic())));
  for (const pause of [200, 400, 50]) {
    save.schedule();
    await clock.advance(pause);
  }
  save.flush();
  save.flush();
  // The second schedule, at 200, runs at 500. The third, at 600, is flushed at 650; the second
  // flush finds nothing waiting.
  expect(runs).toEqual([500, 650]);
});
