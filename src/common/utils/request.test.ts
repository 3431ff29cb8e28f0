/*
 * Runs the retry wrapper on a clock that the tests advance themselves, and compares the moments at
 * which tries start and how the call ends. A case's policy is laid over the default one.
 */
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { DEFAULT_RETRY_CONFIG, makeDelay, requestWithRetryWrapper, type RetryConfig } from './request';

const never = () => new Promise<string>(() => {});
const FINAL = new Error('final');

interface Case {
  name: string;
  answer: (tries: number) => Promise<string | null>;
  policy?: Partial<RetryConfig>;
  tryTimeout?: number;
  /**
   * Start times in milliseconds. With silence, the first try fails at 5000 and pauses 2000, the
   * second starts at 7000, fails at 12,000 and pauses 4000, so the third starts at 16,000.
   */
  triesAt: number[];
  ends: unknown;
}

const failure = (text: string) => expect.objectContaining({ message: expect.stringContaining(text) });

test.each<Case>([
  {
    name: 'null is tried three times',
    answer: async () => null,
    triesAt: [0, 2000, 6000],
    ends: failure('try 3'),
  },
  {
    name: 'silence costs 5 s a try',
    answer: never,
    triesAt: [0, 7000, 16_000],
    ends: failure('timeout 5000ms exceeded'),
  },
  {
    name: 'the first good result ends it',
    answer: async (n) => (n === 2 ? 'good' : null),
    triesAt: [0, 2000],
    ends: 'good',
  },
  {
    name: 'no retries, one try',
    answer: async () => null,
    policy: { retries: 0 },
    triesAt: [0],
    ends: failure('try 1'),
  },
  {
    name: 'an error that is not to be retried comes out unchanged',
    answer: () => Promise.reject(FINAL),
    policy: { retryIf: (error) => error !== FINAL },
    triesAt: [0],
    ends: FINAL,
  },
  {
    name: 'the overall limit ends it with tries left',
    answer: never,
    policy: { retries: 100, backoff: (_, delay) => delay },
    tryTimeout: 200_000,
    triesAt: [0, 202_000, 404_000],
    ends: failure('timeout 200000ms exceeded'),
  },
])('$name', async ({ answer, policy, tryTimeout, triesAt, ends }) => {
  const { clock } = testBed();
  const times: number[] = [];
  // `push` returns the new length, so one call both records the start time and numbers the try
  // from 1.
  const request = () => answer(times.push(clock.monotonic()));

  const call = requestWithRetryWrapper(
    clock,
    request,
    { ...DEFAULT_RETRY_CONFIG, ...policy },
    tryTimeout,
  ).catch((error: unknown) => error);
  // Must lie beyond the longest case: its third try fails at 604,000, and a pause of 2000 more
  // would pass the limit of 600,000.
  await clock.advance(1_000_000);

  expect({ times, ends: await call }).toEqual({ times: triesAt, ends });
});

test('a result that comes after its try has timed out is ignored, and every failed try is told', async () => {
  const { clock } = testBed();
  const told: string[] = [];
  // The late answer arrives at 6000, in the pause between the timeout at 5000 and the second try
  // at 7000.
  const answers = [() => makeDelay(clock, 6000)('late'), async () => 'in time'];

  const call = requestWithRetryWrapper(clock, () => answers.shift()!(), {
    ...DEFAULT_RETRY_CONFIG,
    logger: (text) => told.push(text),
  });
  await clock.advance(7000);

  expect(await call).toBe('in time');
  expect(told).toEqual(['try 1 failed: timeout 5000ms exceeded']);
});
