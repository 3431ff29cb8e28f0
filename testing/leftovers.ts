/*
 * A clock and a bus that remember where each timer and listener was made. Both store an error at
 * the call that makes the thing, because by the end of a test that stack is gone. Whoever ends the
 * test reads leftovers and can throw them.
 */
import { dispose, toDisposable } from '@corvantile/framework/disposable';
import type { Listener } from '@corvantile/framework/emitter';
import { BaseEventBus } from '@corvantile/framework/event-bus';
import type { EventKey } from '@corvantile/framework/keys';
import { ManualClock } from '@corvantile/platform/clock/manual-clock';

/** An error whose stack begins where the thing was made. */
function leftover(what: string, maker: (...args: never[]) => unknown): Error {
  const error = new Error(`${what} outlives its test. It was made here:`);
  // Leaves out the frames down to and including maker, so the stack starts at its caller.
  Error.captureStackTrace(error, maker);
  return error;
}

export class TracedClock extends ManualClock {
  readonly #made = new WeakMap<() => unknown, Error>();

  /** One for each timer that is still to fire. */
  get leftovers(): Error[] {
    // The clock's own waits decide what is left, so a timer that is no longer among them needs no
    // clearing here.
    return this.waits.map(({ run }) => this.#made.get(run)!);
  }

  override after(ms: number, run: () => unknown, isLimit?: boolean): Disposable {
    this.#made.set(run, leftover(`A timer of ${ms} ms`, this.after));
    return super.after(ms, run, isLimit);
  }

  override every(ms: number, run: () => unknown): Disposable {
    this.#made.set(run, leftover(`A timer for every ${ms} ms`, this.every));
    return super.every(ms, run);
  }
}

export class TracedBus extends BaseEventBus {
  /** One for each listener that is still there. */
  readonly leftovers = new Set<Error>();

  override addEventListener<Key extends EventKey>(type: Key, listener: Listener<Key['__args']>): Disposable {
    const made = leftover(`A listener for ${type}`, this.addEventListener);
    const subscription = super.addEventListener(type, listener);
    // Each call adds an error of its own, so one listener added twice counts twice.
    this.leftovers.add(made);
    return toDisposable(() => {
      dispose(subscription);
      this.leftovers.delete(made);
    });
  }
}
