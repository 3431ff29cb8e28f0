import { dispose } from '../disposable';
import type { Timers } from './waits';

export interface Debounced extends Disposable {
  /** Starts the wait anew. */
  schedule(): void;
  /** Runs at once if a run is waiting. */
  flush(): void;
}

/** Runs `ms` after the last `schedule`, and at the latest `mostMs` after the first. Disposing drops a waiting run. */
export function debounce(clock: Timers, ms: number, run: () => unknown, mostMs?: number): Debounced {
  let timer: Disposable | undefined;
  let deadline: Disposable | undefined;
  const cancel = () => {
    dispose(timer);
    dispose(deadline);
    timer = deadline = undefined;
  };
  const flush = () => {
    if (!timer) return;
    cancel();
    run();
  };
  return {
    schedule() {
      dispose(timer);
      timer = clock.after(ms, flush);
      if (mostMs !== undefined) deadline ??= clock.after(mostMs, flush);
    },
    flush,
    [Symbol.dispose]: cancel,
  };
}
