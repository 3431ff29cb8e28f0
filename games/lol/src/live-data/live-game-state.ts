import type { Rolename, SkillKey, TeamKind } from '../api/dynamic/enums.generated';
import type { GameClientSettings } from '../client/game-settings';
import type { PlayerScores } from '../overlay/players-info';
import type { LiveGameEvent } from './game-events';
import type { LiveGameData, LiveRunes, LiveSummonerSpells, TeamSide } from './live-client-data';
import type { LiveOverlayEvent } from './overlay-events';
import type { JungleCamps, LiveDamageStats } from './provider-data';

/** The player at this computer. */
export interface LiveActivePlayer {
  /** Empty in Arena, which has no runes. */
  generalRunesIds?: number[];
  riotId: string;
  gameName: string;
  currentGold: number;
  level: number;
  abilities: Partial<Record<SkillKey, { abilityLevel: number; id?: string }>>;
  /** Always `BLUE`. */
  team: TeamKind;
  teamSide: TeamSide;
  /** Always 0: the streaks are in the timeline. */
  killStreak: number;
}

export interface LivePlayerItem {
  canUse: boolean;
  consumable: boolean;
  count: number;
  slot: number;
  displayName: string;
  itemId: number;
  /** The price of one piece, with its components. */
  totalCost: number;
  isCoreItem: boolean;
  shouldShowNotification: boolean;
}

export interface LivePlayer {
  championSlug: string;
  runes?: LiveRunes;
  summonerSpells?: LiveSummonerSpells;
  /** In lower case, in the player's language. */
  championName: string;
  /** Both are empty for a human whom the client state does not list. */
  riotId: string;
  /**
   * The name in this state's events. A hidden player has no `riotId`, and goes by the champion's name; who shares a
   * name with another has his tag line in it.
   */
  gameName: string;
  isBot: boolean;
  isDead: boolean;
  level: number;
  /** `BLUE` is the user's team, whichever side of the map it has. */
  team: TeamKind;
  teamSide: TeamSide;
  scores: PlayerScores;
  /** Null in the middle and bottom lanes too, whose names differ in the game: fall back on the client's role. */
  position?: Rolename | null;
  items: LivePlayerItem[];
  /** The place in the game's list, from 0. A rearranged scoreboard doesn't change it. */
  orderIndex: number;
}

export interface LiveGameNormalizedData {
  activePlayer: LiveActivePlayer;
  gameData: LiveGameData;
  players: LivePlayer[];
  gameEvents: LiveGameEvent[];
}

/** A member is there only once it has been earned. */
export interface LivePlayerObjectiveStats {
  firstTowerKill?: true;
  firstTowerAssist?: true;
  firstInhibitorKill?: true;
  firstInhibitorAssist?: true;
  firstDargonKill?: true;
  firstBaronKill?: true;
  firstBloodKill?: true;
  firstBloodAssist?: true;
  dragonKills?: number;
  baronKills?: number;
  riftHeraldKills?: number;
}

/** By the names in the game's events, which are no Riot IDs: see `findPlayerByEventName`. */
export type ByEventName<Value> = Record<string, Value>;

export interface LiveGameState extends LiveGameNormalizedData {
  gameSettings?: GameClientSettings | null;
  jungleCamps: JungleCamps;
  /** `cs` is the provider's exact creep score, and 0 without a provider; the game's own moves in tens. */
  activePlayerStats: { cs: number };
  overlayEvents: LiveOverlayEvent[];
  stats: ByEventName<LivePlayerObjectiveStats>;
}

export interface LiveTimelinePlayer extends Pick<LivePlayer, 'riotId' | 'gameName' | 'level' | 'orderIndex'> {
  /** Item ids. */
  items: number[];
  creepScore: number;
}

export interface LiveGameTimelineEntry {
  /** By the active player since the entry before; never below 0. */
  gainedGold: number;
  /** Champion kills since the last death. */
  killSpree: ByEventName<number>;
  /** The streak that the last death ended. */
  prevKillSpree: ByEventName<number>;
  totalKills: number;
  gameTime: number;
  players: LiveTimelinePlayer[];
  activePlayer: Pick<LiveActivePlayer, 'riotId' | 'gameName' | 'level' | 'currentGold'>;
  /** Running totals. */
  damageStats: LiveDamageStats;
}

/** About one entry a second, by game time to five decimals, in the order in which they were written. */
export type LiveGameTimeline = ReadonlyMap<number, LiveGameTimelineEntry>;
