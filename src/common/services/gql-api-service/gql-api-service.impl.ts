/*
 * Hands out one GraphQL connection per backend and keeps the access token of all of them current.
 * A connection is made when its type is first asked for, stored at once, and handed over when the
 * credentials lookup is through. Token events from the bus go to all connections made so far, and
 * a generation counter keeps an older lookup from overwriting a newer token.
 */
import { DEFAULT_LANGUAGE } from '@corvantile/corv-shared/common/i18n/languages';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { Generation } from '@corvantile/framework/async/generation';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { AuthService } from '../auth-service/auth-service.types';
import type { EnvConfig } from '../env-service/env-config';
import type { EnvService } from '../env-service/env-service.types';
import { type GqlApiService, GqlConnectionType, type GraphqlRequestConnector } from './gql-api-service.types';
import { GraphqlRequestConnectorImpl } from './graphql-request-connector.impl';

const logger = getLogger(LoggingCategory.GqlApiService);

/**
 * `satisfies` demands an entry for each connection type, and only names that `EnvConfig` has.
 */
const ENDPOINTS = {
  [GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION]: 'lolGqlStaticHttpUrl',
  [GqlConnectionType.LOL_GQL_DYNAMIC_DATA_CONNECTION]: 'lolGqlDynamicHttpUrl',
  [GqlConnectionType.TFT_GQL_STATIC_DATA_CONNECTION]: 'tftGqlStaticHttpUrl',
  [GqlConnectionType.TFT_GQL_DYNAMIC_DATA_CONNECTION]: 'tftGqlDynamicHttpUrl',
  [GqlConnectionType.ACCOUNT_GQL_CONNECTION]: 'accountGqlHttpUrl',
  [GqlConnectionType.NOTIFICATION_GQL_CONNECTION]: 'notificationGqlHttpUrl',
} as const satisfies Record<GqlConnectionType, keyof EnvConfig>;

type Credentials = Pick<AuthService, 'getCurrentAuthCredentials' | 'renewRefusedToken'>;

interface Entry {
  connection: GraphqlRequestConnector;
  /**
   * Shared by all callers of the type, so one that arrives during the lookup waits for it too.
   */
  hasToken: Promise<void>;
}

export class GqlApiServiceImpl implements GqlApiService, Disposable {
  readonly #auth: Credentials;
  readonly #env: EnvService;
  readonly #clock: Clock;
  readonly #entries = new Map<GqlConnectionType, Entry>();
  readonly #tokenChanges = new Generation();
  readonly #owned = new DisposableStack();
  readonly #ending = new AbortController();

  constructor(auth: Credentials, env: EnvService, bus: BaseEventBus, clock: Clock) {
    this.#auth = auth;
    this.#env = env;
    this.#clock = clock;
    const { ON_REFRESH_TOKEN, SIGN_IN, SIGN_OUT } = CommonEventBusKeys;
    this.#owned.use(bus.addEventListener(ON_REFRESH_TOKEN, (token) => this.#onAuthTokenChange(token)));
    this.#owned.use(bus.addEventListener(SIGN_IN, ({ accessToken }) => this.#onAuthTokenChange(accessToken)));
    this.#owned.use(bus.addEventListener(SIGN_OUT, () => this.#onAuthTokenChange('')));
  }

  async getConnection(type: GqlConnectionType): Promise<GraphqlRequestConnector> {
    // Nothing is awaited between this look into the map and the `set` in `#connect`, so
    // simultaneous calls cannot make two connections.
    const { connection, hasToken } = this.#entries.get(type) ?? this.#connect(type);
    await hasToken;
    return connection;
  }

  /**
   * Aborts the signal that the connections share, then takes the listeners off the bus.
   */
  [Symbol.dispose](): void {
    this.#ending.abort();
    this.#owned.dispose();
  }

  #connect(type: GqlConnectionType): Entry {
    const endpoint = this.#env.getConfig()[ENDPOINTS[type]];
    const connection = new GraphqlRequestConnectorImpl(
      endpoint,
      null,
      DEFAULT_LANGUAGE,
      this.#clock,
      this.#auth.renewRefusedToken,
      this.#ending.signal,
    );
    // Taken before the lookup starts. If a sign-out comes while it runs, `isLatest()` turns false
    // and the old token is dropped: the connection, already in the map, has been given the newer
    // one.
    const isLatest = this.#tokenChanges.current();
    const hasToken = this.#auth.getCurrentAuthCredentials().then((token) => {
      if (isLatest()) connection.setAuthToken(token);
    });
    const entry = { connection, hasToken };
    this.#entries.set(type, entry);
    return entry;
  }

  #onAuthTokenChange(token: string): void {
    logger.info('auth token changed');
    this.#tokenChanges.next();
    for (const { connection } of this.#entries.values()) connection.setAuthToken(token);
  }
}
