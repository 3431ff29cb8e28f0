import type { Region, TierLevel } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Rolename } from '../api/dynamic/enums.generated';
import {
  type ChampionMatchupsFragment,
  type LolChallengeFragment,
  type LolPlayerChallengeFragment,
  MatchHistoryFragment,
  PlayerSkillToFocusFragment,
} from '../api/dynamic/operations.generated';
import type {
  ChampionComboFragment,
  ChampionsMatchupsFragment,
  ChampionWinLaneAdvicesFragment,
  LcChampionGuideFragment,
} from '../api/static/operations.generated';
import type { GameClientSettings } from '../client/game-settings';
import type { LcDesktopBuild, LcDesktopBuildOption } from '../rules/builds/lc-builds';
import type { EntryOf } from '../rules/content';
import type {
  LcuGameItemsImportStatus,
  LcuRunesImportStatus,
  LcuSpellsImportStatus,
} from '../types/build-import';
import type { LolSummonerRank } from '../types/ranks';

/** The user who is signed in to the game client, and our advice for them. What isn't known or loaded is null. */
export interface LcPlayer {
  summonerRegion: Region | null;
  /** "name#tag". */
  riotId: string | null;
  championId: number | null;
  championSlug: string | null;
  queueRank: LcQueueRank | null;
  role: Rolename | null;
  defaultBuilds: LcDesktopBuild[] | null;
  buildOptions: LcBuildOption[] | null;
  matchesHistory: MatchHistoryFragment['matchesHistory'];
  skillToFocus: EntryOf<PlayerSkillToFocusFragment['skillToFocus'], 'data'>[] | null;
  /** The champions that the player plays most. */
  pocketPick: LcChampionRecord[] | null;
  /** Those that the player wins most with. */
  performancePick: LcChampionRecord[] | null;
  /** Those that the player loses most against. */
  poorPerformanceBan: LcChampionRecordWithRates[] | null;
  /** The champions that win most, in any role. */
  gameBan: LcTierListChampion[] | null;
  /** All champions, the highest win rate first. */
  tierListStats: LcTierListChampion[] | null;
  /** The champion that our editors recommend for the role. */
  metaPick: LcChampionRecord | null;
  /** The champions that win most in the player's role. */
  roleBan: LcTierListChampion[] | null;
  /** Never filled: counter picks lie with each enemy's champion. */
  counterPicks: null;
  championCombos: ChampionComboFragment[] | null;
  playingAgainst: LcPlayingAgainst[] | null;
  gamePlan: LcChampionGuideFragment[] | null;
  importedBuild: LcImportStatus | null;
  activeChallenges: LolPlayerChallengeFragment[] | null;
  recommendedChallenges: LolChallengeFragment[] | null;
  buildLoading: boolean;
  gameSettings: LcGameSettings | null;
}

/** Only the options for Summoner's Rift have a `runesPath` and a `mythicItem`. */
export type LcBuildOption = LcDesktopBuild & Partial<LcDesktopBuildOption>;

export interface LcQueueRank {
  tier: LolSummonerRank;
  division: number | null;
}

/** The player's games with or against one champion. */
export interface LcChampionRecord extends ChampionMatchupsFragment {
  tier?: TierLevel | null;
}

/** With the champion's rates among all players. */
export interface LcChampionRecordWithRates extends LcChampionRecord {
  winRate?: number | null;
  pickRate?: number | null;
}

/** A champion in its most played role. */
export interface LcTierListChampion {
  championId: number;
  role?: Rolename | null;
  winRate?: number | null;
  pickRate?: number | null;
  banRate?: number | null;
  tier: TierLevel | null;
}

/** Advice for the player's champion against one enemy champion, both named by their slugs. */
export interface LcPlayingAgainst {
  champion: string;
  vsChampion: string;
  matchups: ChampionsMatchupsFragment[];
  championWinLaneAdvices: ChampionWinLaneAdvicesFragment[] | null;
}

/** How the last import into the game client went. */
export interface LcImportStatus {
  buildId: LcDesktopBuild['id'];
  runesStatus: LcuRunesImportStatus;
  spellsStatus: LcuSpellsImportStatus;
  gameItemsStatus: LcuGameItemsImportStatus;
}

export type LcGameSettings = Pick<
  GameClientSettings,
  'summonerSpell1Hotkey' | 'summonerSpell2Hotkey' | 'windowMode'
>;
