// What the overlay's widgets are given: the records, and at the end the table of their events.
// The result of a call arrives without its null members, so every member that can be null is also optional.

import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { event } from '@corvantile/framework/keys';
import type { Rolename, SummonerTier, TeamKind } from '../api/dynamic/enums.generated';
import type {
  LolChampionAbilityBySlug,
  LolGameItems,
  LolPerks,
  LolSummonerSpellBySlug,
} from '../api/static/operations.generated';
import type { InGameBuildImportRequest } from '../live-companion/build-import-request';
import type { LcTeamMember } from '../live-companion/lc-team';
import type { LcChampionAbility, LcPerk, LcSummonerSpell } from '../live-companion/static-data';
import type { LiveActivePlayer, LivePlayer, LivePlayerItem } from '../live-data/live-game-state';
import type { LcDesktopBuild } from '../rules/builds/lc-builds';
import type { ConnectedLcChampion } from '../rules/champions/champions';
import type { ConnectedChampionCombo } from '../rules/champions/combos';
import type { SpecificMatchupAdvice, WinLaneAdvicesByRole } from '../rules/champions/matchup-advice';
import type { Dict, SlugAndName } from '../rules/content';
import type { CommonGameItem, LolGameItem } from '../rules/items/items';
import type { SummonerMatchInfo } from '../rules/match/summoner-match-info';
import type { TeamPowerSpikeLevels } from '../rules/match/team-strength';
import type { PerformanceTrackerSlug } from '../types/desktop/settings.types';
import type { PlayerInfo, PlayerScores } from './players-info';

export interface OverlayUserData {
  isAuth: boolean;
}

/** Who plays what, and our advice. Changes with the live companion's state, so rarely during a match. */
export interface GeneralMatchData {
  queueType?: GameQueueType | null;
  currentPlayerRole?: Rolename | null;
  currentPlayerChampionSlug?: string | null;
  currentRiotId?: string | null;
  /** The enemy in the player's own role. */
  currentPlayerRoleOpponent?: LcTeamMember | null;
  /** Both are null while the player's region is unknown. */
  alliesSummonersMatchInfo?: SummonerMatchInfo[] | null;
  enemiesSummonersMatchInfo?: SummonerMatchInfo[] | null;
  /** The physical share of the team's damage, in percent. */
  alliesTeamAdDamage?: number | null;
  enemiesTeamAdDamage?: number | null;
  alliesTeamPowerSpikes?: TeamPowerSpikeLevels | null;
  enemiesTeamPowerSpikes?: TeamPowerSpikeLevels | null;
  /** Both are null rather than empty. */
  matchupTipsByEnemyChampionAndRole?: SpecificMatchupAdvice[] | null;
  winLaneAdvicesByEnemyChampionAndRole?: WinLaneAdvicesByRole[] | null;
  enemyTeamRoleByChampionSlugMap: Dict<Rolename>;
}

export type OverlayPlayerInfo = PlayerInfo<LivePlayer>;

/** By the champion's slug as the live companion spells it; see also `findPlayerInfo`. */
export type PlayersInfo = Dict<OverlayPlayerInfo>;

/** What each team's items cost. `BLUE` is the user's team. */
export type TeamsNetWorth = Record<TeamKind, number>;

/** The scoreboard. Like the next four records it comes with every poll of the game, about once a second. */
export interface InGameMatchData {
  playersInfo: PlayersInfo;
  teamsNetWorth: TeamsNetWorth;
}

export interface SummonerMatchData {
  /** Absent for hidden players. */
  summoner?: { riotId: string };
  rolename?: Rolename;
  champion?: SlugAndName | null;
}

export interface GoldDifferenceData {
  alliesTeam: SummonerMatchData[];
  enemiesTeam: SummonerMatchData[];
  playersInfo: PlayersInfo;
}

/** The page works out which item is next, and how much gold is missing. */
export interface GoldToNextItemData {
  /** The last import into the game client, whether it succeeded or not. */
  build: InGameBuildImportRequest;
  /** The player's inventory. */
  items: LivePlayerItem[];
  playerScores: PlayerScores;
  playerRole?: Rolename | null;
  /** Not rounded. */
  currentGold: number;
  /** The whole catalogue. */
  gameItems: readonly LolGameItem[];
  /** Those of the build when the game does not tell them. Empty in Mayhem, where runes have no effect. */
  playerRunesIds: number[];
  /** In seconds. */
  gameTime: number;
  /** The bot lane's quest moves the boots out of the inventory, so that the game no longer lists them. */
  adcBootsQuestComplete: boolean;
}

export interface PerformanceTracker {
  slug: PerformanceTrackerSlug;
  isVisible: boolean;
  /** From 0. */
  order: number;
  /** Null in place of 0, like the goal. */
  value?: number | null;
  /** The average of the chosen tier, in the player's role and on their champion. */
  goalValue?: number | null;
  /** The decimals of value and goal. */
  precision: number;
  isComparisonActive: boolean;
}

/** While the averages load, there is neither a list nor a tier. */
export interface PerformanceTrackerData {
  isLoading: boolean;
  trackersList?: PerformanceTracker[] | null;
  tier?: SummonerTier | null;
}

/** Sent when it changes, and with every poll while an ability point is free. */
export interface SkillHighlighterData {
  build: LcDesktopBuild;
  level: number;
  abilities: LiveActivePlayer['abilities'];
}

/** The answer, or null when the request failed; then an error slot that is always empty. */
export type StaticContentAnswer<Query> = Promise<[result: Query | null, error: null]>;

/** For tooltips about what the dictionaries lack. Each call is one request, without a retry or a cache. */
export interface RichTextLoaders {
  fetchChampionAbilityBySlug(slug: string): StaticContentAnswer<LolChampionAbilityBySlug>;
  fetchGameItems(): StaticContentAnswer<LolGameItems>;
  fetchChampionPerks(): StaticContentAnswer<LolPerks>;
  fetchSummonerSpellByRiotId(riotId: string | number): StaticContentAnswer<LolSummonerSpellBySlug>;
}

/** What the names inside a text of advice refer to. */
export interface RichTextStaticData {
  /** By the slug in lower case. */
  championBySlug: Dict<ConnectedLcChampion>;
  championAbilityBySlug: Dict<LcChampionAbility>;
  gameItemsByRiotId: Dict<CommonGameItem>;
  /** Both are empty until they are loaded. */
  perksByRiotId: Dict<LcPerk>;
  summonerSpellsBySlug: Dict<LcSummonerSpell>;
}

/** The game's content, as its event carries it. */
export interface StaticMatchData {
  richTextStaticData: RichTextStaticData;
  /** By the champion's slug; fills as the combos of the match's champions arrive. */
  championsCombosDict: Dict<readonly ConnectedChampionCombo[]>;
  /** The same as `richTextStaticData.championBySlug`. */
  championsDictBySlug: Dict<ConnectedLcChampion>;
}

/** As the getter answers it: functions cannot travel with an event. */
export interface StaticMatchDataWithLoaders extends StaticMatchData {
  richTextStaticData: RichTextStaticData & RichTextLoaders;
}

/**
 * The widgets' data, by name: each record with the event that brings a new one. The page finds them under the same
 * names in its snapshot, and asks for one with `getWidgetData`. A record is whole or null, and no event carries null.
 */
export const WidgetDataEvent = {
  userData: event<[OverlayUserData]>('USER_DATA_CHANGED'),
  generalMatchData: event<[GeneralMatchData]>('GENERAL_DATA_CHANGED'),
  skillHighlighterData: event<[SkillHighlighterData]>('SKILL_HIGHLIGHTER_WIDGET_DATA'),
  inGameMatchData: event<[InGameMatchData]>('IN_GAME_MATCH_DATA_CHANGED'),
  performanceTrackerData: event<[PerformanceTrackerData]>('PERFORMANCE_TRACKER_DATA_CHANGED'),
  goldDifferenceData: event<[GoldDifferenceData]>('GOLD_DIFFERENCE_DATA_CHANGED'),
  goldToNextItemData: event<[GoldToNextItemData]>('GOLD_TO_NEXT_ITEM_WIDGET_DATA'),
} as const;

export type WidgetDataName = keyof typeof WidgetDataEvent;
export type WidgetDataOf<Name extends WidgetDataName> = (typeof WidgetDataEvent)[Name]['__args'][0];
export type AllWidgetData = { [Name in WidgetDataName]: WidgetDataOf<Name> | null };
