import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Rolename } from '../api/dynamic/enums.generated';
import type {
  LolLcArenaChampionsListQuery,
  LolLcArenaSynergiesListQuery,
  LolLcMatchupInsights,
} from '../api/dynamic/operations.generated';
import type { ChampionDataFragment } from '../api/static/operations.generated';
import type { LcBuildsGroup } from '../rules/builds/lc-builds';
import type { EntryOf } from '../rules/content';
import { LCStep, type LcuFlowSessionPhase } from '../types/game-flow';
import type { LcBuildOption, LcPlayer } from './lc-player';
import type { LcAramStats, LcTeamMember } from './lc-team';

export type LcArenaChampion = EntryOf<
  NonNullable<LolLcArenaChampionsListQuery['lol']>['arenaChampionsList'],
  'items'
>;
/** Arena is played in pairs; a synergy is two champions who do well together. */
export type LcArenaSynergy = EntryOf<
  NonNullable<LolLcArenaSynergiesListQuery['lol']>['arenaSynergiesList'],
  'items'
>;
export type LcMatchupInsights = NonNullable<
  NonNullable<NonNullable<LolLcMatchupInsights['lol']>['champion']>['matchupInsights']
>;

/**
 * What the live companion shows about the match that is being prepared, is running or has just ended.
 * One service owns the record; everybody else holds copies. The web app reads it by these names.
 */
export interface LcState {
  arenaChampionsList: LcArenaChampion[] | null;
  /** The best partners for the champion of the player's partner. */
  arenaAllyChampionSynergies: LcArenaSynergy[] | null;
  arenaTopSynergies: LcArenaSynergy[] | null;
  /** How much each ally and enemy changes the win rate of the player's champion. */
  matchupInsights: LcMatchupInsights | null;
  lcStep: LCStep;
  gamePhase: LiveCompanionGamePhase;
  /** Filled for TFT only. */
  flowPhase: LcuFlowSessionPhase | null;
  matchId: number | null;
  queueType: GameQueueType | null;
  isTFTGameMode: boolean;
  unknownQueueSetToDefault: boolean;
  isPracticeGame: boolean;
  /** Null while the client has named no queue. */
  isGameSupported: boolean | null;
  player: LcPlayer;
  /** Both teams are in the client's order. */
  alliesTeam: LcTeamMember[];
  enemiesTeam: LcTeamMember[];
  bans: LcBans;
  /** In ARAM, the champions that the team may swap for. */
  benchChampions: LcBenchChampion[] | null;
  quickPlayChampionsSlots: LcQuickPlaySlot[] | null;
}

export interface LcBans {
  allies: ChampionDataFragment[];
  enemies: ChampionDataFragment[];
}

export interface LcBenchChampion {
  championSlug: string;
  aramStats: LcAramStats | null;
}

/** A champion chosen in the lobby, with its builds for Summoner's Rift. */
export interface LcQuickPlaySlot extends LcBuildsGroup<LcBuildOption> {
  championId: number;
  role: Rolename;
}

/** Shared: copy it deeply before changing anything. */
export const INITIAL_LC_STATE: LcState = {
  arenaChampionsList: null,
  arenaAllyChampionSynergies: null,
  arenaTopSynergies: null,
  matchupInsights: null,
  lcStep: LCStep.HOME,
  gamePhase: LiveCompanionGamePhase.INITIAL,
  flowPhase: null,
  matchId: null,
  queueType: null,
  isTFTGameMode: false,
  unknownQueueSetToDefault: false,
  isPracticeGame: false,
  isGameSupported: true,
  player: {
    summonerRegion: null,
    riotId: null,
    championId: null,
    championSlug: null,
    queueRank: null,
    role: null,
    defaultBuilds: null,
    buildOptions: null,
    matchesHistory: null,
    skillToFocus: null,
    pocketPick: null,
    performancePick: null,
    poorPerformanceBan: null,
    gameBan: null,
    tierListStats: null,
    metaPick: null,
    roleBan: null,
    counterPicks: null,
    championCombos: null,
    playingAgainst: null,
    gamePlan: null,
    importedBuild: null,
    activeChallenges: null,
    recommendedChallenges: null,
    buildLoading: false,
    gameSettings: null,
  },
  alliesTeam: [],
  enemiesTeam: [],
  bans: { allies: [], enemies: [] },
  benchChampions: null,
  quickPlayChampionsSlots: null,
};
