import type { EventSource } from '../emitter';

export interface PowerEvents {
  suspend: [];
  resume: [];
}

/** Time, in a form that tests and end-to-end stories can move. */
export interface Clock extends EventSource<PowerEvents> {
  /** Milliseconds since the epoch. */
  now(): number;
  /** Milliseconds since the process started; never jumps back. */
  monotonic(): number;
  /** `isLimit` marks a time limit on something under way: a story that hurries the clock doesn't run it early. */
  after(ms: number, run: () => unknown, isLimit?: boolean): Disposable;
  every(ms: number, run: () => unknown): Disposable;
}
