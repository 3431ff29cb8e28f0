import { setImmediate } from 'node:timers/promises';
import { MovableClock } from './movable-clock';

/** For tests: stands still until it is moved. */
export class ManualClock extends MovableClock {
  readonly #startedAt: number;

  constructor(startedAt = Date.UTC(2025, 2, 7, 4, 5, 6, 7)) {
    super();
    this.#startedAt = startedAt;
  }

  get pendingTimers(): number {
    return this.timers.size;
  }

  now(): number {
    return this.#startedAt + this.moved;
  }

  monotonic(): number {
    return this.moved;
  }

  /** Lets the time pass: each timer fires at its own moment, and promises settle in between. */
  async advance(ms: number): Promise<void> {
    const end = this.moved + ms;
    await setImmediate();
    for (let next = this.nextTimer(); next && next.dueAt <= end; next = this.nextTimer()) {
      this.moved = Math.max(this.moved, next.dueAt);
      this.fire(next);
      await setImmediate();
    }
    this.moved = end;
  }
}
