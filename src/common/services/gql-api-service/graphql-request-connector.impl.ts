/*
 * Posts GraphQL operations to one endpoint and reduces whatever comes back to data or null, with a
 * log entry about how it went. Both request methods go through #send, which waits out a pause,
 * posts, and posts a second time if the token was refused and has been replaced since. The pauses
 * and the token renewals outlast a single call, so what one answer brought also holds back later
 * calls on the same connector. The token may change at any time, even while a request is under
 * way.
 */
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { Clock } from '@corvantile/framework/time/clock';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { fetchText } from '../../utils/http';
import type { AuthService } from '../auth-service/auth-service.types';
import { AskedPauses } from './asked-pauses';
import {
  GQL_REQUEST_LIMIT_MS,
  type GqlRequestOptions,
  type GraphqlRequestConnector,
} from './gql-api-service.types';
import {
  type GqlOutcome,
  loggableVariables,
  LONGEST_LOGGED_TEXT,
  operationNameOf,
  readOutcome,
} from './gql-messages';
import { noteGaps } from './partial-answers';
import { TokenRenewals } from './token-renewals';

const logger = getLogger(LoggingCategory.GraphqlRequestConnector);

type RequestClock = Pick<Clock, 'after' | 'monotonic'>;

export class GraphqlRequestConnectorImpl implements GraphqlRequestConnector {
  readonly signal: AbortSignal;
  readonly #endpoint: string;
  readonly #language: string;
  readonly #clock: RequestClock;
  readonly #pauses: AskedPauses;
  readonly #renewToken: AuthService['renewRefusedToken'];
  readonly #renewals: TokenRenewals;
  /**
   * Null sends no Authorization header, and a refusal then starts no renewal.
   */
  #token: string | null;

  /**
   * With the default renewToken the token stays as it is, so a refused request is posted once and
   * its outcome returned. The default signal never aborts.
   */
  constructor(
    endpoint: string,
    token: string | null,
    language: string,
    clock: RequestClock,
    renewToken: AuthService['renewRefusedToken'] = async () => {},
    signal: AbortSignal = new AbortController().signal,
  ) {
    this.signal = signal;
    this.#endpoint = endpoint;
    this.#token = token;
    this.#language = language;
    this.#clock = clock;
    this.#pauses = new AskedPauses(clock);
    this.#renewToken = renewToken;
    this.#renewals = new TokenRenewals(clock);
  }

  setAuthToken(token: string | null): void {
    this.#token = token;
  }

  /**
   * A failed request resolves instead of rejecting, and an outcome of kind 'errors' may still
   * bring data. Only an unnamed query throws here, before anything is sent.
   */
  async request<Data, Variables>(options: GqlRequestOptions<Data, Variables>): Promise<Data | null> {
    const operationName = operationNameOf(options.query);
    if (!operationName) throw new Error('Unnamed queries are not allowed');

    const { kind, data, report } = await this.#send(operationName, options);
    const failure = { operationName, endpoint: this.#endpoint, ...report };
    if (kind === 'errors') logger.warn('Request completed with error', failure);
    else if (kind !== 'data') logger.warn('Request failed', failure);
    return data;
  }

  async rawRequest<Data, Variables>(options: GqlRequestOptions<Data, Variables>): Promise<Data | null> {
    const operationName = operationNameOf(options.query);
    if (!operationName) throw new Error('Raw request | Unnamed queries are not allowed');

    const query = options.query.replaceAll('\n', '');
    const {
      kind,
      data,
      report,
      requestId,
      length = 0,
    } = await this.#send<Data, Variables>(operationName, {
      ...options,
      query,
    });
    const name = { 'x-request-id': requestId, operationName };
    const sent = { ...name, query, variables: loggableVariables(options.variables) };
    if (kind === 'data') {
      logger.info('Raw request | Request completed successfully', name);
      // An outcome without a length counts as 0 and is logged with its data; a long one leaves
      // just its size in the log.
      logger.debug('Raw request | Response', {
        ...sent,
        response: length > LONGEST_LOGGED_TEXT ? { length } : { data },
      });
    } else {
      logger.warn(`Raw request | ${RAW_FAILURES[kind]}`, {
        ...sent,
        endpoint: this.#endpoint,
        reason: report,
      });
    }
    return data;
  }

  /**
   * Lets a caller wait before the time limit of a request starts to run. #send waits for the same
   * pauses, but there the wait uses up the limit.
   */
  outwaitPause(query: string, signal = this.signal): Promise<void> {
    return this.#pauses.outwait(operationNameOf(query) ?? '', signal);
  }

  /**
   * Whatever throws in here, be it the wait, the post or the renewal, becomes the outcome
   * 'no-answer' with null.
   */
  async #send<Data, Variables>(
    operationName: string,
    options: GqlRequestOptions<Data, Variables>,
  ): Promise<GqlOutcome<Data>> {
    const { query, variables, limitMs = GQL_REQUEST_LIMIT_MS } = options;
    // One deadline for all steps. With a limit of 30 s, a pause of 10 s and a first post of 5 s
    // leave the second post 15 s, less what the renewal took.
    const end = this.#clock.monotonic() + limitMs;
    const post = async () => {
      const answer = await fetchText(this.#clock, end - this.#clock.monotonic(), this.#endpoint, {
        method: 'POST',
        headers: { ...this.#headers(operationName), ...options.headers },
        body: JSON.stringify({ query, variables, operationName }),
      });
      // Comes before the reading, so that a pause the server asks for is noted whatever becomes of
      // the body.
      this.#pauses.heed(operationName, answer);
      return readOutcome<Data>(answer);
    };
    try {
      await withTimeLimit(this.#clock, limitMs, (limit) => this.#pauses.outwait(operationName, limit));
      const outcome = await this.#withGoodToken(operationName, post);
      // Drops only the data: kind and report stay, so the log still tells of the errors while the
      // caller sees null.
      const isVoid = outcome.kind === 'errors' && options.takeIntoAccountGqlSchemaErrors;
      return isVoid ? { ...outcome, data: null } : outcome;
    } catch (error) {
      return { kind: 'no-answer', data: null, report: { error: getErrorMessage(error) } };
    }
  }

  async #withGoodToken<Data>(
    operationName: string,
    post: () => Promise<GqlOutcome<Data>>,
  ): Promise<GqlOutcome<Data>> {
    // Remembered before the post, since setAuthToken may replace the field while the answer is on
    // its way.
    const token = this.#token;
    let outcome = await post();
    if (outcome.isTokenRefused && token && !this.#renewals.isTooSoon(operationName)) {
      await this.#renewToken(token);
      // With the same token a second post would be refused again. The error noted here has neither
      // code nor path, so it counts as a gap anywhere that may still be filled, and isWhole tells
      // the caller to ask again.
      if (this.#token === token) {
        // Not a refusal yet: a later request may have a new token.
        noteGaps(outcome.data, [{}]);
        return outcome;
      }
      outcome = await post();
      // Only the refusal of a replaced token counts as a failure; the first one may just mean that
      // the old token had run out.
      if (outcome.isTokenRefused) this.#renewals.failed(operationName);
    }
    // An outcome with other errors counts as success too, because the server accepted the token.
    if (!outcome.isTokenRefused) this.#renewals.succeeded(operationName);
    return outcome;
  }

  /**
   * Built anew for each post, which is how the second one gets the renewed token.
   */
  #headers(operationName: string): Record<string, string> {
    return {
      'Accept-Language': this.#language,
      'Content-Type': 'application/json',
      'x-corv-proxy-gql-ops-name': operationName,
      'x-corv-user-agent': 'ow-corvantile-desktop',
      ...(this.#token ? { Authorization: this.#token } : {}),
    };
  }
}

/**
 * 'data' has no entry, as rawRequest deals with it before it looks here.
 */
const RAW_FAILURES = {
  errors: 'Request completed with error',
  refused: 'Request failed',
  'no-answer': 'Request completed with unknown reason',
};
