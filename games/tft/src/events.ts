/*
 * Defines typed keys that senders and listeners share, each joining an event's name to a tuple of
 * its arguments, so that both ends agree on the payload. One table serves the module's event bus,
 * the other the messages between the main process and the web windows. The search time key is a
 * single object placed in both, so the bus table has to be initialised first. Several payloads
 * allow null, and the recommended compositions also undefined, so listeners must handle an event
 * that brings no data. The name string usually equals the property, but
 * `TFT_MULTIPLE_SCREEN_TOGGLE` has a different one; use the key, not its property name.
 */
import type { LiveCompanionOverallStatus } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import { event } from '@corvantile/framework/keys';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { TftRequestSource } from './api/dynamic/enums.generated';
import type { TftPreGameProfileFragment } from './api/dynamic/operations.generated';
import type {
  TftItemShopItem,
  TftLiveAugments,
  TftMeInfo,
  TftPlayerTagline,
  TftShopChampion,
} from './live-data/records';
import type { TftRecommendedCompositionsData } from './match-help/records';
import type { TftNotificationsStage } from './overlay/notifications';
import type {
  TftDefaultSettings,
  TftNotificationState,
  TftOverlayCommonSettings,
  TftOverlayHotkeyInfo,
  TftOverlayWindowDimensions,
  TftWidgetMaxScales,
  TftWidgetPositions,
  TftWidgetsVisibilitySettings,
} from './overlay/overlay-state';
import type { TftConnectedChampion } from './rules/champions';
import type { GameSet } from './types/game-set';

/**
 * Every field is required, so a sender needs the full Riot ID and the region before it can ask for
 * a refresh. The first three fields match `TftCurrentSummoner`, so a request can be made as `{
 * ...summoner, source }`. `getCurrentSummoner` may answer null, and that has to be ruled out
 * before the spread, since spreading null adds no fields.
 */
export interface TftRefreshProfileRequest {
  /**
   * The part of the Riot ID before the `#`. It doesn't identify a player without `tagLine`, as
   * several players can share a game name.
   */
  gameName: string;
  /**
   * The part after the `#`, held apart from the name. For `Name#TAG` the two fields are `Name` and
   * `TAG`, so code that shows the whole ID has to put the separator back.
   */
  tagLine: string;
  /**
   * Typed with the shared `Region`, the same type that the current summoner carries, so it passes
   * from one to the other without conversion.
   */
  region: Region;
  /**
   * The type comes from the generated API enums, so a new kind of source has to exist there before
   * a sender can name it here.
   */
  source: TftRequestSource;
}

/** The events of the TFT module, by topic. After one without a payload, listeners ask the service for its data. */
export const TftEventBusKeys = {
  // The session
  TFT_REFRESH_PROFILE: event<[TftRefreshProfileRequest]>('TFT_REFRESH_PROFILE'),
  TFT_LC_GAME_SEARCH_TIME_PAST: event<[ms: number]>('TFT_LC_GAME_SEARCH_TIME_PAST'),

  // The set and its data
  TFT_GAME_SET_CHANGED: event<[GameSet]>('TFT_GAME_SET_CHANGED'),
  TFT_GAME_VERSION_CHANGED: event<[majorAndMinor: string | null]>('TFT_GAME_VERSION_CHANGED'),
  TFT_DYNAMIC_DATA_CHANGED: event<[]>('TFT_DYNAMIC_DATA_CHANGED'),
  TFT_STATIC_DATA_CHANGED: event<[]>('TFT_STATIC_DATA_CHANGED'),

  // The players, and advice for the user
  TFT_PRE_GAME_DATA_CHANGED:
    event<[competitors: TftPreGameProfileFragment[] | null]>('TFT_PRE_GAME_DATA_CHANGED'),
  TFT_PRE_GAME_DATA_ERROR: event<[message: string]>('TFT_PRE_GAME_DATA_ERROR'),
  TFT_MATCH_HISTORY_DATA_CHANGED: event<[]>('TFT_MATCH_HISTORY_DATA_CHANGED'),
  TFT_CURRENT_SUMMONER_SPECIFIC_DATA_CHANGED: event<[]>('TFT_CURRENT_SUMMONER_SPECIFIC_DATA_CHANGED'),
  TFT_RECOMMENDED_COMPOSITIONS_DATA_CHANGED: event<[TftRecommendedCompositionsData | null | undefined]>(
    'TFT_RECOMMENDED_COMPOSITIONS_DATA_CHANGED',
  ),
  TFT_RECOMMENDED_COMPOSITIONS_LOADING_CHANGED: event<[isLoading: boolean]>(
    'TFT_RECOMMENDED_COMPOSITIONS_LOADING_CHANGED',
  ),

  // The running match
  TFT_BOARD_CHAMPIONS_CHANGED: event<[TftConnectedChampion[] | null]>('TFT_BOARD_CHAMPIONS_CHANGED'),
  TFT_OWNED_CHAMPIONS_CHANGED: event<[slugs: string[]]>('TFT_OWNED_CHAMPIONS_CHANGED'),
  TFT_SHOP_CHAMPIONS_CHANGED: event<[TftShopChampion[] | null]>('TFT_SHOP_CHAMPIONS_CHANGED'),
  TFT_SHOP_VISIBLE_CHANGED: event<[isVisible: boolean]>('TFT_SHOP_VISIBLE_CHANGED'),
  TFT_MATCH_STATE_CHANGED: event<[isInProgress: boolean]>('TFT_MATCH_STATE_CHANGED'),
  TFT_ITEM_SHOP_ITEMS_CHANGED: event<[TftItemShopItem[] | null]>('TFT_ITEM_SHOP_ITEMS_CHANGED'),
  TFT_AUGMENTS_LIVE_DATA_CHANGED: event<[TftLiveAugments | null]>('TFT_AUGMENTS_LIVE_DATA_CHANGED'),
  TFT_ROUND_REACHED: event<[round: string]>('TFT_ROUND_REACHED'),
  TFT_PLAYERS_TAGLINE: event<[TftPlayerTagline[]]>('TFT_PLAYERS_TAGLINE'),
  TFT_PLAYER_INFO: event<[TftMeInfo]>('TFT_PLAYER_INFO'),

  // The overlay
  TFT_VISIBILITY_SETTINGS_CHANGED: event<[TftWidgetsVisibilitySettings]>('TFT_VISIBILITY_SETTINGS_CHANGED'),
  TFT_DEFAULT_SETTINGS_CHANGED: event<[TftDefaultSettings]>('TFT_DEFAULT_SETTINGS_CHANGED'),
  TFT_COMMON_SETTINGS_CHANGED: event<[TftOverlayCommonSettings]>('TFT_COMMON_SETTINGS_CHANGED'),
  TFT_WIDGET_POSITIONS_CHANGED: event<[TftWidgetPositions]>('TFT_WIDGET_POSITIONS_CHANGED'),
  TFT_OVERLAY_SIZE_CHANGED: event<[TftOverlayWindowDimensions]>('TFT_OVERLAY_SIZE_CHANGED'),
  TFT_OVERLAY_SCALE_CHANGED: event<[scale: number]>('TFT_OVERLAY_SCALE_CHANGED'),
  TFT_WIDGET_MAX_SCALE_CHANGED: event<[TftWidgetMaxScales]>('TFT_WIDGET_MAX_SCALE_CHANGED'),
  TFT_OVERLAY_DRAG_LOCKED_CHANGED: event<[isLocked: boolean]>('TFT_OVERLAY_DRAG_LOCKED_CHANGED'),
  TFT_OVERLAY_TOGGLE_CHANGED: event<[isShown: boolean]>('TFT_OVERLAY_TOGGLE_CHANGED'),
  TFT_OVERLAY_HOTKEY_CHANGED_ELECTRON: event<[TftOverlayHotkeyInfo[]]>('TFT_OVERLAY_HOTKEY_CHANGED_ELECTRON'),
  TFT_NOTIFICATION_STATE_CHANGED: event<[TftNotificationState]>('TFT_NOTIFICATION_STATE_CHANGED'),

  // From the overlay's page
  TFT_NOTIFICATION_RECOMMENDATION_REQUESTED: event<[stage: TftNotificationsStage | null]>(
    'TFT_NOTIFICATION_RECOMMENDATION_REQUESTED',
  ),
  TFT_GUIDE_SELECTED: event<[]>('TFT_GUIDE_SELECTED'),

  // Reserved: nobody sends these
  TFT_OVERLAY_HOTKEY_CHANGED: event<[]>('TFT_OVERLAY_HOTKEY_CHANGED'),
  TFT_GAME_CLOSED: event<[]>('TFT_GAME_CLOSED'),
  TFT_GAME_LAUNCHED: event<[]>('TFT_GAME_LAUNCHED'),
} as const;

/** What passes between the main process and TFT's web windows. No table of the bus: it shares a name with the one above. */
export const TFT_IPC_MESSAGE = {
  TFT_LC_STATE: event<[LcState]>('TFT_LC_STATE'),
  TFT_LC_OVERALL_STATUS: event<[LiveCompanionOverallStatus]>('TFT_LC_OVERALL_STATUS'),
  TFT_LC_GAME_SEARCH_TIME_PAST: TftEventBusKeys.TFT_LC_GAME_SEARCH_TIME_PAST,
  TFT_LC_READY_CHECK_TIME_PAST: event<[ms: number]>('TFT_LC_READY_CHECK_TIME_PAST'),
  TFT_LIVE_COMPANION_STARTED: event<[]>('TFT_LIVE_COMPANION_STARTED'),
  TFT_LIVE_COMPANION_NAVIGATE: event<[path: string]>('TFT_LIVE_COMPANION_NAVIGATE'),
  TFT_CURRENT_DEFAULT_SET_CHANGED: event<[GameSet]>('TFT_CURRENT_DEFAULT_SET_CHANGED'),
  TFT_ACTIVE_GAME_SET_CHANGED: event<[GameSet]>('TFT_ACTIVE_GAME_SET_CHANGED'),

  // From the web app, when the user or somebody else has saved a composition
  TFT_OVERLAY_RELOAD_MY_TEAM_COMPS: event<[]>('TFT_OVERLAY_RELOAD_MY_TEAM_COMPS'),
  TFT_OVERLAY_RELOAD_COMMUNITY_COMPS: event<[]>('TFT_OVERLAY_RELOAD_COMMUNITY_COMPS'),

  // Reserved: nobody sends these
  TFT_MULTIPLE_SCREEN_TOGGLE: event<[]>('tft-multiple-screen-toggle'),
  OVERLAY_ENABLED: event<[]>('OVERLAY_ENABLED'),
} as const;
