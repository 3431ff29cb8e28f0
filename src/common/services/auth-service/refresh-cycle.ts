import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { DESKTOP_AUTH_REFRESH_CHECK_INTERVAL, DESKTOP_AUTH_REFRESH_PERIOD } from './auth-settings';

const logger = getLogger(LoggingCategory.AuthService);

/** Refreshes about once a day. It looks at the time every half hour, since a long timer would not count sleep. */
export class RefreshCycle implements Disposable {
  readonly #clock: Clock;
  readonly #refresh: () => Promise<boolean>;
  #isEnabled = false;
  #lastRefresh = 0;
  #timer: Disposable | undefined;

  /** `refresh` tells whether it succeeded; if not, the next check tries again. */
  constructor(clock: Clock, refresh: () => Promise<boolean>) {
    this.#clock = clock;
    this.#refresh = refresh;
  }

  start(): void {
    if (this.#isEnabled) return;
    logger.debug('TokenRefreshScheduler: start cycle');
    this.#isEnabled = true;
    this.#lastRefresh = this.#clock.now();
    this.#scheduleCheck();
  }

  stop(): void {
    logger.debug('Stop refresh cycle');
    dispose(this);
  }

  [Symbol.dispose](): void {
    this.#isEnabled = false;
    dispose(this.#timer);
  }

  #scheduleCheck(): void {
    dispose(this.#timer);
    this.#timer = this.#clock.after(DESKTOP_AUTH_REFRESH_CHECK_INTERVAL, () => this.#check());
  }

  async #check(): Promise<void> {
    const isDue = this.#clock.now() - this.#lastRefresh > DESKTOP_AUTH_REFRESH_PERIOD;
    logger.debug(`TokenRefreshScheduler: ${isDue ? 'going to refresh' : 'skip'}`);
    if (isDue && (await this.#refresh())) this.#lastRefresh = this.#clock.now();
    if (this.#isEnabled) this.#scheduleCheck();
  }
}
