import { dispose } from '@corvantile/framework/disposable';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Timers } from '@corvantile/framework/time/waits';
import { isDef, type Nullable } from '../types/lang';

/** Catches its own failures, and calls `next` when its run is over: with true to stop the scheduler. */
export type ScheduledTask = (next: (shouldStop?: boolean) => void) => unknown;

type SchedulerLogger = Pick<Logger, 'info' | 'debug' | 'warn'>;

/** Runs a task one interval after its previous run ended, so that slow runs never pile up. */
export class Scheduler implements Disposable {
  readonly #clock: Timers;
  readonly #interval: Nullable<number>;
  readonly #execFn: ScheduledTask;
  readonly #logger: SchedulerLogger;
  readonly #execOnStart: boolean;
  /** Kept after it has fired: a scheduler counts as started while its task runs. */
  #timer: Disposable | null = null;

  constructor(
    clock: Timers,
    interval: Nullable<number>,
    execFn: ScheduledTask,
    logger: SchedulerLogger,
    execOnStart = false,
  ) {
    this.#clock = clock;
    this.#interval = interval;
    this.#execFn = execFn;
    this.#logger = logger;
    this.#execOnStart = execOnStart;
  }

  start(): void {
    this.#logger.info('Start scheduler');
    if (this.isStarted()) {
      this.#logger.debug('Unable to start scheduler - already started');
      return;
    }
    if (this.#execOnStart) this.#execFn(this.#next);
    this.#timeNextRun();
  }

  stop(): void {
    this.#logger.info('Stop scheduler');
    if (!this.isStarted()) this.#logger.warn('Unable to stop scheduler - not started');
    this.#dropTimer();
  }

  isStarted(): boolean {
    return this.#timer !== null;
  }

  [Symbol.dispose](): void {
    this.#dropTimer();
  }

  readonly #next = (shouldStop = false): void => {
    if (shouldStop) this.#dropTimer();
    else if (this.isStarted()) this.#timeNextRun();
  };

  #timeNextRun(): void {
    if (!isDef(this.#interval)) return;
    this.#dropTimer();
    this.#timer = this.#clock.after(this.#interval, () => this.#execFn(this.#next));
  }

  #dropTimer(): void {
    if (this.#timer) dispose(this.#timer);
    this.#timer = null;
  }
}
