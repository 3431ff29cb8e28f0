// What the platform's game events provider reports of a match: figures that the game's own API does not tell.

import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

/** What the provider can report of LoL and of TFT. */
export const OwLiveGameFeatures = {
  SUMMONER_INFO: 'summoner_info',
  GAMEMODE: 'gameMode',
  TEAMS: 'teams',
  MATCHSTATE: 'matchState',
  KILL: 'kill',
  DEATH: 'death',
  RESPAWN: 'respawn',
  ASSIST: 'assist',
  MINIONS: 'minions',
  LEVEL: 'level',
  ABILITIES: 'abilities',
  ANNOUNCER: 'announcer',
  CHAT: 'chat',
  COUNTERS: 'counters',
  MATCH_INFO: 'match_info',
  DAMAGE: 'damage',
  HEAL: 'heal',
  LIVE_CLIENT_DATA: 'live_client_data',
  JUNGLE_CAMPS: 'jungle_camps',
  TEAM_FRAMES: 'team_frames',
  GOLD: 'gold',
  AUGMENTS: 'augments',
  BOARD: 'board',
  BENCH: 'bench',
  ROSTER: 'roster',
  STORE: 'store',
  ME: 'me',
  GAME_INFO: 'game_info',
} as const;
export type OwLiveGameFeatures = EnumValue<typeof OwLiveGameFeatures>;

export const LiveGameDamageStatsType = {
  PHYSICAL_DAMAGE_DEALT_PLAYER: 'physical_damage_dealt_player',
  MAGIC_DAMAGE_DEALT_PLAYER: 'magic_damage_dealt_player',
  TRUE_DAMAGE_DEALT_PLAYER: 'true_damage_dealt_player',
  PHYSICAL_DAMAGE_DEALT_TO_CHAMPIONS: 'physical_damage_dealt_to_champions',
  MAGIC_DAMAGE_DEALT_TO_CHAMPIONS: 'magic_damage_dealt_to_champions',
  TRUE_DAMAGE_DEALT_TO_CHAMPIONS: 'true_damage_dealt_to_champions',
  PHYSICAL_DAMAGE_TAKEN: 'physical_damage_taken',
  MAGIC_DAMAGE_TAKEN: 'magic_damage_taken',
  TRUE_DAMAGE_TAKEN: 'true_damage_taken',
  TOTAL_DAMAGE_DEALT: 'total_damage_dealt',
  TOTAL_DAMAGE_DEALT_TO_CHAMPIONS: 'total_damage_dealt_to_champions',
  TOTAL_DAMAGE_TAKEN: 'total_damage_taken',
  TOTAL_DAMAGE_DEALT_TO_BUILDINGS: 'total_damage_dealt_to_buildings',
  TOTAL_DAMAGE_DEALT_TO_TURRETS: 'total_damage_dealt_to_turrets',
  TOTAL_DAMAGE_DEALT_TO_OBJECTIVES: 'total_damage_dealt_to_objectives',
  TOTAL_DAMAGE_SELF_MITIGATED: 'total_damage_self_mitigated',
  TOTAL_DAMAGE_SHIELDED_ON_TEAMMATES: 'total_damage_shielded_on_teammates',
  TOTAL_HEAL: 'total_heal',
  TOTAL_HEAL_ON_TEAMMATES: 'total_heal_on_teammates',
  TOTAL_UNITS_HEALED: 'total_units_healed',
} as const;
export type LiveGameDamageStatsType = EnumValue<typeof LiveGameDamageStatsType>;

/** The damage that the player at this computer has done and taken. */
export type LiveDamageStats = Partial<Record<LiveGameDamageStatsType, number>>;

/** A place in the jungle where monsters return some time after they were slain. Passed on as it was reported. */
export interface JungleCamp {
  name: string;
  alive?: boolean;
  vision?: boolean;
  icon_status?: string;
}

/** By the camp's name. */
export type JungleCamps = Record<string, JungleCamp>;
