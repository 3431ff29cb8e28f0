import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { promiseWithTimeout } from '@corvantile/corv-shared/common/utils/promise-with-timeout';
import { retry } from '@corvantile/corv-shared/common/utils/retry';
import type { Clock } from '@corvantile/framework/time/clock';
import { sleep, type Timers } from '@corvantile/framework/time/waits';

export interface RetryConfig<Result = unknown> {
  /** How many further tries may follow the first. */
  retries: number;
  delay: number;
  /** `LINEAR` waits `delay` times the number of the failed try, which counts from 1 here and for a function. */
  backoff: 'LINEAR' | ((attempt: number, delay: number) => number);
  /** For all tries and waits together: no try starts after it. */
  timeout: number;
  /** A result that it does not accept counts as a failed try. */
  until(result: Result): boolean;
  /** False ends the call at once with that very error, as an abort always does. */
  retryIf?(error: unknown): boolean;
  /** Ends the call, also in the middle of a pause, for an owner that goes away. */
  signal?: AbortSignal;
  /** Each try waits for it, before its own time limit begins. */
  ready?(): Promise<void>;
  /** Told of every failed try. */
  logger?(text: string): void;
}

export const DEFAULT_RETRY_CONFIG: Readonly<RetryConfig> = {
  retries: 2,
  delay: 2000,
  timeout: 600_000,
  backoff: 'LINEAR',
  until: (result) => result !== null && result !== undefined,
};

export const DEFAULT_TRY_TIMEOUT_MS = 5000;

/** Gives the first result that the policy accepts, and fails when it gives up. A try that is late runs on unheard. */
export async function requestWithRetryWrapper<Result>(
  clock: Pick<Clock, 'after' | 'monotonic'>,
  request: () => Promise<Result>,
  config: RetryConfig<NoInfer<Result>>,
  tryTimeoutMs = DEFAULT_TRY_TIMEOUT_MS,
): Promise<Result> {
  const deadline = clock.monotonic() + config.timeout;
  let isAccepted = false;
  let failure: unknown;

  function nextPause(outcome: PromiseSettledResult<Result>, tries: number): number | null {
    isAccepted = outcome.status === 'fulfilled' && config.until(outcome.value);
    if (isAccepted) return null;
    const cause: unknown = outcome.status === 'rejected' ? outcome.reason : 'no usable result';
    const text = `try ${tries} failed: ${getErrorMessage(cause)}`;
    config.logger?.(text);
    const isFinal = outcome.status === 'rejected' && (isAbort(cause) || config.retryIf?.(cause) === false);
    failure = isFinal ? cause : new Error(`giving up, ${text}`, { cause });
    if (isFinal || tries > config.retries) return null;
    const pause = config.backoff === 'LINEAR' ? tries * config.delay : config.backoff(tries, config.delay);
    return clock.monotonic() + pause < deadline ? pause : null;
  }

  const limitedTry = () => promiseWithTimeout(clock, request(), tryTimeoutMs);
  const attempt = config.ready ? () => config.ready!().then(limitedTry) : limitedTry;
  const last = await retry(clock, attempt, nextPause, config.signal);
  if (isAccepted && last.status === 'fulfilled') return last.value;
  throw failure;
}

function isAbort(error: unknown): boolean {
  return error instanceof Error && error.name === 'AbortError';
}

/** For promise chains: hands a value on after a pause. */
// @unused
export function makeDelay(clock: Timers, ms: number): <Value = void>(value: Value) => Promise<Value> {
  return (value) => sleep(clock, ms).then(() => value);
}
