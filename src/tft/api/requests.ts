/*
 * Fetches the TFT overlay's data over GraphQL. One generic builder turns a description, made of a
 * query, its retry settings and two log texts, into an async function, and the constants below it
 * are such functions. The caller hands in clock, connection and variables on each call, so nothing
 * is remembered between calls. A call logs its start, runs the query through the shared retry
 * wrapper, and then resolves with the data or throws. Nothing here checks that the connection
 * suits the query, so the caller must pass the one named above each group.
 */
import type { GraphqlRequestConnector } from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { gqlRequestWithRetryWrapper } from '@corvantile/common/services/gql-api-service/gql-request';
import type { RetryConfig } from '@corvantile/common/utils/request';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';
import type { Clock } from '@corvantile/framework/time/clock';
import * as dynamic from '@corvantile/game-tft/api/dynamic/operations.generated';
import * as content from '@corvantile/game-tft/api/static/operations.generated';
import { getLogger, TftLoggingCategory } from '../logging';
import * as config from './request-config';

const logger = getLogger(TftLoggingCategory.TftApi);

/**
 * Narrowed to two members, so a caller can pass any object that has just these.
 */
export type RequestClock = Pick<Clock, 'after' | 'monotonic'>;

/**
 * The query carries both type parameters, so the builder infers them from it and the definitions
 * below need not name them.
 */
interface Request<Data, Variables> {
  query: GqlDocument<Data, Variables>;
  retries: RetryConfig;
  /** Logged at the start. */
  start: string;
  /** Logged when the retries are used up. */
  failure: string;
  /** An answer with GraphQL errors is a failed try, whatever data it holds. */
  takeIntoAccountGqlSchemaErrors?: boolean;
}

/** The function resolves with the answer's data. Any failure is "Invalid data", and only the log has its cause. */
function requestFunction<Data, Variables extends object>(request: Request<Data, Variables>) {
  const { query, retries, start, failure, takeIntoAccountGqlSchemaErrors } = request;
  return async (
    clock: RequestClock,
    connection: GraphqlRequestConnector,
    variables: Variables,
  ): Promise<Data> => {
    // An empty variables object is left out of the log entry. Otherwise the logger gets a shallow
    // copy, not the caller's own object.
    if (Object.keys(variables).length > 0) logger.debug(start, { ...variables });
    else logger.debug(start);
    // The arguments go by position. The timeout is the same for all these requests, while the
    // retry settings come from the description.
    const data = await gqlRequestWithRetryWrapper(
      clock,
      connection,
      query,
      variables,
      retries,
      config.TftOverlayDataTimeout,
      takeIntoAccountGqlSchemaErrors,
    ).catch((error: unknown) => {
      // The variables are logged beside the error's text, because the error thrown further down
      // carries neither.
      logger.error(failure, { msg: getErrorMessage(error), ...variables });
      // Turns the rejection into a value, so that the check below is the one place that throws.
      return null;
    });
    // Only null is refused; an empty object or list would go to the caller as data. Should the
    // wrapper itself resolve with null, this throws too, but without an error entry in the log.
    if (data === null) throw new Error('Invalid data');
    return data;
  };
}

// The content store, over `TFT_GQL_STATIC_DATA_CONNECTION`.

export const fetchTftOverlayStaticData = requestFunction({
  query: content.TftOverlayCommonDataQueryGql,
  retries: config.TftOverlayStaticDataRetryConfig,
  start: 'static - tft overlay static data',
  failure: 'unable fetch tft overlay static data',
});

/**
 * Kept private because it still asks for variables; the function below supplies them.
 */
const fetchGameSetMapping = requestFunction({
  query: content.TftOverlayGameSetMappingQueryGql,
  retries: config.TftOverlayGameSetDataRetryConfig,
  start: 'static - tft overlay game set data',
  failure: 'unable fetch tft overlay ame set data',
});

/**
 * Passes an empty object as variables, so callers need two arguments and the start text is logged
 * alone.
 */
export function fetchTftOverlayGameSetData(clock: RequestClock, connection: GraphqlRequestConnector) {
  return fetchGameSetMapping(clock, connection, {});
}

// The dynamic data, over `TFT_GQL_DYNAMIC_DATA_CONNECTION`.

export const fetchTftOverlayDynamicData = requestFunction({
  query: dynamic.TftOverlayDynamicDataQueryGql,
  retries: config.TftOverlayDynamicDataRetryConfig,
  start: 'tft overlay dynamic data',
  failure: 'unable fetch tft overlay dynamic data',
});

/**
 * Has retry settings of its own, as have its neighbours, so changing them here leaves the other
 * queries as they are.
 */
export const fetchTftOverlayCommunityCompositionsData = requestFunction({
  query: dynamic.TftOverlayCommunityCompositionsQueryGql,
  retries: config.TftOverlayCommunityCompositionsRetryConfig,
  start: 'tft overlay community data',
  failure: 'unable fetch tft overlay community compositions',
});

export const fetchTftOverlayMyCompositionsData = requestFunction({
  query: dynamic.TftOverlayMyCompositionsQueryGql,
  retries: config.TftOverlayMyCompositionsRetryConfig,
  start: 'tft overlay my compositions data',
  failure: 'unable fetch tft overlay my compositions',
});

export const fetchTftOverlayPreGameData = requestFunction({
  query: dynamic.TftOverlayPregameDataQueryGql,
  retries: config.TftOverlayPreGameDataRetryConfig,
  start: 'tft overlay pre game data',
  failure: 'unable fetch tft overlay pre game data',
});

export const fetchTftOverlayMatchHistoryData = requestFunction({
  query: dynamic.TftOverlayMatchHistoryQueryGql,
  retries: config.TftOverlayMatchHistoryRetryConfig,
  start: 'tft overlay match history data',
  failure: 'unable fetch tft overlay match history data',
});

/**
 * The one request that sets the flag: an answer with both data and GraphQL errors is not accepted
 * but counts as a failed try under its retry settings.
 */
export const fetchTftOverlayRecommendedCompositions = requestFunction({
  query: dynamic.TftOverlayRecommendedCompositionsQueryGql,
  retries: config.TftOverlayRecommendedCompositionsRetryConfig,
  start: 'tft overlay recommended compositions',
  failure: 'unable fetch tft overlay recommended compositions',
  takeIntoAccountGqlSchemaErrors: true,
});

/**
 * Leaves the flag undefined like the other requests without it, so the wrapper decides what
 * GraphQL errors beside data mean.
 */
export const fetchTftOverlayCurrentSummonerSpecificData = requestFunction({
  query: dynamic.TftOverlayCurrentSummonerSpecificDataQueryGql,
  retries: config.TftOverlayCurrentSummonerSpecificDataRetryConfig,
  start: 'tft overlay current summoner specific data',
  failure: 'unable fetch tft overlay current summoner specific data',
});
