// What the running game tells of itself, in its own words.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { PlayerScores } from '../overlay/players-info';

/** The app asks only for the first, which holds all the others. */
export const RiotLcuGameInternalApiEndPoint = {
  ALL_GAME_DATA: '/liveclientdata/allgamedata',
  ACTIVE_PLAYER_NAME: '/liveclientdata/activeplayername',
  PLAYER_LIST: '/liveclientdata/playerlist',
  GAME_STATS: '/liveclientdata/gamestats',
  PLAYER_ITEMS: '/liveclientdata/playeritems',
  PLAYER_SCORES: '/liveclientdata/playerscores',
  PLAYER_SUMMONER_SPELLS: '/liveclientdata/playersummonerspells',
  PLAYER_MAIN_RUNES: '/liveclientdata/playermainrunes',
  ACTIVE_PLAYER_RUNES: '/liveclientdata/activeplayerrunes',
  EVENT_DATA: '/liveclientdata/eventdata',
  ACTIVE_PLAYER: '/liveclientdata/activeplayer',
  ACTIVE_PLAYER_ABILITIES: '/liveclientdata/activeplayerabilities',
} as const;

/** The two sides of the map: `ORDER` has the base at the bottom left. */
export type TeamSide = 'ORDER' | 'CHAOS';

export interface LiveRune {
  id: number;
  displayName?: string;
}

export type LiveRunes = Partial<Record<'keystone' | 'primaryRuneTree' | 'secondaryRuneTree', LiveRune>>;

export type LiveSummonerSpells = Partial<
  Record<'summonerSpellOne' | 'summonerSpellTwo', { displayName: string; rawDisplayName: string }>
>;

export interface LiveApiItem {
  canUse: boolean;
  consumable: boolean;
  count: number;
  displayName: string;
  itemID: number;
  price: number;
  slot: number;
}

export interface LiveApiPlayer {
  /** Empty for one whom the game's streamer mode hides. */
  riotId: string;
  /** The champion's name for a hidden player. */
  summonerName: string;
  isBot?: boolean;
  /** In the player's language. */
  championName: string;
  rawChampionName?: string;
  /**
   * Names the true champion, whatever he looks like: `game_character_skin_displayname_Gnar_1`, and in his first skin
   * `game_character_displayname_Gnar`.
   */
  rawSkinName?: string;
  isDead: boolean;
  level: number;
  team: TeamSide;
  position: string;
  items: LiveApiItem[];
  scores?: Partial<PlayerScores>;
  runes?: LiveRunes;
  summonerSpells?: LiveSummonerSpells;
}

/** The player at this computer. */
export interface LiveApiActivePlayer {
  riotId: string;
  summonerName: string;
  currentGold: number;
  level: number;
  abilities?: Nullable<Record<string, Nullable<{ abilityLevel?: number; id?: string }>>>;
  fullRunes?: Nullable<{ generalRunes?: Nullable<LiveRune[]> }>;
}

export interface LiveApiEvent {
  EventID: number;
  EventName: string;
  EventTime: number;
  KillerName?: string;
  VictimName?: string;
  Assisters?: string[];
  Recipient?: string;
  KillStreak?: number | string;
  /** "True" or "False". */
  Stolen?: string;
  TurretKilled?: string;
  InhibKilled?: string;
}

export interface LiveGameData {
  /** In seconds. */
  gameTime: number;
  gameMode?: string;
}

/** One answer of the game, in which every player has the true champion and no part of one is an error text. */
export interface LolLiveData {
  activePlayer: LiveApiActivePlayer;
  allPlayers: LiveApiPlayer[];
  gameData: LiveGameData;
  /** Everything since the game began. */
  events?: { Events?: LiveApiEvent[] };
}
