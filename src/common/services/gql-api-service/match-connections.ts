import type { GqlApiService, GqlConnectionType, GraphqlRequestConnector } from './gql-api-service.types';
import { operationNameOf } from './gql-messages';
import { PartialAnswers } from './partial-answers';

/**
 * The connections for calls that belong to a match. None of them is sent, or repeated, once the match has ended. What
 * an answer lacks, an earlier one to the same question may have; `isWhole` tells whether to ask again for the rest.
 */
export class MatchConnections implements GqlApiService {
  readonly #gql: GqlApiService;
  #match = new AbortController();
  #answers = new PartialAnswers();

  constructor(gql: GqlApiService) {
    this.#gql = gql;
  }

  async getConnection(type: GqlConnectionType): Promise<GraphqlRequestConnector> {
    const match = this.#match.signal;
    const answers = this.#answers;
    const connection = await this.#gql.getConnection(type);
    const signal = AbortSignal.any([match, connection.signal]);
    return {
      signal,
      request: (options) => connection.request(options),
      async rawRequest(options) {
        const question = `${operationNameOf(options.query)} ${JSON.stringify(options.variables)}`;
        return answers.complete(question, await connection.rawRequest(options));
      },
      outwaitPause: (query) => connection.outwaitPause(query, signal),
      setAuthToken: (token) => connection.setAuthToken(token),
    };
  }

  endMatch(): void {
    this.#match.abort();
    this.#match = new AbortController();
    this.#answers = new PartialAnswers();
  }
}
