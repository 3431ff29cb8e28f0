import { dispose } from '../disposable';
import type { Timers } from './waits';

export interface Throttled<Args extends unknown[]> extends Disposable {
  (...args: Args): void;
}

/**
 * Runs at once, and then at most every `ms`: of the calls in between, the last one runs when the pause is over.
 * Disposing drops a waiting call and ends the pause; the function stays usable.
 */
export function throttle<Args extends unknown[]>(
  clock: Timers,
  ms: number,
  run: (...args: Args) => unknown,
): Throttled<Args> {
  let pause: Disposable | undefined;
  let waiting: Args | undefined;
  const reset = () => {
    dispose(pause);
    pause = waiting = undefined;
  };
  const endPause = () => {
    const args = waiting;
    reset();
    if (args) call(...args);
  };
  const call = (...args: Args) => {
    if (pause) {
      waiting = args;
      return;
    }
    pause = clock.after(ms, endPause);
    run(...args);
  };
  return Object.assign(call, { [Symbol.dispose]: reset });
}
