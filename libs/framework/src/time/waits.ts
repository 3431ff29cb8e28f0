import { dispose } from '../disposable';
import type { Clock } from './clock';

export type Timers = Pick<Clock, 'after'>;

/** Named as the platform names it, so that the error reporter's filters know it for noise. */
export class TimeoutError extends Error {
  override readonly name = 'TimeoutError';
}

/** Rejects with the signal's reason when it is aborted first. */
export function sleep(clock: Timers, ms: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    signal?.throwIfAborted();
    const abort = () => {
      dispose(timer);
      reject(signal?.reason);
    };
    const timer = clock.after(ms, () => {
      signal?.removeEventListener('abort', abort);
      resolve();
    });
    signal?.addEventListener('abort', abort, { once: true });
  });
}

/** Timers that each limit something under way. */
export function limitsOf(clock: Timers): Timers {
  return { after: (ms, run) => clock.after(ms, run, true) };
}

/**
 * Rejects with a `TimeoutError` when the work takes longer than `ms`. Work given as a function gets a signal
 * that is aborted at that moment; a promise is merely no longer waited for.
 */
export async function withTimeLimit<T>(
  clock: Timers,
  ms: number,
  work: Promise<T> | ((signal: AbortSignal) => Promise<T>),
  message = `no answer within ${ms} ms`,
): Promise<T> {
  const controller = new AbortController();
  const { promise: expired, reject } = Promise.withResolvers<never>();
  const timer = limitsOf(clock).after(ms, () => {
    const error = new TimeoutError(message);
    reject(error);
    controller.abort(error);
  });
  try {
    return await Promise.race([typeof work === 'function' ? work(controller.signal) : work, expired]);
  } finally {
    dispose(timer);
  }
}
