import { dispose } from '@corvantile/framework/disposable';
import { ALL_DAY, TryAgain } from '@corvantile/framework/time/try-again';
import type { Timers } from '@corvantile/framework/time/waits';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';

const logger = getLogger(LoggingCategory.UserDeliveryService);

/** One fetch at a time. All that is asked for during one comes with the next, and what fails is fetched again. */
export class Fetches implements Disposable {
  readonly #fetch: () => Promise<boolean>;
  readonly #tryAgain: TryAgain;
  #isWanted = false;
  #isRunning = false;
  #isOver = false;

  /** `fetch` tells whether it has brought all. Where it rejects, the same would happen again. */
  constructor(clock: Timers, fetch: () => Promise<boolean>) {
    this.#fetch = fetch;
    this.#tryAgain = new TryAgain(clock, ALL_DAY);
  }

  async ask(): Promise<void> {
    this.#isWanted = true;
    if (this.#isRunning) return;
    this.#isRunning = true;
    while (this.#isWanted && !this.#isOver) {
      this.#isWanted = false;
      this.#tryAgain.hold();
      if (await this.#fetch().catch(giveUp)) this.#tryAgain.reset();
      else this.#tryAgain.later(() => this.ask());
    }
    this.#isRunning = false;
  }

  /** Makes up for a failure at once, for a sign that there is a line again. */
  retryNow(): void {
    this.#tryAgain.now();
  }

  [Symbol.dispose](): void {
    this.#isOver = true;
    dispose(this.#tryAgain);
  }
}

function giveUp(error: unknown): true {
  logger.error('an answer could not be taken', error);
  return true;
}
