import type { Timers } from '@corvantile/framework/time/waits';
import { retry } from './retry';

const DEFAULT_RETRY_COUNT = 5;

export interface RetryOptions {
  /** The tries after the first one. 0 selects the default of 5, as no value does. */
  retryCount?: number;
  /** Gives the length of each pause, the first one included. */
  timeoutFn?: (retriesLeft: number, previousPause: number) => number;
  /** Asked before each pause; only false ends the call. */
  isNextRetryAllowed?: (retriesLeft: number, nextPause: number) => boolean | void;
  /** Cuts a pause short and ends the call, for an owner that goes away. */
  signal?: AbortSignal;
}

// @unused
export function defaultRetryTimeoutFn(_retriesLeft: number, previousPause: number): number {
  return previousPause * 2;
}

/**
 * The first result that `isSuccessFn` accepts, or null when the retries are used up or vetoed.
 * Never rejects: a failed try is judged as the result null.
 */
export async function promiseWithRetry<T>(
  clock: Timers,
  execFn: (retriesLeft: number) => Promise<T>,
  timeout: number,
  isSuccessFn: (result: T | null) => boolean,
  { retryCount, timeoutFn, isNextRetryAllowed, signal }: RetryOptions = {},
): Promise<T | null> {
  let retriesLeft = retryCount || DEFAULT_RETRY_COUNT;
  let pause = timeout;
  let accepted: T | null = null;

  function judge(result: T | null): number | null {
    if (isSuccessFn(result)) {
      accepted = result;
      return null;
    }
    if (retriesLeft <= 0) return null;
    const nextPause = timeoutFn?.(retriesLeft - 1, pause) ?? pause;
    if (isNextRetryAllowed?.(retriesLeft - 1, nextPause) === false) return null;
    retriesLeft--;
    return (pause = nextPause);
  }

  function judgeOutcome(outcome: PromiseSettledResult<T>): number | null {
    try {
      return judge(outcome.status === 'fulfilled' ? outcome.value : null);
    } catch {
      // A result so odd that it breaks the judge counts as a failed try.
      return judge(null);
    }
  }

  await retry(clock, () => execFn(retriesLeft), judgeOutcome, signal).catch(() => null);
  return accepted;
}
