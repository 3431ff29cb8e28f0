import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';

/** Settles as the promise does, or fails when the time passes first. The work behind it runs on. */
export function promiseWithTimeout<T>(
  clock: Timers,
  promise: Promise<T>,
  timeoutMs: number,
  failureMessage = `timeout ${timeoutMs}ms exceeded`,
): Promise<T> {
  return withTimeLimit(clock, timeoutMs, promise, failureMessage);
}
