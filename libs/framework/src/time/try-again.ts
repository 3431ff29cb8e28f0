import { dispose } from '../disposable';
import type { Clock } from './clock';
import type { Timers } from './waits';

const [SECOND, MINUTE] = [1000, 60_000];

/** The pause after the first failure, and the longest one. */
export interface Pace {
  firstMs: number;
  longestMs: number;
}

/** Somebody in a match waits for a backend, and perhaps all other players do. */
export const IN_MATCH: Pace = { firstMs: 10 * SECOND, longestMs: 3 * MINUTE };
/** Somebody waits for what asks no backend, such as a file that is held, or for the sign-in, which all else needs. */
export const EVERY_MINUTE: Pace = { firstMs: 10 * SECOND, longestMs: MINUTE };
/** Nobody waits for it, and it may fail all day. */
export const ALL_DAY: Pace = { firstMs: 5 * SECOND, longestMs: 60 * MINUTE };
/** The answer was no. Asked again, most would say the same. */
export const AFTER_REFUSAL: Pace = { firstMs: 10 * MINUTE, longestMs: 24 * 60 * MINUTE };

/** Twice as long after each failure, which count from 1. */
function pauseAfter(failures: number, { firstMs, longestMs }: Pace): number {
  return Math.min(firstMs * 2 ** (failures - 1), longestMs);
}

/** One thing that is tried until it succeeds, more and more seldom. At most one try is waiting. */
export class TryAgain implements Disposable {
  readonly #clock: Timers;
  readonly #pace: Pace;
  #failures = 0;
  #next: { timer: Disposable; attempt: () => unknown } | undefined;
  /** Whether something else than the clock has ended the last pause. */
  #isEarly = false;
  #isOver = false;

  constructor(clock: Timers, pace = IN_MATCH) {
    this.#clock = clock;
    this.#pace = pace;
  }

  /** Whether the last try has failed. */
  get hasFailed(): boolean {
    return this.#failures > 0;
  }

  /** Call it after a failure. One that has not waited for its turn makes no pause longer. Without effect once disposed. */
  later(attempt: () => unknown, leastMs = 0): void {
    this.hold();
    if (this.#isOver) return;
    if (!this.#isEarly) this.#failures++;
    this.#isEarly = false;
    const timer = this.#clock.after(Math.max(pauseAfter(this.#failures, this.#pace), leastMs), () => {
      this.#next = undefined;
      attempt();
    });
    this.#next = { timer, attempt };
  }

  /** Makes the waiting try at once, for a sign that it may succeed. */
  now(): void {
    const next = this.#next;
    this.hold();
    next?.attempt();
  }

  /** Drops the waiting try, for one that is made without it. */
  hold(): void {
    if (!this.#next) return;
    dispose(this.#next.timer);
    this.#next = undefined;
    this.#isEarly = true;
  }

  /** After a success, or for a new occasion: the next failure counts as the first. */
  reset(): void {
    this.hold();
    this.#failures = 0;
    this.#isEarly = false;
  }

  [Symbol.dispose](): void {
    this.#isOver = true;
    this.reset();
  }
}

/** For work that others can ask for at any time: tells whether it is too soon after a failure. */
export class Restraint {
  readonly #clock: Pick<Clock, 'monotonic'>;
  readonly #pace: Pace;
  #failures = 0;
  #end = -Infinity;

  constructor(clock: Pick<Clock, 'monotonic'>, pace: Pace) {
    this.#clock = clock;
    this.#pace = pace;
  }

  get isTooSoon(): boolean {
    return this.#clock.monotonic() < this.#end;
  }

  /** Where several tries that were under way together fail, only the first failure counts. */
  failed(): void {
    if (this.isTooSoon) return;
    this.#end = this.#clock.monotonic() + pauseAfter(++this.#failures, this.#pace);
  }

  succeeded(): void {
    this.#failures = 0;
    this.#end = -Infinity;
  }
}
