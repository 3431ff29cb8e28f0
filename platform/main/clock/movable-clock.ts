import { toDisposable } from '@corvantile/framework/disposable';
import { Emitter } from '@corvantile/framework/emitter';
import type { Clock, PowerEvents } from '@corvantile/framework/time/clock';

export interface Timer {
  dueAt: number;
  readonly ms: number;
  readonly repeats: boolean;
  readonly isLimit?: boolean;
  readonly run: () => unknown;
}

/** Keeps its timers in a list of its own, so that time can be moved past them. */
export abstract class MovableClock extends Emitter<PowerEvents> implements Clock {
  protected readonly timers = new Set<Timer>();
  protected moved = 0;
  readonly #heldLengths = new Set<number>();

  abstract now(): number;
  abstract monotonic(): number;

  /** How long each timer that is set waits, and for what. */
  get waits(): readonly Pick<Timer, 'ms' | 'run'>[] {
    return [...this.timers];
  }

  after(ms: number, run: () => unknown, isLimit = false): Disposable {
    const dueAt = this.#heldLengths.has(ms) ? Infinity : this.monotonic() + ms;
    return this.#add({ dueAt, ms, repeats: false, isLimit, run });
  }

  every(ms: number, run: () => unknown): Disposable {
    return this.#add({ dueAt: this.monotonic() + ms, ms, repeats: true, run });
  }

  /** Leaps ahead as a sleeping machine does: every overdue timer fires once. */
  jump(ms: number): void {
    this.moved += ms;
    this.fireDue();
  }

  /** Leaps ahead, but whatever is under way keeps all the time that it still had. */
  hurry(ms: number): void {
    for (const timer of this.timers) if (timer.isLimit) timer.dueAt += ms;
    this.jump(ms);
  }

  /** From now on, a single timer of exactly this length never comes due. */
  hold(ms: number): void {
    this.#heldLengths.add(ms);
  }

  protected timersChanged(): void {}

  protected nextTimer(): Timer | undefined {
    let next: Timer | undefined;
    for (const timer of this.timers) if (!next || timer.dueAt < next.dueAt) next = timer;
    return next;
  }

  protected fireDue(): void {
    const now = this.monotonic();
    const due = [...this.timers].filter(({ dueAt }) => dueAt <= now).sort((a, b) => a.dueAt - b.dueAt);
    try {
      for (const timer of due) if (this.timers.has(timer)) this.fire(timer);
    } finally {
      this.timersChanged();
    }
  }

  protected fire(timer: Timer): void {
    if (timer.repeats) timer.dueAt = this.monotonic() + timer.ms;
    else this.timers.delete(timer);
    timer.run();
  }

  #add(timer: Timer): Disposable {
    this.timers.add(timer);
    this.timersChanged();
    return toDisposable(() => this.timers.delete(timer));
  }
}
