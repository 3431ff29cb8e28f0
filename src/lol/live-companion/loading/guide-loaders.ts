import { BaseRequestDataLoader } from '@corvantile/common/core/data-loaders/base-request-data-loader';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { fieldEquals } from '@corvantile/game-lol/api/content-filter';
import type {
  LcObsSummonerChampionStaticData,
  LcPlayerStaticData,
} from '@corvantile/game-lol/api/static/operations.generated';
import { isAram } from '@corvantile/game-lol/client/queues';
import type { Connection, RequestClock } from '../../api/request-kinds';
import {
  fetchLiveCompanionSummonerStaticData,
  fetchObservableSummonerChampionStaticData,
} from '../../api/static-requests';
import { getLogger, LolLoggingCategory } from '../../logging';

/**
 * Our editors' texts rarely change, so an answer is kept for as long as the app runs. A failure is kept only until
 * `forgetFailures`: missing texts are asked for with every change in a champion select.
 */
abstract class GuideLoader<Data extends object, Arg> extends BaseRequestDataLoader<Data, Arg> {
  readonly #gql: GqlApiService;
  readonly #clock: RequestClock;
  #failedKeys = new Set<string>();

  constructor(gql: GqlApiService, clock: RequestClock) {
    super();
    this.#gql = gql;
    this.#clock = clock;
  }

  protected abstract request(clock: RequestClock, connection: Connection, arg: Arg): Promise<Data | null>;

  override async ensureDataLoaded(arg: Arg): Promise<Data | null> {
    const [key, failedKeys] = [this.getKey(arg), this.#failedKeys];
    if (failedKeys.has(key)) return null;
    const data = await super.ensureDataLoaded(arg);
    if (!data || !this.keeps(data)) failedKeys.add(key);
    return data;
  }

  forgetFailures(): void {
    this.#failedKeys = new Set();
  }

  /** A section that the store could not make is null. */
  protected override keeps(data: Data): boolean {
    return Object.values(data).every(isDef);
  }

  protected async loadData(arg: Arg): Promise<Data> {
    const connection = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION);
    const data = await this.request(this.#clock, connection, arg);
    // The base would keep a null for good.
    if (!data) throw new Error(`no answer for ${this.getKey(arg)}`);
    return data;
  }
}

interface GuideArg {
  championSlug: string;
  queueType: GameQueueType | null;
}

/** The combos and the game plan of the player's champion. */
export class LolObservableSummonerDataLoaderImpl extends GuideLoader<
  LcObsSummonerChampionStaticData,
  GuideArg
> {
  protected override logger = getLogger(LolLoggingCategory.LolObservableSummonerDataLoader);

  protected getKey({ championSlug, queueType }: GuideArg): string {
    return `${championSlug}-${queueType}`;
  }

  protected request(clock: RequestClock, connection: Connection, { championSlug, queueType }: GuideArg) {
    const filter = fieldEquals('championSlug', championSlug.toLowerCase());
    return fetchObservableSummonerChampionStaticData(clock, connection, {
      championCombosFilter: filter,
      gamePlanFilter: filter,
      // A game plan is about lanes, and ARAM has only one.
      withGamePlan: !isAram(queueType),
    });
  }
}

interface MatchupArg {
  index: number;
  enemyChampion: string;
}

/** How to play against an enemy's champion. */
export class LolTeamsSummonerDataLoaderImpl extends GuideLoader<LcPlayerStaticData, MatchupArg> {
  protected override logger = getLogger(LolLoggingCategory.LolTeamsSummonerDataLoader);

  protected getKey({ enemyChampion }: MatchupArg): string {
    return enemyChampion;
  }

  protected request(clock: RequestClock, connection: Connection, { index, enemyChampion }: MatchupArg) {
    const slug = enemyChampion.toLowerCase();
    const variables = {
      championsMatchupsFilter: fieldEquals('enemyChampion', slug),
      championWinLaneAdvicesFilter: fieldEquals('championSlug', slug),
    };
    return fetchLiveCompanionSummonerStaticData(clock, connection, variables, index);
  }
}
