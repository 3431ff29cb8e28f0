import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { noneOf } from '@corvantile/common/services/gql-api-service/partial-answers';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Generation } from '@corvantile/framework/async/generation';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { Repeats } from '@corvantile/framework/time/repeats';
import { Rolename, SummonerTier, VirtualQueue } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { InGameOverlayTierMetricQuery } from '@corvantile/game-lol/api/dynamic/operations.generated';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { fetchChampionDefaultRolename, fetchSummonerTierMetrics } from '../../api/dynamic-requests';
import type { Connection, RequestClock } from '../../api/request-kinds';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolLcSummonerTierMetricsService);

type Trackers = NonNullable<InGameOverlayTierMetricQuery['lol']>['performanceTrackerMetrics'];

/** Creep score, gold and wards per minute, kill participation as a fraction, and kills, deaths and assists. */
export type TierMetrics = NonNullable<NonNullable<Trackers>['metrics']>;

/**
 * What players of a tier reach in ranked games: the goals of the overlay's performance trackers. It serves one
 * match, and so one champion. The end of every load is announced as `LOL_SUMMONER_STATE_CHANGED`.
 */
export class LolLcSummonerTierMetricsServiceImpl implements Disposable {
  readonly #bus: BaseEventBus;
  readonly #gql: GqlApiService;
  /** Null where the backend has refused them. */
  readonly #metrics = new Map<string, TierMetrics | null>();
  readonly #requests = new Map<string, Promise<TierMetrics | null>>();
  readonly #matches = new Generation();
  readonly #clock: RequestClock;
  #repeats: Repeats;

  constructor(bus: BaseEventBus, gql: GqlApiService, clock: RequestClock) {
    this.#bus = bus;
    this.#gql = gql;
    this.#clock = clock;
    this.#repeats = new Repeats(clock);
  }

  /** Null after a failure. The next call asks again, and so does the clock. */
  fetchTierMetrics(
    tier: SummonerTier,
    role: Nullable<Rolename>,
    championSlug: string,
  ): Promise<TierMetrics | null> {
    const key = keyOf(tier, role, championSlug);
    const known = this.#metrics.has(key) ? this.#metrics.get(key) : this.#requests.get(key);
    if (known !== undefined) return Promise.resolve(known);
    this.#repeats.hold(key);
    const again = () => void this.fetchTierMetrics(tier, role, championSlug);
    const request = this.#keep(key, this.#load(tier, role, championSlug), again);
    this.#requests.set(key, request);
    return request;
  }

  getTierMetrics(
    tier: SummonerTier,
    role: Nullable<Rolename>,
    championSlug: Nullable<string>,
  ): TierMetrics | null {
    return this.#metrics.get(keyOf(tier, role, championSlug)) ?? null;
  }

  /** Only a first try is worth waiting for. */
  isLoading(): boolean {
    return [...this.#requests.keys()].some((key) => !this.#repeats.has(key));
  }

  /** An answer that is still to come is not kept: it is about the last match's champion. */
  resetData(): void {
    this.#matches.next();
    this.#metrics.clear();
    this.#requests.clear();
    this.#repeats[Symbol.dispose]();
    this.#repeats = new Repeats(this.#clock);
  }

  [Symbol.dispose](): void {
    this.resetData();
  }

  async #keep(
    key: string,
    load: Promise<Nullable<TierMetrics>>,
    again: () => void,
  ): Promise<TierMetrics | null> {
    const isSameMatch = this.#matches.current();
    const metrics = await load;
    if (isSameMatch()) {
      if (metrics !== undefined) this.#metrics.set(key, metrics);
      this.#requests.delete(key);
      this.#repeats.settle(key, metrics !== undefined, again);
    }
    try {
      this.#bus.dispatchEvent(LolEventBusKeys.LOL_SUMMONER_STATE_CHANGED);
    } catch (error) {
      logger.error('unable to announce tier metrics', error);
    }
    return metrics ?? null;
  }

  async #load(
    tier: SummonerTier,
    role: Nullable<Rolename>,
    championSlug: string,
  ): Promise<Nullable<TierMetrics>> {
    try {
      const connection = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_DYNAMIC_DATA_CONNECTION);
      const answer = await fetchSummonerTierMetrics(connection, {
        championSlug,
        queue: VirtualQueue.RANKED_SOLO,
        tier: ratedTier(tier),
        rolename: role ?? (await usualRoleOf(connection, championSlug)) ?? Rolename.MID,
      });
      return answer?.lol?.performanceTrackerMetrics?.metrics ?? noneOf(answer);
    } catch (error) {
      logger.error('unable to load tier metrics', error);
      return undefined;
    }
  }
}

/** There are no figures for players without a rank. */
function ratedTier(tier: SummonerTier): SummonerTier {
  return tier === SummonerTier.UNRANKED ? SummonerTier.SILVER : tier;
}

function keyOf(tier: SummonerTier, role: Nullable<Rolename>, championSlug: Nullable<string>): string {
  return `${ratedTier(tier)}-${role ?? `auto-by-${championSlug}`}`;
}

async function usualRoleOf(connection: Connection, slug: string): Promise<Rolename | undefined> {
  try {
    const answer = await fetchChampionDefaultRolename(connection, { slug });
    return answer?.lol?.championsList?.champions?.[0]?.roles?.[0];
  } catch (error) {
    logger.error('unable to fetch default role', error, { slug });
    return undefined;
  }
}
