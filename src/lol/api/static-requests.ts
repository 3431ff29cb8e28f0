import { fieldEquals, genChampionMayhemAugmentsFilter } from '@corvantile/game-lol/api/content-filter';
import * as gql from '@corvantile/game-lol/api/static/operations.generated';
import * as config from './lc-api-requests-config';
import {
  type Connection,
  logger,
  type RequestClock,
  timedTryWithRetries,
  waitForTurn,
  withRetries,
} from './request-kinds';

// The content store, over `LOL_GQL_STATIC_DATA_CONNECTION`. A failure gives null, except where a function says
// that it rejects. Make every filter with `fieldEquals`.

function required<Data>(data: Data | null): Data {
  if (data === null) throw new Error('Invalid data');
  return data;
}

/** Rejects on failure. */
export function fetchLiveCompanionStaticData(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LcStaticDataVariables,
) {
  logger.info('static - live companion static data', variables);
  return withRetries(clock, connection, {
    query: gql.LcStaticDataQueryGql,
    variables,
    timeout: config.LcStaticDataTimeout,
    retries: config.LcStaticDataRetryConfig,
    failure: 'unable fetch live companion static data',
  }).then(required);
}

/** Rejects on failure. */
export function fetchMayhemAugmentsCatalog(clock: RequestClock, connection: Connection) {
  logger.info('static - mayhem augments catalog');
  return withRetries(clock, connection, {
    query: gql.LolTierListMayhemStaticQueryGql,
    variables: {},
    timeout: config.LcMayhemAugmentsTimeout,
    retries: config.LcMayhemAugmentsCatalogRetryConfig,
    failure: 'unable fetch mayhem augments catalog',
  }).then(required);
}

/** Rejects on failure. */
export function fetchChampionMayhemAugments(
  clock: RequestClock,
  connection: Connection,
  championSlug: string,
) {
  logger.info('static - champion mayhem augments', { championSlug });
  return withRetries(clock, connection, {
    query: gql.LolChampionMayhemAugmentsStaticQueryGql,
    variables: { championFilter: genChampionMayhemAugmentsFilter(championSlug) },
    timeout: config.LcMayhemAugmentsTimeout,
    retries: config.LcChampionMayhemAugmentsRetryConfig,
    failure: 'unable fetch champion mayhem augments',
    details: { championSlug },
  }).then(required);
}

export function fetchLiveCompanionChampionCustomBuildDataWithRetry(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LcChampionCustomBuildsVariables,
  slug: string,
) {
  logger.info('fetch live companion champion custom builds', { slug });
  return timedTryWithRetries(clock, connection, {
    query: gql.LcChampionCustomBuildsQueryGql,
    variables,
    timeout: config.LcCustomChampionBuildsRequestTimeout,
    retries: config.LcCustomChampionBuildsRequestRetryConfig,
    late: `Failed champion custom build loading for ${slug}`,
    loaded: ['Champion custom build loaded', { slug }],
    failure: 'unable fetch champion custom builds',
    details: { slug, ...variables },
  });
}

export function fetchLiveCompanionChampionCombosWithRetry(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LolInGameOverlayChampionCombosVariables,
) {
  logger.info('fetch live companion champion combos', variables);
  return timedTryWithRetries(clock, connection, {
    query: gql.LolInGameOverlayChampionCombosQueryGql,
    variables,
    timeout: config.LcChampionCombosRequestTimeout,
    retries: config.LcChampionCombosRequestRetryConfig,
    late: `failed champion combos loading for ${variables.comboFilter}`,
    loaded: ['champion combos loaded', variables],
    failure: 'unable fetch champion combos',
  });
}

export function fetchObservableSummonerChampionStaticData(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LcObsSummonerChampionStaticDataVariables,
) {
  logger.info('static - champion combos', variables);
  return withRetries(clock, connection, {
    query: gql.LcObsSummonerChampionStaticDataQueryGql,
    variables,
    timeout: config.LcObservableSummonerChampionStaticDataQueryTimeout,
    retries: config.LcObservableSummonerChampionStaticDataQueryRetryConfig,
    failure: 'unable fetch live champion champion combos data',
  });
}

export async function fetchLiveCompanionSummonerStaticData(
  clock: RequestClock,
  connection: Connection,
  variables: gql.LcPlayerStaticDataVariables,
  index: number,
) {
  await waitForTurn(clock, index, 'lc team summoner static data', variables);
  return withRetries(clock, connection, {
    query: gql.LcPlayerStaticDataQueryGql,
    variables,
    timeout: config.LcSummonerStaticDataQueryTimeout,
    retries: config.LcSummonerStaticQueryRetryConfig,
    failure: 'unable fetch live companion summoner static data with retry',
  });
}

export function fetchGameItems(connection: Connection) {
  return connection.request({ query: gql.LolGameItemsGql });
}

export function fetchPerks(connection: Connection) {
  return connection.request({ query: gql.LolPerksGql, variables: { filter: 'data/riotId/iv ne null' } });
}

export function fetchSummonerSpells(connection: Connection) {
  return connection.request({ query: gql.LolLcStaticDataSummonerSpellsQueryGql });
}

export function fetchSummonerSpellByRiotId(connection: Connection, riotId: string | number) {
  return connection.request({
    query: gql.LolSummonerSpellBySlugGql,
    variables: { filter: fieldEquals('riotId', riotId) },
  });
}

export function fetchChampionAbilityBySlug(connection: Connection, slug: string) {
  return connection.request({
    query: gql.LolChampionAbilityBySlugGql,
    variables: { filter: fieldEquals('slug', slug) },
  });
}
