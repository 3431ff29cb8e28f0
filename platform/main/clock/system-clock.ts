import { MovableClock } from './movable-clock';

const LONGEST_TIMEOUT_MS = 2 ** 31 - 1;

/** Real time. One system timer stands for all, set for whichever is due next. */
export class SystemClock extends MovableClock {
  #wakeUp: NodeJS.Timeout | undefined;

  now(): number {
    return Date.now() + this.moved;
  }

  monotonic(): number {
    return performance.now() + this.moved;
  }

  protected override timersChanged(): void {
    clearTimeout(this.#wakeUp);
    const next = this.nextTimer();
    if (!next) return;
    const wait = Math.min(Math.ceil(next.dueAt - this.monotonic()), LONGEST_TIMEOUT_MS);
    // The runtime decides how long the process lives, not a timer.
    this.#wakeUp = setTimeout(() => this.fireDue(), Math.max(wait, 0)).unref();
  }
}
