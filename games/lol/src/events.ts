import type { LiveCompanionOverallStatus } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { event } from '@corvantile/framework/keys';
import type { SkillKey } from './api/dynamic/enums.generated';
import type { LcuState } from './client/lcu-state';
import type { ArenaAugmentsPickRatesEvent, MayhemAugmentsTiersEvent } from './live-companion/augment-offers';
import type { LcState } from './live-companion/lc-state';
import type { LcPerk, LcStaticDataRecord, LcSummonerSpell } from './live-companion/static-data';
import type { LolLiveData } from './live-data/live-client-data';
import type { LiveGameState } from './live-data/live-game-state';
import type { LiveOverlayEvent } from './live-data/overlay-events';
import type { JungleCamps, LiveDamageStats } from './live-data/provider-data';
import type { ConnectedChampionCombo } from './rules/champions/combos';
import type { Dict } from './rules/content';
import type { LcuFlowSessionPhase } from './types/game-flow';

/** Comes with every change of the client state, so `from` and `to` are mostly equal: ask `isPhaseChanged`. */
export interface LolPhaseChangedEvent {
  /** Absent with the first state, and whenever `PlayersMatch` has come to a new stage. */
  from?: LcuFlowSessionPhase;
  to: LcuFlowSessionPhase;
  state: LcuState;
}

/** How the backend's refresh of a player's profile has ended. */
export interface LolProfileUpdate {
  /** A `FirestoreDocStatus`. */
  status: number;
  region: Region;
  riotId: string;
}

/** The events of the LoL module, by topic. Pages may listen to them, but the main process takes none from a page. */
export const LolEventBusKeys = {
  // The game client
  LOL_GAME_EXIT: event<[GameLaunchedEvent]>('LOL_GAME_EXIT'),
  LOL_GAME_LAUNCHED: event<[GameLaunchedEvent]>('LOL_GAME_LAUNCHED'),
  LOL_LCU_STATE_CHANGED: event<[LcuState]>('LOL_LCU_STATE_CHANGED'),
  LOL_PHASE_CHANGED: event<[LolPhaseChangedEvent]>('LOL_PHASE_CHANGED'),
  LOL_MATCH_BEGUN: event<[]>('LOL_MATCH_BEGUN'),
  LOL_WS_DISCONNECTED: event<[]>('LOL_WS_DISCONNECTED'),
  LOL_WS_CONNECTED: event<[]>('LOL_WS_CONNECTED'),

  // The live companion
  LOL_CHAMPION_COMBOS_LOADED: event<[{ slug: string; combos: readonly ConnectedChampionCombo[] | null }]>(
    'LOL_CHAMPION_COMBOS_LOADED',
  ),
  LOL_PERKS_LOADED: event<[{ perksByRiotId: Dict<LcPerk> }]>('LOL_PERKS_LOADED'),
  LOL_SUMMONER_SPELLS_LOADED: event<[{ summonerSpellsBySlug: Dict<LcSummonerSpell> }]>(
    'LOL_SUMMONER_SPELLS_LOADED',
  ),
  LOL_SUMMONER_STATE_CHANGED: event<[]>('LOL_SUMMONER_STATE_CHANGED'),
  LOL_LC_STATE_CHANGED: event<[LcState]>('LOL_LC_STATE_CHANGED'),
  LOL_LC_STATUS_CHANGED: event<[LiveCompanionOverallStatus]>('LOL_LC_STATUS_CHANGED'),
  LOL_STATIC_DATA: event<[LcStaticDataRecord]>('LOL_STATIC_DATA'),
  LOL_PROFILE_UPDATE: event<[LolProfileUpdate]>('LOL_PROFILE_UPDATE'),

  // Augments
  LOL_ARENA_FIRST_PICKED_PRISMATIC: event<[name: string]>('LOL_ARENA_FIRST_PICKED_PRISMATIC'),
  LOL_ARENA_SHOW_AUGMENTS_PICK_RATES: event<[ArenaAugmentsPickRatesEvent]>(
    'LOL_ARENA_SHOW_AUGMENTS_PICK_RATES',
  ),
  LOL_ARENA_HIDE_AUGMENTS_PICK_RATES: event<[]>('LOL_ARENA_HIDE_AUGMENTS_PICK_RATES'),
  LOL_MAYHEM_SHOW_AUGMENTS_TIERS: event<[MayhemAugmentsTiersEvent]>('LOL_MAYHEM_SHOW_AUGMENTS_TIERS'),
  LOL_MAYHEM_HIDE_AUGMENTS_TIERS: event<[]>('LOL_MAYHEM_HIDE_AUGMENTS_TIERS'),

  // The running game
  LOL_LIVE_DATA: event<[LolLiveData]>('LOL_LIVE_DATA'),
  /** With every answer of a game that the user only watches. */
  LOL_SPECTATED_GAME: event<[]>('LOL_SPECTATED_GAME'),
  LOL_FIRST_LIVE_DATA: event<[LolLiveData]>('LOL_FIRST_LIVE_DATA'),
  LOL_LIVE_DATA_STATE_CHANGED: event<[LiveGameState]>('LOL_LIVE_DATA_STATE_CHANGED'),
  LOL_NEW_EVENTS: event<[LiveOverlayEvent[]]>('LOL_NEW_EVENTS'),
  LOL_NEW_DAMAGE_STATS_DATA: event<[increase: LiveDamageStats]>('LOL_NEW_DAMAGE_STATS_DATA'),
  LOL_CS_INFO: event<[creepScore: number]>('LOL_CS_INFO'),
  LOL_JUNGLE_CAMPS_INFO: event<[changed: JungleCamps]>('LOL_JUNGLE_CAMPS_INFO'),
  LOL_CHAT_MESSAGE: event<[line: string]>('LOL_CHAT_MESSAGE'),

  // The overlay
  LOL_ABILITY_LEVEL_UP_HOTKEY_PRESSED: event<[{ skillKey: SkillKey }]>('LOL_ABILITY_LEVEL_UP_HOTKEY_PRESSED'),

  // Reserved: nobody sends or hears these
  LOL_POST_GAME_DATA_SOURCE_READY: event<[]>('LOL_POST_GAME_DATA_SOURCE_READY'),
  LOL_OBSERVABLE_SUMMONER_DYNAMIC_DATA: event<[]>('LOL_OBSERVABLE_SUMMONER_DYNAMIC_DATA'),
  LOL_OVERLAY_HOTKEY_CHANGED: event<[]>('LOL_OVERLAY_HOTKEY_CHANGED'),
  LOL_ON_TAB_WIDGETS_HOTKEYS_CHANGE: event<[]>('LOL_ON_TAB_WIDGETS_HOTKEYS_CHANGE'),
  DRAGON_KILLED: event<[]>('LOL_DRAGON_KILLED'),
} as const;
