/*
 * Builds the tier index of the Mayhem augments and hands the same promise to callers that ask for
 * the same champion. Two requests run side by side, the catalogue and, for a slug that isn't
 * empty, the champion's ranking, and the index is made from both answers. A catalogue that fails
 * takes the whole index with it, which callers see as an empty map, while a ranking that fails
 * costs just the champion's own tiers.
 */
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { LolTierListMayhemStaticQuery as Catalog } from '@corvantile/game-lol/api/static/operations.generated';
import { firstRecordOf } from '@corvantile/game-lol/rules/content';
import {
  buildMayhemAugmentTierIndex,
  getMayhemCatalogEntries,
  type MayhemAugmentTierIndex,
} from '@corvantile/game-lol/rules/mayhem-augments';
import type { Connection, RequestClock } from '../../api/request-kinds';
import { fetchChampionMayhemAugments, fetchMayhemAugmentsCatalog } from '../../api/static-requests';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolLcMayhemAugmentsServiceImpl);

/** Loads the augments' tiers: the catalogue once for the app's run, a champion's ranking once for a match. */
export class MayhemTiers {
  readonly #gql: GqlApiService;
  readonly #clock: RequestClock;
  #catalogRequest: Promise<Catalog> | undefined;
  #tierIndexRequests = new Map<string, Promise<MayhemAugmentTierIndex>>();

  constructor(gql: GqlApiService, clock: RequestClock) {
    this.#gql = gql;
    this.#clock = clock;
  }

  /** The empty slug gives the general tiers. Empty after a failure, and the next call loads again. */
  getTierIndex(championSlug: string): Promise<MayhemAugmentTierIndex> {
    // Held in a local because forgetChampions puts a new map in the field: a load that fails after
    // that removes its entry from the old map and leaves a newer request for the same slug alone.
    const requests = this.#tierIndexRequests;
    const request =
      requests.get(championSlug) ??
      this.#loadTierIndex(championSlug).catch((error: unknown): MayhemAugmentTierIndex => {
        logger.error('unable to load mayhem augments tiers', { championSlug, msg: getErrorMessage(error) });
        requests.delete(championSlug);
        return new Map();
      });
    requests.set(championSlug, request);
    return request;
  }

  forgetChampions(): void {
    this.#tierIndexRequests = new Map();
  }

  async #loadTierIndex(championSlug: string): Promise<MayhemAugmentTierIndex> {
    const [catalog, ranking] = await Promise.all([
      (this.#catalogRequest ??= this.#loadCatalog()),
      championSlug ? this.#loadChampionAugments(championSlug) : null,
    ]);
    const index = buildMayhemAugmentTierIndex(catalog, ranking);
    const hasChampionTiers = Boolean(firstRecordOf(ranking?.championMayhemAugments)?.augments?.length);
    logger.info('mayhem augments tiers loaded', { championSlug, size: index.size, hasChampionTiers });
    return index;
  }

  async #loadCatalog(): Promise<Catalog> {
    let catalog: Catalog | undefined;
    try {
      return (catalog = await fetchMayhemAugmentsCatalog(this.#clock, await this.#connection()));
    } finally {
      // Runs after a failure too, when catalog is still undefined. Clearing the field lets the
      // next index load ask again, after an error as well as after an answer without entries.
      if (getMayhemCatalogEntries(catalog).length === 0) this.#catalogRequest = undefined;
    }
  }

  async #loadChampionAugments(championSlug: string) {
    try {
      return await fetchChampionMayhemAugments(this.#clock, await this.#connection(), championSlug);
    } catch (error) {
      logger.error('unable to load champion mayhem augments, using global tiers', {
        championSlug,
        msg: getErrorMessage(error),
      });
      // Null counts as no ranking. The index made without it is kept like a full one, so this
      // slug's ranking isn't asked for again until forgetChampions.
      return null;
    }
  }

  async #connection(): Promise<Connection> {
    return this.#gql.getConnection(GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION);
  }
}
