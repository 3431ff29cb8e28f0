/*
 * Loads the editors' texts for the live companion, one loader for the player's own champion and
 * one for an enemy's. The shared base class turns the argument into a key, finds or creates the
 * `LastAnswer` of that key and gives it a function that gets the static data connection and then
 * calls the subclass's `request`. The subclasses supply the key, the filters and the fetch
 * function. `reset` ends the match for the connections but leaves the remembered answers in place,
 * so they outlive a match.
 */
import { BaseRequestDataLoader } from '@corvantile/common/core/data-loaders/base-request-data-loader';
import { LastAnswer } from '@corvantile/common/core/data-loaders/last-answer';
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { MatchConnections } from '@corvantile/common/services/gql-api-service/match-connections';
import { isWhole } from '@corvantile/common/services/gql-api-service/partial-answers';
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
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

/** Our editors' texts, which follow the patches: each match asks anew, and without an answer has the last one. */
abstract class GuideLoader<Data extends object, Arg> extends BaseRequestDataLoader<Data, Arg> {
  readonly #gql: MatchConnections;
  readonly #clock: RequestClock;
  /** By key. */
  readonly #answers = new Map<string, LastAnswer<Data>>();

  constructor(gql: GqlApiService, clock: RequestClock) {
    super();
    this.#gql = new MatchConnections(gql, clock);
    this.#clock = clock;
  }

  override reset(): void {
    super.reset();
    this.#gql.endMatch();
  }

  protected abstract request(clock: RequestClock, connection: Connection, arg: Arg): Promise<Data | null>;

  /**
   * Judges by `isWhole`, so an answer that lacks a part does not count as one to keep.
   */
  protected override keeps(data: Data): boolean {
    return isWhole(data);
  }

  protected loadData(arg: Arg): Promise<Data> {
    const key = this.getKey(arg);
    // There is one `LastAnswer` per key for the life of the loader. A new one at each call would
    // know nothing of the earlier answers.
    const answers = this.#answers.get(key) ?? new LastAnswer(this.#clock);
    this.#answers.set(key, answers);
    // A failed connection, a failed request and a missing answer all reject the promise given to
    // `ask`.
    return answers.ask(key, async () => {
      const connection = await this.#gql.getConnection(GqlConnectionType.LOL_GQL_STATIC_DATA_CONNECTION);
      const data = await this.request(this.#clock, connection, arg);
      // The base would keep a null.
      if (!data) throw new Error(`no answer for ${key}`);
      return data;
    });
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

  /**
   * The queue type belongs to the key because it decides whether the game plan is asked for:
   * "ulla" without a queue type gives "ulla-null".
   */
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

  /**
   * `index` stays out of the key, so an enemy champion has one answer wherever it stands in the
   * team.
   */
  protected getKey({ enemyChampion }: MatchupArg): string {
    return enemyChampion;
  }

  protected request(clock: RequestClock, connection: Connection, { index, enemyChampion }: MatchupArg) {
    const slug = enemyChampion.toLowerCase();
    // The same slug is matched against a different field in each filter. The player's own champion
    // is no part of the question; `connectPlayersStaticData` picks its matchups out of the answer.
    const variables = {
      championsMatchupsFilter: fieldEquals('enemyChampion', slug),
      championWinLaneAdvicesFilter: fieldEquals('championSlug', slug),
    };
    return fetchLiveCompanionSummonerStaticData(clock, connection, variables, index);
  }
}
