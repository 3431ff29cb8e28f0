import { sleep, type Timers } from '@corvantile/framework/time/waits';

/** Judges a try, counted from 1: the milliseconds to wait before the next one, or null to end. */
export type NextPause<T> = (outcome: PromiseSettledResult<T>, tries: number) => number | null;

/**
 * The loop under every retry policy. The first try starts inside the call, and the outcome of the last one is
 * the result. It rejects only with what `nextPause` throws, or with the signal's reason when a pause is aborted.
 */
export async function retry<T>(
  clock: Timers,
  attempt: (tries: number) => Promise<T>,
  nextPause: NextPause<T>,
  signal?: AbortSignal,
): Promise<PromiseSettledResult<T>> {
  for (let tries = 1; ; tries++) {
    const outcome = await settle(() => attempt(tries));
    const pause = nextPause(outcome, tries);
    if (pause === null) return outcome;
    await sleep(clock, pause, signal);
  }
}

async function settle<T>(work: () => Promise<T>): Promise<PromiseSettledResult<T>> {
  try {
    return { status: 'fulfilled', value: await work() };
  } catch (reason) {
    return { status: 'rejected', reason };
  }
}
