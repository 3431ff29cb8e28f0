/*
 * Asks for champion and player statistics and reports matches, by three routes. The arena lists,
 * synergies and matchup insights get a single `timedTry`, whose rejection on time-out is turned
 * into null here. Builds, summoner data and the game update go through the helpers that repeat a
 * request, and the members of a team first wait their turn by index. The two small queries at the
 * end hand back what `connection.request` gives.
 */
import { loggableVariables } from '@corvantile/common/services/gql-api-service/gql-messages';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { LOLGameUpdateInputStatus } from '@corvantile/game-lol/api/dynamic/enums.generated';
import * as gql from '@corvantile/game-lol/api/dynamic/operations.generated';
import * as config from './lc-api-requests-config';
import {
  type Connection,
  logger,
  type RequestClock,
  timedTry,
  timedTryWithRetries,
  waitForTurn,
  withRetries,
} from './request-kinds';

// Player data, over `LOL_GQL_DYNAMIC_DATA_CONNECTION`. None of these rejects: a failure gives null.

export function fetchLiveCompanionArenaChampionsList(clock: RequestClock, connection: Connection) {
  // A failed request already comes back as null from `timedTry`, which rejects when the 60 seconds
  // are over. Without the `catch` that time-out would reach the caller as an error.
  return timedTry(clock, connection, {
    query: gql.LolLcArenaChampionsListQueryGql,
    variables: {},
    timeout: config.LcChampionBuildsRequestTimeout,
    late: 'Failed arena champions list loading',
    loaded: ['Arena champions list loaded'],
  }).catch(() => null);
}

export function fetchLiveCompanionArenaSynergiesList(clock: RequestClock, connection: Connection) {
  return timedTry(clock, connection, {
    query: gql.LolLcArenaSynergiesListQueryGql,
    variables: {},
    timeout: config.LcChampionBuildsRequestTimeout,
    late: 'Failed arena synergies list loading',
    loaded: ['Arena synergies list loaded'],
  }).catch(() => null);
}

export function fetchLiveCompanionArenaChampionSynergies(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LcArenaChampionSynergiesVariables,
) {
  // Null can mean a failed request or one that took too long; the caller cannot tell which.
  return timedTry(clock, connection, {
    query: gql.LolLcArenaChampionSynergiesQueryGql,
    variables,
    timeout: config.LcChampionBuildsRequestTimeout,
    late: 'Failed champion synergies loading',
    loaded: ['Champion synergies loaded'],
  }).catch(() => null);
}

export function fetchLiveCompanionMatchupInsights(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LolLcMatchupInsightsVariables,
) {
  return timedTry(clock, connection, {
    query: gql.LolLcMatchupInsightsQueryGql,
    variables,
    timeout: config.LcChampionBuildsRequestTimeout,
    late: 'Failed matchup insights loading',
    loaded: ['Matchup insights loaded'],
  }).catch((error: unknown) => {
    // A time-out ends up here, and the variables tell which matchup it was. A request that fails
    // within its time does not: `timedTry` gives null for it and still logs the `loaded` message.
    logger.error('unable fetch matchup insights', { msg: getErrorMessage(error), ...variables });
    return null;
  });
}

export function fetchLiveCompanionChampionBuildDataWithRetry(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LolLiveCompanionChampionBuildsVariables,
) {
  const slug = variables.championSlug;
  logger.info('fetch live companion champion builds', { slug });
  // Two time limits are at work. Each try is cut at 60 seconds by its own timer, which gives a
  // warning and null, and the retry helper is allowed twice as long, 120 seconds, so that the
  // inner timer fires first. As no `details` are given, the log falls back to the variables.
  return timedTryWithRetries(clock, connection, {
    query: gql.LolLiveCompanionChampionBuildsQueryGql,
    variables,
    timeout: config.LcChampionBuildsRequestTimeout,
    retries: config.LcChampionBuildsRequestRetryConfig,
    late: `Failed champion build loading for ${slug}`,
    loaded: ['Champion build loaded', { slug }],
    failure: 'unable fetch champion builds',
  });
}

export function fetchObservableSummonerDynamicData(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LolLcObservableSummonerDataVariables,
) {
  logger.info('dynamic - lc observable summoner dynamic data', variables);
  // Takes no index and so starts without a stagger, unlike the team requests below.
  return withRetries(clock, connection, {
    query: gql.LolLcObservableSummonerDataQueryGql,
    variables,
    timeout: config.LcObservableSummonerDynamicDataQueryTimeout,
    retries: config.LcObservableSummonerDynamicQueryRetryConfig,
    failure: 'unable fetch live companion observable summoner data with retry',
  });
}

export async function fetchLiveCompanionSummonerDynamicData(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LolLcTeamSummonerDynamicDataVariables,
  index: number,
) {
  // Members start 50 ms apart: index 0 goes at once, index 4 after 200 ms. The wait lies outside
  // `withRetries`, so it neither uses up the time limit of a try nor comes again with a retry.
  await waitForTurn(clock, index, 'lc team summoner dynamic data', variables);
  logger.debug('[fetchLiveCompanionSummonerDynamicData] ', { variables });
  return withRetries(clock, connection, {
    query: gql.LolLcTeamSummonerDynamicDataQueryGql,
    variables,
    timeout: config.LcSummonerDynamicDataQueryTimeout,
    retries: config.LcSummonerDynamicQueryRetryConfig,
    failure: 'unable fetch live companion teams summoners data with retry',
  });
}

export async function fetchLiveCompanionAramSummonerDynamicData(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LolLcAramTeamSummonerDynamicDataVariables,
  index: number,
) {
  // The extra braces make the log nest these under `variables`, where the request above spreads
  // them beside index and delay.
  await waitForTurn(clock, index, 'lc aram team summoner dynamic data', { variables });
  return withRetries(clock, connection, {
    query: gql.LolLcAramTeamSummonerDynamicDataQueryGql,
    variables,
    timeout: config.LcAramSummonerDynamicDataQueryTimeout,
    retries: config.LcAramSummonerDynamicQueryRetryConfig,
    failure: 'unable fetch live companion aram team summoners data with retry',
  });
}

export type LolGameUpdateVariables = gql.LolLiveCompanionGameUpdateMutationVariables;

/** Announces a match that starts, or uploads one that has ended and gives the backend's summary of it. */
export function lolGameUpdateMutationRequest(
  clock: RequestClock,
  connection: Connection,
  variables: LolGameUpdateVariables,
) {
  // The variables can hold the JSON of a whole match. `loggableVariables` puts its length in the
  // log in place of the text.
  logger.info('Post-game data: lolGameUpdateMutationRequest', loggableVariables(variables));
  // The status chooses when an answer is good enough. A start is settled by an answer without
  // errors, every other status only by one with a match. An answer of `{ match: null, errors: null
  // }` thus ends the first kind and repeats the second.
  return withRetries(clock, connection, {
    query: gql.LolLiveCompanionGameUpdateMutationGql,
    variables,
    timeout: config.LolGameUpdateMutationRequestTimeout,
    retries:
      variables.status === LOLGameUpdateInputStatus.lol_game_started
        ? config.LolGameStartedUpdateMutationRequestRetryConfig
        : config.LolGameFinishedUpdateMutationRequestRetryConfig,
    failure: 'Post-game data: unable make lol game update mutation with retry',
  });
}

export function fetchChampionDefaultRolename(
  connection: Connection,
  variables: gql.LolChampionDefaultRolesVariables,
) {
  // Neither retries nor a time limit are added here, which is why no clock is needed.
  return connection.request({ query: gql.LolChampionDefaultRolesGql, variables });
}

export function fetchSummonerTierMetrics(
  connection: Connection,
  variables: gql.InGameOverlayTierMetricQueryVariables,
) {
  return connection.request({ query: gql.InGameOverlayTierMetricQueryGql, variables });
}
