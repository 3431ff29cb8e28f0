/*
 * Checks the pauses between failed tries, for one repeated task and for a restraint shared by many
 * calls, by noting the test clock's time at each try.
 */
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { Restraint, TryAgain } from './try-again';

const PACE = { firstMs: 10, longestMs: 40 };

test('what fails is tried more and more seldom, until it succeeds or its owner has gone', async () => {
  const { clock } = testBed();
  const tryAgain = new TryAgain(clock, PACE);
  let tries: number[] = [];
  const fail = () => {
    tries.push(clock.monotonic());
    tryAgain.later(fail);
  };
  fail();
  await clock.advance(150);
  // The pauses are 10, 20 and then 40 each, the longest that the pace allows.
  expect(tries).toEqual([0, 10, 30, 70, 110, 150]);

  tries = [];
  tryAgain.reset();
  // The least wait of 15 outweighs the first pause of 10, so this try comes at 150 + 15.
  tryAgain.later(fail, 15);
  await clock.advance(20);
  tryAgain.now();
  expect(tries).toEqual([165, 170]);

  tryAgain[Symbol.dispose]();
  fail();
  expect(clock.pendingTimers).toBe(0);
});

test('tries that others make before their turn make no pause longer', async () => {
  const { clock, own } = testBed();
  const tryAgain = own(new TryAgain(clock, PACE));
  const tries: number[] = [];
  const fail = () => {
    tries.push(clock.monotonic());
    tryAgain.hold();
    tryAgain.later(fail);
  };
  fail();
  tryAgain.now();
  await clock.advance(5);
  fail();
  await clock.advance(30);
  // The tries at 0 and 5 came early and leave the pause at 10; the one at 15 had its turn, so 20
  // follow.
  expect(tries).toEqual([0, 0, 5, 15, 35]);
});

test('of failures that come together one counts', async () => {
  const { clock } = testBed();
  const restraint = new Restraint(clock, PACE);
  const pauses: number[] = [];
  for (let round = 0; round < 4; round++) {
    // The first failure starts the pause; the other nine fall into it.
    for (let call = 0; call < 10; call++) restraint.failed();
    const begin = clock.monotonic();
    while (restraint.isTooSoon) await clock.advance(1);
    pauses.push(clock.monotonic() - begin);
    if (round === 2) restraint.succeeded();
  }
  expect(pauses).toEqual([10, 20, 40, 10]);
});
