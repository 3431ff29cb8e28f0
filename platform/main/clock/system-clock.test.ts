/*
 * Tests the clock with real waiting for short timers and with `jump` or `hurry` for long ones.
 */
import { dispose } from '@corvantile/framework/disposable';
import { sleep, withTimeLimit } from '@corvantile/framework/time/waits';
import { expect, test } from 'vitest';
import { SystemClock } from './system-clock';

test('fires in real time, an early timer also when it is set after a late one', async () => {
  const clock = new SystemClock();
  const fired: string[] = [];
  // This is longer than the 2 ** 31 - 1 ms that `setTimeout` can take. Passed on uncapped, it
  // would fire after 1 ms.
  using _late = clock.after(2 ** 40, () => fired.push('late'));
  dispose(clock.after(1, () => fired.push('disposed')));
  clock.after(2, () => fired.push('early'));
  await sleep(clock, 20);
  expect(fired).toEqual(['early']);
});

test('a jump fires each overdue timer once, and one that throws loses the others nothing', async () => {
  const clock = new SystemClock();
  let ticks = 0;
  clock.after(50_000, () => {
    throw new Error('broken');
  });
  using _ticking = clock.every(60_000, () => ticks++);
  // The broken timer is due first, so its error ends the pass before the tick has run. The tick
  // stays overdue, is set again with a wait of 0 ms and fires during the sleep below. Its next
  // turn counts from there, so ten minutes bring one tick.
  expect(() => clock.jump(600_000)).toThrow('broken');
  await sleep(clock, 5);
  expect(ticks).toBe(1);
});

test('a held length stops its own timers, and no others', () => {
  const clock = new SystemClock();
  const fired: number[] = [];
  // Must come before `after`, which looks the length up only while setting a timer.
  clock.hold(15_000);
  using _held = clock.after(15_000, () => fired.push(15));
  clock.after(16_000, () => fired.push(16));
  clock.jump(600_000);
  expect(fired).toEqual([16]);
});

test('haste brings timers forward, but not the limit of what is under way', async () => {
  const clock = new SystemClock();
  const answer = Promise.withResolvers<string>();
  const asked = withTimeLimit(clock, 5000, answer.promise);
  const pause = sleep(clock, 5000);
  // The third leap passes the pause's 5000 ms, while the limit moves back by 2000 ms each time and
  // never comes nearer.
  for (let leap = 0; leap < 5; leap++) clock.hurry(2000);
  await pause;
  answer.resolve('late');
  expect(await asked).toBe('late');

  const givenUp = withTimeLimit(clock, 5000, new Promise(() => {}));
  clock.jump(10_000);
  await expect(givenUp).rejects.toThrow('no answer within 5000 ms');
});
