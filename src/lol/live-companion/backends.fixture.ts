import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { GraphqlRequestConnectorImpl } from '@corvantile/common/services/gql-api-service/graphql-request-connector.impl';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import type { LcPlayer } from '@corvantile/game-lol/live-companion/lc-player';
import { INITIAL_LC_STATE } from '@corvantile/game-lol/live-companion/lc-state';
import { jsonBody } from '@corvantile/stand-ins/kit/site';
import { onlineBed } from '@corvantile/testing/online-bed';
import { expect } from 'vitest';
import { eventually } from '../client/client-link.fixture';

/** The real connectors, signed in to the stand-in backends. */
export async function backendsBed() {
  const bed = await onlineBed();
  const { standIns, clock } = bed;
  const { backends, env } = standIns;
  const token = standIns.signIn.tokens.issue('access');
  const gql: GqlApiService = {
    async getConnection(type) {
      const isStatic = type === GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION;
      const url = isStatic ? env.LOL_GQL_STATIC_HTTP_URL : env.LOL_GQL_DYNAMIC_HTTP_URL;
      return new GraphqlRequestConnectorImpl(url!, token, 'en_us', clock);
    },
  };
  return {
    ...bed,
    backends,
    gql,

    /** The variables of each request for the operation. */
    asked: (operation: string) =>
      backends.requests(operation).map((request) => jsonBody<{ variables: object }>(request).variables),

    answerWith: (operation: string, data: object) =>
      backends.misbehave(operation, { instead: () => Response.json({ data }) }),

    /** The call's result while the backend refuses the operation, without the pauses between the tries. */
    async whileRefused<T>(operation: string, call: () => Promise<T>): Promise<T> {
      backends.misbehave(operation, 'refuse');
      let isDone = false;
      const result = call().finally(() => (isDone = true));
      await eventually(async () => {
        await clock.advance(100);
        expect(isDone).toBe(true);
      });
      backends.behave(operation);
      return result;
    },
  };
}

/** A live companion whose state knows only this of the player. */
export function companionOf(player: Partial<LcPlayer>) {
  const state = deepCopy(INITIAL_LC_STATE);
  Object.assign(state.player, player);
  return { viewState: () => state };
}
