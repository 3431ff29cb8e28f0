/*
 * Turns what the live companion wants to know about players and champions into query variables,
 * and sends the queries over the dynamic data connection. The load methods get that connection
 * through one `MatchConnections` object and pass it, with the shared clock, to a function from
 * `dynamic-requests`. `endMatch` and `forgetLateAnswers` act on the same object, so they concern
 * this service's requests as a whole and not a single query.
 */
import {
  type GqlApiService,
  GqlConnectionType,
} from '@corvantile/common/services/gql-api-service/gql-api-service.types';
import { MatchConnections } from '@corvantile/common/services/gql-api-service/match-connections';
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import type { LolChampionRankFilter, VirtualQueue } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type {
  LolLcMatchupInsightsVariables,
  LolLcObservableSummonerDataVariables,
} from '@corvantile/game-lol/api/dynamic/operations.generated';
import * as requests from '../../api/dynamic-requests';
import type { RequestClock } from '../../api/request-kinds';
import type { LcTeamMemberInfo } from '../conversion/team-members';

export interface LcTeamMemberRequest extends LcTeamMemberInfo {
  /** The observed player's: a match is played in one region. */
  region: Region;
  /**
   * Has an effect only together with a champion. The same goes for `enemiesStatsRank`, which is
   * sent only when counter picks are asked for.
   */
  shouldLoadCounterPicks: boolean;
  enemiesStatsRank?: LolChampionRankFilter;
}

/**
 * A changed role brings the player's info along, so `playerInfoChanged` makes a difference only
 * when the role has stayed the same.
 */
export interface ObservedPlayerChanges {
  playerInfoChanged: boolean;
  playerRoleChanged: boolean;
}

/**
 * The variables that the caller supplies. The limit and the `with...` flags are set by the load
 * method.
 */
type ObservedPlayer = Pick<
  LolLcObservableSummonerDataVariables,
  'gameName' | 'tagLine' | 'summonerRegion' | 'role' | 'metaPickChampionSlug'
>;

/** Makes the variables of the live companion's queries for player data, and sends them. A failure gives null. */
export class LolDynamicDataServiceImpl {
  readonly #gql: MatchConnections;
  readonly #clock: RequestClock;

  constructor(gql: GqlApiService, clock: RequestClock) {
    this.#gql = new MatchConnections(gql, clock);
    this.#clock = clock;
  }

  /** What still waits for its turn is not sent any more. */
  endMatch(): void {
    this.#gql.endMatch();
  }

  forgetLateAnswers(): void {
    this.#gql.forgetLateAnswers();
  }

  /**
   * With only `playerInfoChanged`, the info is asked for but neither the role's data nor the tier
   * list. With neither change, the challenges are still requested.
   */
  async loadObservableSummonerDynamicData(player: ObservedPlayer, changes: ObservedPlayerChanges) {
    return requests.fetchObservableSummonerDynamicData(this.#clock, await this.#connection(), {
      ...player,
      recommendedChallengesLimit: 1,
      withSummonerInfo: changes.playerInfoChanged || changes.playerRoleChanged,
      withSummonerRole: changes.playerRoleChanged,
      withTierListChampionsStats: changes.playerRoleChanged,
      withChallenges: true,
    });
  }

  /** Where a player is hidden, only his champion's figures are asked for. */
  async loadTeamSummonerDynamicData(member: LcTeamMemberRequest, queue: VirtualQueue, index: number) {
    const { gameName, tagLine } = parseUserRiotId(member.riotId);
    // Counter picks need a champion. For a hidden member with a known champion and
    // `shouldLoadCounterPicks` false, `withSummoner` is false, `withChampion` true,
    // `withChampionCounters` false and `statsRank` null, while the name goes out as empty strings.
    const withChampionCounters = !!member.championSlug && member.shouldLoadCounterPicks;
    const variables = {
      role: member.role,
      championSlug: member.championSlug ?? '',
      gameName: gameName ?? '',
      tagLine: tagLine ?? '',
      summonerRegion: member.region,
      queue,
      withSummoner: !!member.riotId,
      withChampion: !!member.championSlug,
      withChampionCounters,
      statsRank: (withChampionCounters && member.enemiesStatsRank) || null,
    };
    return requests.fetchLiveCompanionSummonerDynamicData(
      this.#clock,
      await this.#connection(),
      variables,
      index,
    );
  }

  /**
   * Like the team query, this one is sent for several subjects in a row, so it carries the place
   * in that row as `index`.
   */
  async loadAramDynamicData(championSlug: string, index: number) {
    const connection = await this.#connection();
    return requests.fetchLiveCompanionAramSummonerDynamicData(
      this.#clock,
      connection,
      { championSlug },
      index,
    );
  }

  async loadArenaAllyChampionSynergies(championSlug: string) {
    return requests.fetchLiveCompanionArenaChampionSynergies(this.#clock, await this.#connection(), {
      championSlug,
    });
  }

  async loadArenaChampionsList() {
    return requests.fetchLiveCompanionArenaChampionsList(this.#clock, await this.#connection());
  }

  async loadArenaTopSynergies() {
    return requests.fetchLiveCompanionArenaSynergiesList(this.#clock, await this.#connection());
  }

  /**
   * Passed on unchanged. The data loader compares these same variables as text to decide whether
   * to ask again, so a value added only here would escape that comparison.
   */
  async loadMatchupInsights(variables: LolLcMatchupInsightsVariables) {
    return requests.fetchLiveCompanionMatchupInsights(this.#clock, await this.#connection(), variables);
  }

  /**
   * Asked for at each load and not kept in a field, which leaves it to `MatchConnections` which
   * connection a request gets.
   */
  #connection() {
    return this.#gql.getConnection(GqlConnectionType.LOL_GQL_DYNAMIC_DATA_CONNECTION);
  }
}
