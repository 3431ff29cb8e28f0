import type { Clock } from '@corvantile/framework/time/clock';
import type {
  GqlApiService,
  GqlCall,
  GqlConnectionType,
  GraphqlRequestConnector,
} from './gql-api-service.types';
import { questionOf } from './gql-messages';
import { PartialAnswers } from './partial-answers';

/**
 * The connections for calls that belong to a match. None of them is sent, or repeated, once the match has ended. What
 * an answer lacks, an earlier one to the same question may have; `isWhole` tells whether to ask again for the rest.
 */
export class MatchConnections implements GqlApiService {
  readonly #gql: GqlApiService;
  #match = new AbortController();
  readonly #clock: Pick<Clock, 'monotonic'>;
  #answers: PartialAnswers;
  #openCalls = new Map<string, GqlCall>();

  constructor(gql: GqlApiService, clock: Pick<Clock, 'monotonic'>) {
    this.#gql = gql;
    this.#clock = clock;
    this.#answers = new PartialAnswers(clock);
  }

  async getConnection(type: GqlConnectionType): Promise<GraphqlRequestConnector> {
    const match = this.#match.signal;
    const answers = this.#answers;
    const openCalls = this.#openCalls;
    const connection = await this.#gql.getConnection(type);
    const signal = AbortSignal.any([match, connection.signal]);
    return {
      signal,
      openCalls,
      request: (options) => connection.request(options),
      async rawRequest(options) {
        const question = questionOf(options.query, options.variables);
        return answers.complete(question, await connection.rawRequest(options));
      },
      outwaitPause: (query) => connection.outwaitPause(query, signal),
      setAuthToken: (token) => connection.setAuthToken(token),
    };
  }

  /** For whoever asks again because something has changed: what is still to come was asked before that. */
  forgetLateAnswers(): void {
    this.#openCalls = new Map();
  }

  endMatch(): void {
    this.#match.abort();
    this.#match = new AbortController();
    this.#answers = new PartialAnswers(this.#clock);
    this.forgetLateAnswers();
  }
}
