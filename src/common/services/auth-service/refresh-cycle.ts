import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import { ALL_DAY, TryAgain } from '@corvantile/framework/time/try-again';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { DESKTOP_AUTH_REFRESH_CHECK_INTERVAL, DESKTOP_AUTH_REFRESH_PERIOD } from './auth-settings';

const logger = getLogger(LoggingCategory.AuthService);

/**
 * Refreshes about once a day. It looks at the time every half hour, since a long timer would not count sleep. After
 * a failure it tries sooner: the line is often not up yet when the machine wakes.
 */
export class RefreshCycle implements Disposable {
  readonly #clock: Clock;
  readonly #refresh: () => Promise<boolean>;
  readonly #tryAgain: TryAgain;
  #checks: Disposable | undefined;
  #lastRefresh = 0;

  /** `refresh` gives false when it is to be tried again. */
  constructor(clock: Clock, refresh: () => Promise<boolean>) {
    this.#clock = clock;
    this.#refresh = refresh;
    this.#tryAgain = new TryAgain(clock, ALL_DAY);
  }

  /** Without effect while it runs. */
  start(): void {
    if (this.#checks) return;
    logger.debug('TokenRefreshScheduler: start cycle');
    this.#lastRefresh = this.#clock.now();
    this.#checks = this.#clock.every(DESKTOP_AUTH_REFRESH_CHECK_INTERVAL, () => this.#check());
  }

  /** After a refresh that somebody else tried in vain. */
  startSoon(): void {
    this.start();
    if (!this.#tryAgain.hasFailed) this.#tryAgain.later(() => this.#run());
  }

  stop(): void {
    logger.debug('Stop refresh cycle');
    dispose(this);
  }

  [Symbol.dispose](): void {
    dispose(this.#checks);
    this.#checks = undefined;
    this.#tryAgain.reset();
  }

  #check(): void {
    if (this.#tryAgain.hasFailed) return;
    const isDue = this.#clock.now() - this.#lastRefresh > DESKTOP_AUTH_REFRESH_PERIOD;
    logger.debug(`TokenRefreshScheduler: ${isDue ? 'going to refresh' : 'skip'}`);
    if (isDue) void this.#run();
  }

  async #run(): Promise<void> {
    const cycle = this.#checks;
    const isDone = await this.#refresh();
    // It may have been stopped meanwhile, or begun anew.
    if (this.#checks !== cycle) return;
    if (isDone) this.#tryAgain.reset();
    else this.#tryAgain.later(() => this.#run());
  }
}
