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
  /** `isLimit` tells that it ends the patience with something under way, which a story's haste must not do. */
  after(ms: number, run: () => unknown, isLimit?: boolean): Disposable;
  every(ms: number, run: () => unknown): Disposable;
}
