import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import { growingPause } from '@corvantile/framework/time/waits';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import {
  DESKTOP_AUTH_REFRESH_CHECK_INTERVAL,
  DESKTOP_AUTH_REFRESH_PERIOD,
  FIRST_REFRESH_RETRY,
} from './auth-settings';

const logger = getLogger(LoggingCategory.AuthService);

/**
 * Refreshes about once a day. It looks at the time every half hour, since a long timer would not count sleep. After
 * a failure it does so sooner: the line is often not up yet when the machine wakes.
 */
export class RefreshCycle implements Disposable {
  readonly #clock: Clock;
  readonly #refresh: () => Promise<boolean>;
  #isEnabled = false;
  #lastRefresh = 0;
  #failures = 0;
  #timer: Disposable | undefined;

  /** `refresh` tells whether it succeeded. */
  constructor(clock: Clock, refresh: () => Promise<boolean>) {
    this.#clock = clock;
    this.#refresh = refresh;
  }

  /** Without effect while it runs. */
  start(): void {
    if (this.#isEnabled) return;
    logger.debug('TokenRefreshScheduler: start cycle');
    this.#isEnabled = true;
    this.#lastRefresh = this.#clock.now();
    this.#failures = 0;
    this.#scheduleCheck();
  }

  /** After a refresh that somebody else tried in vain. */
  startSoon(): void {
    this.start();
    if (this.#failures > 0) return;
    this.#lastRefresh = 0;
    this.#failures = 1;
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
    const pause =
      this.#failures > 0
        ? growingPause(this.#failures, FIRST_REFRESH_RETRY, DESKTOP_AUTH_REFRESH_CHECK_INTERVAL)
        : DESKTOP_AUTH_REFRESH_CHECK_INTERVAL;
    this.#timer = this.#clock.after(pause, () => this.#check());
  }

  async #check(): Promise<void> {
    const isDue = this.#clock.now() - this.#lastRefresh > DESKTOP_AUTH_REFRESH_PERIOD;
    logger.debug(`TokenRefreshScheduler: ${isDue ? 'going to refresh' : 'skip'}`);
    if (!isDue || (await this.#refresh())) this.#failures = 0;
    else this.#failures++;
    if (this.#isEnabled) this.#scheduleCheck();
  }
}
