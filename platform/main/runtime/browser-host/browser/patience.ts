import { dispose } from '@corvantile/framework/disposable';
import { TimeoutError } from '@corvantile/framework/time/waits';
import { realTime } from '../real-time';

export const PROBE_PERIOD_MS = 5000;

/** A time limit counted in probes, so that a sleep of the machine, however long, is only one of them. */
export async function withPatience<T>(probes: number, work: Promise<T>, message: string): Promise<T> {
  const { promise: expired, reject } = Promise.withResolvers<never>();
  let missed = 0;
  const timer = realTime.every(PROBE_PERIOD_MS, () => {
    if (++missed === probes) reject(new TimeoutError(message));
  });
  try {
    return await Promise.race([work, expired]);
  } finally {
    dispose(timer);
  }
}
