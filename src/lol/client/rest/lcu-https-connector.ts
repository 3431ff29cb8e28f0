/*
 * Sends single requests to the client's local API and repeats those that fail. Each public method
 * hands its verb, path and body to #call, which runs #attempt until it gives something other than
 * null or the tries are used up. #attempt turns a thrown error into a log entry and null, so null
 * is the one sign of failure between the two. The credentials are fixed at construction, so new
 * ones need a new connector.
 */
import type { LocalApiAgent } from '@corvantile/common/core/local-api/local-api-agent';
import {
  basicAuthorization,
  type LocalApiCredentials,
} from '@corvantile/common/core/local-api/local-api-credentials';
import { FetchMethod, requestLocalApi } from '@corvantile/common/core/local-api/request-local-api';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { promiseWithRetry } from '@corvantile/corv-shared/common/utils/promise-with-retry';
import type { Timers } from '@corvantile/framework/time/waits';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LcuHttpsConnector);

const REQUEST_TIMEOUT_MS = 15_000;
const RETRY_PAUSE_MS = 1000;

/**
 * Requests to one run of the client. A client that is starting refuses for a while, so each is tried six times.
 * None fails: it gives what `requestLocalApi` gave, or null.
 */
export class LcuHttpsConnector {
  readonly #credentials: LocalApiCredentials;
  readonly #agent: LocalApiAgent;
  readonly #clock: Timers;
  readonly #signal: AbortSignal;

  /** The signal ends every call that is under way. */
  constructor(credentials: LocalApiCredentials, agent: LocalApiAgent, clock: Timers, signal: AbortSignal) {
    this.#credentials = credentials;
    this.#agent = agent;
    this.#clock = clock;
    this.#signal = signal;
  }

  fetch(path: string, timeout?: number): Promise<unknown> {
    return this.#call(FetchMethod.GET, path, undefined, timeout);
  }

  post(path: string, body?: unknown): Promise<unknown> {
    return this.#call(FetchMethod.POST, path, body);
  }

  put(path: string, body: unknown): Promise<unknown> {
    return this.#call(FetchMethod.PUT, path, body);
  }

  patch(path: string, body: unknown): Promise<unknown> {
    return this.#call(FetchMethod.PATCH, path, body);
  }

  delete(path: string): Promise<unknown> {
    return this.#call(FetchMethod.DELETE, path);
  }

  /**
   * An undefined timeout, as from a fetch without one, becomes 15 s. The limit is for one try: six
   * tries and five pauses take at most 6 × 15 + 5 = 95 s, or 725 s with a limit of 120 s.
   */
  #call(method: FetchMethod, uri: string, data?: unknown, timeout = REQUEST_TIMEOUT_MS): Promise<unknown> {
    const attempt = () => this.#attempt(method, uri, data, timeout);
    // Only null is tried again. The undefined of a 404 is a final answer, so a mere test for truth
    // here would ask six times for what does not exist.
    return promiseWithRetry(this.#clock, attempt, RETRY_PAUSE_MS, (result) => result !== null, {
      signal: this.#signal,
      // Used only for logging; it is called before each retry, with 4 down to 0 left.
      isNextRetryAllowed: (left, pause) =>
        logger.debug(`LCU api transport | Will retry in ${pause}ms, retryCountLeft: ${left}`, {
          uri,
          method,
        }),
    });
  }

  async #attempt(method: FetchMethod, uri: string, data: unknown, timeout: number): Promise<unknown> {
    try {
      // The await is needed: without it a rejection would pass by the catch and reach the caller.
      return await requestLocalApi(this.#agent, this.#clock, {
        host: this.#credentials.address,
        port: this.#credentials.port,
        path: uri,
        method,
        headers: { Authorization: basicAuthorization(this.#credentials) },
        body: isDef(data) ? JSON.stringify(data) : undefined,
        timeout,
        signal: this.#signal,
      });
    } catch (error) {
      logger.error('Error occurred while lol api request', { uri, method, data, error: String(error) });
      return null;
    }
  }
}
