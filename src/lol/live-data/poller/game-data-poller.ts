/*
 * Asks the running game for its whole record again and again, and sends each usable one over the
 * bus. The scheduler calls #poll, which goes through fetchAllDataWithRetry to #fetchAllData; that
 * returns null for whatever is of no use, and null is what makes the retry go on. An answer is
 * checked against the schema, normalised and then settled by the cast, which carries knowledge
 * from one record to the next within a match. start and stop empty the cast, while disposal also
 * aborts the signal that requests and retries share.
 */
import type { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import { FetchMethod, requestLocalApi } from '@corvantile/common/core/local-api/request-local-api';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { promiseWithRetry } from '@corvantile/corv-shared/common/utils/promise-with-retry';
import { Scheduler } from '@corvantile/corv-shared/common/utils/scheduler';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Timers } from '@corvantile/framework/time/waits';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import {
  type LolLiveData,
  RiotLcuGameInternalApiEndPoint,
} from '@corvantile/game-lol/live-data/live-client-data';
import { checkPayload } from '../../client/payloads/check-payload';
import { getLogger, LolLoggingCategory } from '../../logging';
import { Cast } from './cast';
import {
  gameResponseSchema,
  isOfLoadingGame,
  isSpectatorsRecord,
  type LolGameInternalApiResponse,
  normalizeLolLiveData,
} from './game-response';

const logger = getLogger(LolLoggingCategory.RiotLcuGameDataService);

const POLL_PAUSE_MS = 1000;
const REQUEST_LIMIT_MS = 5000;
const RETRY_PAUSE_MS = 500;
/**
 * These come on top of the first request. If each request used up its limit, a poll would last 6 ×
 * 5 s + 5 × 0.5 s = 32.5 s.
 */
const RETRIES = 5;

/** A record that is refused comes twice a second, so the line gives only the reasons. */
const refusals = {
  error: (message: unknown, _record: unknown, reasons: unknown) => logger.error(message, reasons),
};

/** The only reader of the running game's own API. Sends `LOL_LIVE_DATA` about once a second; only `stop` ends that. */
export class GameDataPoller implements Disposable {
  readonly #bus: BaseEventBus;
  readonly #agent: LocalApiAgent;
  readonly #clock: Timers;
  readonly #port: number;
  readonly #scheduler: Scheduler;
  readonly #cast = new Cast();
  /**
   * A stop leaves this alone, so the poller can be started again. After disposal the signal stays
   * aborted for good.
   */
  readonly #life = new AbortController();

  constructor(bus: BaseEventBus, agent: LocalApiAgent, clock: Timers, port: number) {
    this.#bus = bus;
    this.#agent = agent;
    this.#clock = clock;
    this.#port = port;
    // next is called only when the poll is over, so polls do not overlap and a slow one delays the
    // following one. #poll catches its own errors, as a rejection would skip next.
    this.#scheduler = new Scheduler(clock, POLL_PAUSE_MS, (next) => this.#poll().then(() => next()), logger);
  }

  start(): void {
    if (this.#scheduler.isStarted()) return;
    // Only a real start gets here. Clearing on a repeated one would forget in mid-game who plays
    // whom.
    this.#cast.clear();
    this.#scheduler.start();
  }

  /** A record that is on its way is still sent. */
  stop(): void {
    if (this.#scheduler.isStarted()) this.#scheduler.stop();
    // Outside the condition, because a fetch can fill the cast without a start.
    this.#cast.clear();
  }

  /** Never rejects. Tries again only while the poller runs, unless forced. */
  fetchAllDataWithRetry(forceRetry = false): Promise<LolLiveData | null> {
    // Boolean is the test of success, so a null asks for another try.
    return promiseWithRetry(this.#clock, () => this.#fetchAllData(), RETRY_PAUSE_MS, Boolean, {
      retryCount: RETRIES,
      signal: this.#life.signal,
      isNextRetryAllowed: (retriesLeft, pause) => {
        // Asked anew after each failure, which is how a stop takes effect between retries.
        const isAllowed = forceRetry || this.#scheduler.isStarted();
        logger.warn(`Will retry get lol game data in ${pause}ms, retryCountLeft: ${retriesLeft}`, {
          forceRetry,
          isAllowed,
        });
        return isAllowed;
      },
    });
  }

  [Symbol.dispose](): void {
    dispose(this.#scheduler);
    this.#life.abort();
  }

  async #poll(): Promise<void> {
    try {
      const data = await this.fetchAllDataWithRetry();
      if (data) this.#bus.dispatchEvent(LolEventBusKeys.LOL_LIVE_DATA, data);
      else logger.warn('empty data');
    } catch (error) {
      logger.error("couldn't fetch data, error occurred", getErrorMessage(error));
    }
  }

  async #fetchAllData(): Promise<LolLiveData | null> {
    const answer = await requestLocalApi(this.#agent, this.#clock, {
      host: '127.0.0.1',
      port: this.#port,
      path: RiotLcuGameInternalApiEndPoint.ALL_GAME_DATA,
      method: FetchMethod.GET,
      timeout: REQUEST_LIMIT_MS,
      signal: this.#life.signal,
    }).catch((error: unknown) => logger.warn("Couldn't fetch live game data", getErrorMessage(error)));
    // This has to come before the spectator check, since on the loading screen the game calls its
    // own players spectators.
    if (!answer || isOfLoadingGame(answer)) {
      logger.warn('game data is empty');
      return null;
    }
    // Sent before the schema refuses the record. As the refusal leads to a retry, a running poller
    // can send this several times in a poll.
    if (isSpectatorsRecord(answer)) this.#bus.dispatchEvent(LolEventBusKeys.LOL_SPECTATED_GAME);
    const response = await checkPayload<LolGameInternalApiResponse>(answer, gameResponseSchema, refusals);
    return response && this.#cast.settle(normalizeLolLiveData(response));
  }
}
