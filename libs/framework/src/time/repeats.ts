import { dispose } from '../disposable';
import { type Pace, TryAgain } from './try-again';
import type { Timers } from './waits';

/** A `TryAgain` for each of several subjects. */
export class Repeats implements Disposable {
  readonly #clock: Timers;
  readonly #pace: Pace | undefined;
  readonly #subjects = new Map<string, TryAgain>();
  #isOver = false;

  constructor(clock: Timers, pace?: Pace) {
    this.#clock = clock;
    this.#pace = pace;
  }

  /** Whether the subject's last load has failed. */
  has(subject: string): boolean {
    return this.#subjects.has(subject);
  }

  /** Call it when a load begins: it takes the place of the repeat. */
  hold(subject: string): void {
    this.#subjects.get(subject)?.hold();
  }

  /** Call it when a load has ended. */
  settle(subject: string, isLoaded: boolean, load: () => void): void {
    if (isLoaded) this.forget(subject);
    else this.later(subject, load);
  }

  later(subject: string, load: () => void, leastMs?: number): void {
    if (this.#isOver) return;
    const tryAgain = this.#subjects.get(subject) ?? new TryAgain(this.#clock, this.#pace);
    this.#subjects.set(subject, tryAgain);
    tryAgain.later(load, leastMs);
  }

  forget(subject: string): void {
    dispose(this.#subjects.get(subject));
    this.#subjects.delete(subject);
  }

  /** For a sign that the backends answer again. */
  runNow(): void {
    for (const tryAgain of [...this.#subjects.values()]) tryAgain.now();
  }

  [Symbol.dispose](): void {
    this.#isOver = true;
    for (const subject of [...this.#subjects.keys()]) this.forget(subject);
  }
}
