import type { GqlApiService, GqlConnectionType, GraphqlRequestConnector } from './gql-api-service.types';

/** The connections for calls that belong to a match. None of them is sent, or repeated, once the match has ended. */
export class MatchConnections implements GqlApiService {
  readonly #gql: GqlApiService;
  #match = new AbortController();

  constructor(gql: GqlApiService) {
    this.#gql = gql;
  }

  async getConnection(type: GqlConnectionType): Promise<GraphqlRequestConnector> {
    const match = this.#match.signal;
    const connection = await this.#gql.getConnection(type);
    const signal = AbortSignal.any([match, connection.signal]);
    return {
      signal,
      request: (options) => connection.request(options),
      rawRequest: (options) => connection.rawRequest(options),
      outwaitPause: (query) => connection.outwaitPause(query, signal),
      setAuthToken: (token) => connection.setAuthToken(token),
    };
  }

  endMatch(): void {
    this.#match.abort();
    this.#match = new AbortController();
  }
}
