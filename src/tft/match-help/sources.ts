/*
 * Defines the narrow set of services that the match help works with, and the one path by which its
 * requests reach the backend. The connection comes from the gql of the given sources, so a service
 * can substitute its own there.
 */
import {
  type GqlApiService,
  GqlConnectionType,
  type GraphqlRequestConnector,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import type { TftDataService } from '../set-data/data-service.types';
import type { TftStaticDataService } from '../set-data/static-data-service.types';

/** What every service of this folder works with. */
export interface MatchHelpSources {
  bus: BaseEventBus;
  clock: Clock;
  gql: GqlApiService;
  data: Pick<TftDataService, 'getGameSet' | 'getGameVersion' | 'loaded' | 'isActive'>;
  staticData: Pick<TftStaticDataService, 'getStaticData' | 'currentGamePatches'>;
}

/** Runs a request function against the dynamic backend. */
export async function askBackend<Variables, Data>(
  { clock, gql }: MatchHelpSources,
  request: (clock: Clock, connection: GraphqlRequestConnector, variables: Variables) => Promise<Data>,
  variables: NoInfer<Variables>,
): Promise<Data> {
  // The connection is awaited before the request function is called, so a failure to connect
  // rejects like a failed request.
  return request(
    clock,
    await gql.getConnection(GqlConnectionType.TFT_GQL_DYNAMIC_DATA_CONNECTION),
    variables,
  );
}
