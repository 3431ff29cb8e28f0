import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { fieldEquals } from '@corvantile/game-lol/api/content-filter';
import type { LcChampionCustomBuilds } from '@corvantile/game-lol/api/static/operations.generated';
import {
  type LcChampionBuildsData,
  type LcChampionBuildsForAllRoles,
  mapChampionBuildsForAllRoles,
} from '@corvantile/game-lol/rules/builds/lc-builds';
import { isCommonSummonerSpell } from '@corvantile/game-lol/rules/builds/summoner-spells';
import { hasRiotIdAndName, recordsOf, slugsOf } from '@corvantile/game-lol/rules/content';
import { fetchLiveCompanionChampionBuildDataWithRetry } from '../../api/dynamic-requests';
import type { RequestClock } from '../../api/request-kinds';
import { fetchLiveCompanionChampionCustomBuildDataWithRetry } from '../../api/static-requests';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolChampionBuildsService);

/** A champion's builds for every role and mode: those from the statistics, and those that our editors wrote. */
export class LolLcChampionBuildsServiceImpl {
  readonly #gql: GqlApiService;
  readonly #clock: RequestClock;

  constructor(gql: GqlApiService, clock: RequestClock) {
    this.#gql = gql;
    this.#clock = clock;
  }

  /** Loads anew with every call. Null without the statistics; the editors' builds may be missing. */
  async getBuildsBySlug(slug: string): Promise<LcChampionBuildsForAllRoles | null> {
    try {
      const players = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_DYNAMIC_DATA_CONNECTION);
      const store = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION);
      logger.info('Start champion builds loading', { slug });
      const buildDataFilter = `${fieldEquals('champion', slug)} and data/isPublished/iv eq true`;
      const [data, content] = await Promise.all([
        fetchLiveCompanionChampionBuildDataWithRetry(this.#clock, players, { championSlug: slug }),
        fetchLiveCompanionChampionCustomBuildDataWithRetry(
          this.#clock,
          store,
          { withStaticData: true, buildDataFilter },
          slug,
        ),
      ]);
      const builds = data?.lol && connectBuilds({ championSlug: slug, data }, content);
      logger.info('End champion builds loading', {
        slug,
        riftOptions: builds?.summonersRiftBuilds.buildOptions.length,
      });
      // The editors may be the only ones who have written about a new champion.
      return builds && (content || builds.summonersRiftBuilds.buildOptions.length > 0) ? builds : null;
    } catch (error) {
      logger.error("can't fetch champion build", error);
      return null;
    }
  }
}

function connectBuilds(statistics: LcChampionBuildsData, content: LcChampionCustomBuilds | null) {
  if (!content) return mapChampionBuildsForAllRoles(statistics, null, null, null, null);
  const { firstItemsChunk, secondItemsChunk, thirdItemsChunk, fourthItemsChunk, fifthItemsChunk } = content;
  const items = [firstItemsChunk, secondItemsChunk, thirdItemsChunk, fourthItemsChunk, fifthItemsChunk]
    .flatMap((chunk) => recordsOf(chunk))
    .filter(hasRiotIdAndName)
    .map(({ riotId, name, type }) => ({ riotId, name, type: slugsOf(type) }));
  return mapChampionBuildsForAllRoles(
    statistics,
    recordsOf(content.championBuilds),
    dictByKey(recordsOf(content.summonerSpells).filter(isCommonSummonerSpell), 'riotId'),
    dictByKey(recordsOf(content.perks).filter(hasRiotIdAndName), 'riotId'),
    dictByKey(items, 'riotId'),
  );
}
