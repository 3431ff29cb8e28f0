import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { GraphqlRequestConnectorImpl } from '@corvantile/common/services/gql-api-service/graphql-request-connector.impl';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { jsonBody } from '@corvantile/stand-ins/kit/site';
import { expect, vi } from 'vitest';
import { onlineBed } from './online-bed';

const URL_KEYS: Partial<Record<GqlConnectionType, string>> = {
  [GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION]: 'LOL_GQL_STATIC_HTTP_URL',
  [GqlConnectionType.LOL_GQL_DYNAMIC_DATA_CONNECTION]: 'LOL_GQL_DYNAMIC_HTTP_URL',
  [GqlConnectionType.TFT_GQL_STATIC_DATA_CONNECTION]: 'TFT_GQL_STATIC_HTTP_URL',
  [GqlConnectionType.TFT_GQL_DYNAMIC_DATA_CONNECTION]: 'TFT_GQL_DYNAMIC_HTTP_URL',
};

/** The real connectors, signed in to the games' stand-in backends. */
export async function backendsBed() {
  const bed = await onlineBed();
  const { standIns, clock, bus } = bed;
  const { backends, env } = standIns;
  let token: string | null = standIns.signIn.tokens.issue('access');
  const gql: GqlApiService = {
    async getConnection(type) {
      // The token is handed over as it is now. A connector made before signOut keeps the old one,
      // so ask for a new connection after a change.
      return new GraphqlRequestConnectorImpl(env[URL_KEYS[type]!]!, token, 'en_us', clock);
    },
  };
  return {
    ...bed,
    backends,
    gql,

    signIn(): void {
      // The token changes before the event goes out, so a listener that asks for a connection at
      // once gets the new one.
      token = standIns.signIn.tokens.issue('access');
      bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, { accessToken: token });
    },

    signOut(): void {
      token = null;
      bus.dispatchEvent(CommonEventBusKeys.SIGN_OUT);
    },

    /** The variables of each request for the operation. */
    asked: (operation: string) =>
      backends.requests(operation).map((request) => jsonBody<{ variables: object }>(request).variables),

    answerWith: (operation: string, data: object) =>
      backends.misbehave(operation, { instead: () => Response.json({ data }) }),

    /** The call's result while the backend refuses the operation, without the pauses between the tries. */
    async whileRefused<T>(operation: string, call: () => Promise<T>): Promise<T> {
      backends.misbehave(operation, 'refuse');
      let isDone = false;
      // The flag is set on success and failure alike, and a rejection still reaches the caller
      // through result.
      const result = call().finally(() => (isDone = true));
      await vi.waitFor(
        async () => {
          // Each try moves the bed's clock on by 100 ms, so ten tries pass a pause of one second
          // in little real time.
          await clock.advance(100);
          expect(isDone).toBe(true);
        },
        { timeout: 20_000, interval: 5 },
      );
      backends.behave(operation);
      return result;
    },
  };
}
