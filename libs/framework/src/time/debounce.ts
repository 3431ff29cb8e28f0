import { dispose } from '../disposable';
import type { Timers } from './waits';

export interface Debounced extends Disposable {
  /** Starts the wait anew. */
  schedule(): void;
  /** Runs at once if a run is waiting. */
  flush(): void;
}

/** Runs `ms` after the last `schedule`. Disposing drops a waiting run. */
export function debounce(clock: Timers, ms: number, run: () => unknown): Debounced {
  let timer: Disposable | undefined;
  const cancel = () => {
    dispose(timer);
    timer = undefined;
  };
  const flush = () => {
    if (!timer) return;
    cancel();
    run();
  };
  return {
    schedule() {
      cancel();
      timer = clock.after(ms, flush);
    },
    flush,
    [Symbol.dispose]: cancel,
  };
}
