/*
 * Loads one champion's statistics and the editors' builds over two connections and joins them into
 * builds for all roles. The statistics decide whether there is a result at all, while the editors'
 * answer may fail and then only leaves gaps. The names of items, runes and spells outlive a call:
 * each answer is laid over the catalogue from earlier ones, so a later load without them can still
 * name its parts.
 */
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { MatchConnections } from '@corvantile/common/services/gql-api-service/match-connections';
import { isRefused, isWhole } from '@corvantile/common/services/gql-api-service/partial-answers';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { omitNullable } from '@corvantile/corv-shared/common/utils/object';
import { withTimeLimit } from '@corvantile/framework/time/waits';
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

/** How long the statistics wait for what our editors wrote. */
const EDITORS_WAIT_MS = 5000;

export interface ChampionBuilds extends LcChampionBuildsForAllRoles {
  /** False while there is something to ask for again, such as the editors' builds or the parts' names. */
  isWhole: boolean;
}

/** A champion's builds for every role and mode: those from the statistics, and those that our editors wrote. */
export class LolLcChampionBuildsServiceImpl {
  readonly #gql: MatchConnections;
  readonly #clock: RequestClock;
  /** The last good names of items, runes and spells. */
  #catalogue: Partial<LcChampionCustomBuilds> = {};

  constructor(gql: GqlApiService, clock: RequestClock) {
    this.#gql = new MatchConnections(gql, clock);
    this.#clock = clock;
  }

  endMatch(): void {
    this.#gql.endMatch();
  }

  /** Loads anew with every call. Null without the statistics, unless the backend refuses them. */
  async getBuildsBySlug(slug: string): Promise<ChampionBuilds | null> {
    try {
      const players = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_DYNAMIC_DATA_CONNECTION);
      const store = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION);
      logger.info('Start champion builds loading', { slug });
      const buildDataFilter = `${fieldEquals('champion', slug)} and data/isPublished/iv eq true`;
      // Not awaited yet, so that the editors' request runs while the statistics load; otherwise
      // the two durations would add up.
      const editors = fetchLiveCompanionChampionCustomBuildDataWithRetry(
        this.#clock,
        store,
        { withStaticData: true, buildDataFilter },
        slug,
      );
      const data = await fetchLiveCompanionChampionBuildDataWithRetry(this.#clock, players, {
        championSlug: slug,
      });
      // The limit is set only after the statistics are in: if those took 2 seconds, the editors
      // have had up to 7 in all. A rejection here becomes null, so that the statistics are still
      // shown.
      const content = await withTimeLimit(this.#clock, EDITORS_WAIT_MS, editors).catch(() => null);
      // With refused statistics the editors' builds are still worth giving, so only statistics
      // that are missing without a refusal end as null.
      const builds =
        data?.lol || isRefused(data) ? this.#connectBuilds({ championSlug: slug, data }, content) : null;
      logger.info('End champion builds loading', {
        slug,
        riftOptions: builds?.summonersRiftBuilds.buildOptions.length,
      });
      return builds;
    } catch (error) {
      logger.error("can't fetch champion build", error);
      return null;
    }
  }

  #connectBuilds(statistics: LcChampionBuildsData, content: LcChampionCustomBuilds | null): ChampionBuilds {
    const { championBuilds, ...catalogue } = content ?? {};
    // Parts that did not come are dropped first, since a null spread over the catalogue would wipe
    // out a name list kept from an earlier answer. The builds were taken out above because they
    // belong to one champion, while the names serve all.
    this.#catalogue = { ...this.#catalogue, ...omitNullable(catalogue) };
    const { firstItemsChunk, secondItemsChunk, thirdItemsChunk, fourthItemsChunk, fifthItemsChunk } =
      this.#catalogue;
    const items = [firstItemsChunk, secondItemsChunk, thirdItemsChunk, fourthItemsChunk, fifthItemsChunk]
      .flatMap((chunk) => recordsOf(chunk))
      .filter(hasRiotIdAndName)
      .map(({ riotId, name, type }) => ({ riotId, name, type: slugsOf(type) }));
    const builds = mapChampionBuildsForAllRoles(
      statistics,
      recordsOf(championBuilds),
      dictByKey(recordsOf(this.#catalogue.summonerSpells).filter(isCommonSummonerSpell), 'riotId'),
      dictByKey(recordsOf(this.#catalogue.perks).filter(hasRiotIdAndName), 'riotId'),
      dictByKey(items, 'riotId'),
    );
    // Judged by this call's own answers: names filled in from the catalogue do not make partial
    // content whole.
    return { ...builds, isWhole: isWhole(statistics.data) && isWhole(content) };
  }
}
