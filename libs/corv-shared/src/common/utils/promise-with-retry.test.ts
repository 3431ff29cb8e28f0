/*
 * Checks the retry and time limit helpers on the test bed's clock, which moves only when a test
 * advances it, so long pauses cost no real time and each try has an exact moment.
 */
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { defaultRetryTimeoutFn, promiseWithRetry, type RetryOptions } from './promise-with-retry';
import { promiseWithTimeout } from './promise-with-timeout';

// The last column lists the tries as retries left @ seconds since the start. Doubled pauses of 2,
// 4 and 8 seconds give 0, 2, 6 and 14. The veto is asked about the count after the next decrement:
// 4 passes `left > 3`, 3 does not. An aborted signal still allows the first try.
test.each<[string, RetryOptions, string]>([
  ['five retries by default', {}, '5@0 4@1 3@2 2@3 1@4 0@5'],
  ['a count of 0 means five', { retryCount: 0, isNextRetryAllowed: () => {} }, '5@0 4@1 3@2 2@3 1@4 0@5'],
  [
    'the first pause is already doubled',
    { retryCount: 3, timeoutFn: defaultRetryTimeoutFn },
    '3@0 2@2 1@6 0@14',
  ],
  ['a veto', { isNextRetryAllowed: (left) => left > 3 }, '5@0 4@1'],
  ['an aborted signal', { signal: AbortSignal.abort() }, '5@0'],
])('a call that always fails gives null: %s', async (_name, options, retriesLeftAtSecond) => {
  const { clock } = testBed();
  const start = clock.now();
  const tries: string[] = [];
  const fail = (left: number) => {
    tries.push(`${left}@${(clock.now() - start) / 1000}`);
    throw new Error('down');
  };
  const result = promiseWithRetry(clock, fail, 1000, Boolean, options);
  // The first try runs inside the call itself, before any time passes.
  expect(tries).toHaveLength(1);
  // Longer than the slowest row, whose last try comes at 14 seconds.
  await clock.advance(60_000);
  expect(await result).toBeNull();
  expect(tries.join(' ')).toBe(retriesLeftAtSecond);
});

test('a result that breaks the judge is a failed try, and the first accepted one ends the call', async () => {
  const { clock } = testBed();
  // `{` makes the judge throw, `0` is refused and `1` is accepted, so `2` must remain unused.
  const answers = ['{', '0', '1', '2'];
  const result = promiseWithRetry(
    clock,
    async () => answers.shift(),
    10,
    (text) => JSON.parse(text ?? '0') > 0,
  );
  await clock.advance(100);
  expect(await result).toBe('1');
  expect(answers).toEqual(['2']);
});

test('a judge that always throws still ends the call', async () => {
  const { clock } = testBed();
  expect(
    await promiseWithRetry(
      clock,
      async () => '{',
      10,
      () => Boolean(JSON.parse('{')),
    ),
  ).toBeNull();
});

test("a time limit names itself, and passes on the work's own failure", async () => {
  const { clock } = testBed();
  // The handler is attached before the clock moves, so the rejection is never left unhandled.
  const late = promiseWithTimeout(clock, new Promise(() => {}), 5000).catch((error: Error) => error.message);
  await clock.advance(5000);
  expect(await late).toBe('timeout 5000ms exceeded');
  await expect(promiseWithTimeout(clock, Promise.reject(new Error('own')), 5000)).rejects.toThrow('own');
});
