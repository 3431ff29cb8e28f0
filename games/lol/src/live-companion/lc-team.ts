// The players of a match, in the live companion's state.

import type { TierLevel } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Rolename } from '../api/dynamic/enums.generated';
import type {
  ChampionCounterOptionFragment,
  LolLcTeamSummonerDynamicData,
  SummonerBadgeFragment,
} from '../api/dynamic/operations.generated';
import type { ChampionDataFragment } from '../api/static/operations.generated';
import type { LcuPerks } from '../client/lcu-state';
import type { EntryOf } from '../rules/content';
import type { LcTeamKind } from '../types/game-flow';

type MemberStatsAnswer = NonNullable<NonNullable<LolLcTeamSummonerDynamicData['lol']>['player']>;

export type LcQueueStats = EntryOf<MemberStatsAnswer['queuesStats'], 'items'>;
export type LcRoleStats = EntryOf<MemberStatsAnswer['rolesStats'], 'roles'>;

export interface LcTeamMember {
  summoner?: LcSummoner;
  /** Absent until the member has a champion; null after that one was given up. */
  champion?: LcMemberChampion | null;
}

export interface LcSummoner {
  teamKind: LcTeamKind;
  role: Rolename;
  isBot: boolean;
  gameName: string | null;
  /** "name#tag"; for a bot its champion's name and " bot". The client hides it for some players. */
  riotId?: string;
  /** For a bot, its champion's id. */
  summonerId?: number;
  /** Summoner spell ids. */
  spells?: number[];
  perks?: LcuPerks;
  /** It is this player's turn to pick. */
  picking: boolean;
  championLocked: boolean;
  /** Absent until loaded. */
  player?: LcSummonerStats;
}

/** How the player has fared so far. A swap of roles clears `badges` and `rolesStats`. */
export interface LcSummonerStats {
  badges?: SummonerBadgeFragment[] | null;
  /** On the champion of this match. */
  championStats: EntryOf<MemberStatsAnswer['championsMatchups'], 'items'> | null;
  queuesStats?: LcQueueStats[] | null;
  /** In the role and the queue of this match. */
  rolesStats?: LcRoleStats | null;
}

export interface LcMemberChampion {
  /** The Riot id. */
  id: number;
  slug: string;
  staticData: ChampionDataFragment;
  /** Absent until loaded. */
  dynamicData?: LcChampionDynamicData;
}

export interface LcChampionDynamicData {
  /** Up to five champions that beat this one; for enemies only. */
  counterPicks?: ChampionCounterOptionFragment[] | null;
  riftStats?: LcRiftStats | null;
  aramStats?: LcAramStats | null;
}

/** The champion on Summoner's Rift in the latest patch, in percent. */
export interface LcRiftStats {
  winRate?: number;
  pickRate?: number;
  banRate?: number;
  patch?: string;
}

/** The champion in ARAM in the latest patch, in percent. */
export interface LcAramStats {
  tier?: TierLevel | null;
  winRate?: number;
  /** How often players who are dealt the champion keep it. */
  keepRate?: number;
}
