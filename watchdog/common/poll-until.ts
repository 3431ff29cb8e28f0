import { setTimeout as sleep } from 'node:timers/promises';

export interface Patience {
  intervalMs: number;
  timeoutMs: number;
}

/** Asks at once, then at every interval; false when the time ran out first. */
export async function pollUntil(isDone: () => boolean, patience: Patience): Promise<boolean> {
  const deadline = performance.now() + patience.timeoutMs;
  while (!isDone()) {
    if (performance.now() >= deadline) return false;
    await sleep(patience.intervalMs);
  }
  return true;
}
