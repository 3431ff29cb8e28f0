import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';

export const GqlConnectionType = {
  LOL_GQL_STATIC_DATA_CONNECTION: 'lol-gql-static-data-connection',
  LOL_GQL_DYNAMIC_DATA_CONNECTION: 'lol-gql-dynamic-data-Connection',
  TFT_GQL_STATIC_DATA_CONNECTION: 'tft-gql-static-data-connection',
  TFT_GQL_DYNAMIC_DATA_CONNECTION: 'tft-gql-dynamic-data-connection',
  ACCOUNT_GQL_CONNECTION: 'account-gql-connection',
  NOTIFICATION_GQL_CONNECTION: 'notification-gql-connection',
} as const;

export type GqlConnectionType = (typeof GqlConnectionType)[keyof typeof GqlConnectionType];

export const GQL_REQUEST_LIMIT_MS = 60_000;

export interface GqlRequestOptions<Data, Variables> {
  query: GqlDocument<Data, Variables>;
  variables?: NoInfer<Variables>;
  headers?: Record<string, string>;
  /** An answer with GraphQL errors yields null instead of its partial data. */
  takeIntoAccountGqlSchemaErrors?: boolean;
  /** When the request is given up for good; `GQL_REQUEST_LIMIT_MS` unless given. */
  limitMs?: number;
}

/** The first usable answer serves all its tries, and the calls that repeat it. */
export interface GqlCall {
  usable: PromiseWithResolvers<unknown>;
  isAnswered: boolean;
}

/** Both operations refuse an unnamed operation; every other failure is logged and yields null. */
export interface GraphqlRequestConnector {
  /** Aborted with the connection's owner, which ends whatever is to be tried again over it. */
  readonly signal: AbortSignal;
  /** By question, those that have failed and not been repeated with success. */
  readonly openCalls?: Map<string, GqlCall>;
  request<Data, Variables>(options: GqlRequestOptions<Data, Variables>): Promise<Data | null>;
  /** Logs every outcome with its request id, and a short answer whole: not for answers that hold credentials. */
  rawRequest<Data, Variables>(options: GqlRequestOptions<Data, Variables>): Promise<Data | null>;
  /**
   * Waits while an overloaded server wants to be spared the operation, as requests do within their `limitMs`.
   * Rejects once the signal is aborted, the connection's own unless given.
   */
  outwaitPause(query: string, signal?: AbortSignal): Promise<void>;
  setAuthToken(token: string | null): void;
}

/** One connection per backend, each carrying the current access token. */
export interface GqlApiService {
  getConnection(type: GqlConnectionType): Promise<GraphqlRequestConnector>;
}
