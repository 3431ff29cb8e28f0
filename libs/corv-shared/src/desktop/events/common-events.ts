import { event } from '@corvantile/framework/keys';
import type { AccountData } from '../../common/types/desktop/account.types';
import type { FeaturesMap } from '../../common/types/desktop/feature-flags.types';
import type { HotkeyDefaultsAnnouncement, HotkeyOverrides, HotkeyState } from '../../common/types/hotkeys';
import type { WindowDisplayChangedEvent } from '../types/display';
import type { GameResolution } from '../types/game-window';
import type { GameError } from './game-events';
import type { UserNotification, UserSignal } from './user-delivery-events';

/** The web app's own business: the main process neither sends nor hears these. */
type PagesOnly = unknown[];

/** Events that pages may send to the main process as well as hear from it. */
export const CommonEventBusKeys = {
  GAME_ERRORS_CHANGED: event<[errors: GameError[]]>('GAME_ERRORS_CHANGED'),
  WEB_APP_HAS_BEEN_INITIALIZED: event<PagesOnly>('WEB_APP_HAS_BEEN_INITIALIZED'),
  WEB_APP_ELECTRON_HAS_BEEN_INITIALIZED: event<PagesOnly>('WEB_APP_ELECTRON_HAS_BEEN_INITIALIZED'),
  UPDATE_AVAILABLE_POPUP_INFO: event<[{ visible: boolean; isUpdateInProgress: boolean }]>(
    'UPDATE_AVAILABLE_POPUP_INFO',
  ),
  CHECK_UPDATE_AVAILABLE_POPUP_INFO: event<[]>('CHECK_UPDATE_AVAILABLE_POPUP_INFO'),
  HIDE_UPDATE_AVAILABLE_POPUP: event<PagesOnly>('HIDE_UPDATE_AVAILABLE_POPUP'),
  SAVE_LAST_HISTORY_LOCATION: event<PagesOnly>('SAVE_LAST_HISTORY_LOCATION'),
  APP_FOCUSED: event<[]>('APP_FOCUSED'),
  SYSTEM_IS_IDLE: event<[idleSeconds: number]>('SYSTEM_IS_IDLE'),
  APP_UNFOCUSED: event<PagesOnly>('APP_UNFOCUSED'),
  APP_FOCUS_CHANGED: event<[isFocused: boolean]>('APP_FOCUS_CHANGED'),
  SUMMONER_NAME_DETECTED: event<[{ riotId: string; region: string }]>('SUMMONER_NAME_DETECTED'),
  ACCOUNT_UPDATED_ON_DESKTOP: event<[]>('ACCOUNT_UPDATED_ON_DESKTOP'),
  WINDOW_RELOAD: event<[path?: string]>('WINDOW_RELOAD'),
  SET_GAME_FOLDER_PATH: event<PagesOnly>('SET_GAME_FOLDER_PATH'),
  APP_SETTINGS_SET: event<[{ key: string; data: unknown; game?: string | null }]>('APP_SETTINGS_SET'),
  HOTKEY_CHANGED_ELECTRON: event<[changes: HotkeyOverrides]>('HOTKEY_CHANGED_ELECTRON'),
  HOTKEY_CHANGED_STATE_ELECTRON: event<[states: Record<string, HotkeyState>, game: string]>(
    'HOTKEY_CHANGED_STATE_ELECTRON',
  ),
  NGF_OL_HOTKEY_DEFAULTS_LOADED: event<[HotkeyDefaultsAnnouncement]>('NGF_OL_HOTKEY_DEFAULTS_LOADED'),
  NGF_OCR_FRAME_FLAG_REQUESTED: event<[{ game: string; flag: string; uuid: string }]>(
    'NGF_OCR_FRAME_FLAG_REQUESTED',
  ),
  NGF_OCR_FRAME_FLAG_CANCELLED: event<[{ game: string; uuid: string }]>('NGF_OCR_FRAME_FLAG_CANCELLED'),
  /** `isRestored`: the app has signed in by itself, later than at its start, and the player doesn't wait for it. */
  SIGN_IN: event<[{ accessToken: string; pathToNavigate?: string; isRestored?: boolean }]>('SIGN_IN'),
  SIGN_OUT: event<[pathToNavigate?: string]>('SIGN_OUT'),
  AUTH_ERROR: event<[error: unknown]>('AUTH_ERROR'),
  ON_REFRESH_TOKEN: event<[accessToken: string]>('ON_REFRESH_TOKEN'),
  SENTRY_USER_PARAMS: event<PagesOnly>('SENTRY_USER_PARAMS'),
  ON_NAVIGATE: event<[path: string]>('ON_NAVIGATE'),
  OPEN_GAME_AND_NAVIGATE_TO_URL: event<[{ url: string; game: string }]>('OPEN_GAME_AND_NAVIGATE_TO_URL'),
  CMP_SETTINGS_SET: event<[]>('CMP_SETTINGS_SET'),
  SET_OPEN_AT_LOGIN: event<[openAtLogin: boolean]>('SET_OPEN_AT_LOGIN'),
  RESET_APP_SETTINGS: event<[]>('RESET_APP_SETTINGS'),
  ACCOUNT_DATA_CHANGED: event<[account: AccountData | null]>('ACCOUNT_DATA_CHANGED'),
  LANGUAGE_CHANGED: event<[language: string]>('LANGUAGE_CHANGED'),
  TRANSLATIONS_LOADED: event<[language: string]>('TRANSLATIONS_LOADED'),
  FEATURE_FLAG_READY: event<[features: FeaturesMap]>('FEATURE_FLAG_READY'),
  FEATURE_FLAG_UPDATED_ELECTRON: event<[features: FeaturesMap]>('FEATURE_FLAG_UPDATED_ELECTRON'),
  OVERLAY_RESOLUTION_CHANGED: event<[GameResolution, game: string]>('OVERLAY_RESOLUTION_CHANGED'),
  WINDOW_DISPLAY_CHANGED: event<[WindowDisplayChangedEvent]>('WINDOW_DISPLAY_CHANGED'),
  WINDOW_MAXIMIZED_CHANGED: event<[{ windowKey: string; isMaximized: boolean }]>('WINDOW_MAXIMIZED_CHANGED'),
  WINDOW_CLOSE_REQUESTED: event<PagesOnly>('WINDOW_CLOSE_REQUESTED'),
  OPEN_DEVTOOLS_ELECTRON: event<[]>('OPEN_DEVTOOLS_ELECTRON'),
  ELECTRON_MIGRATION: event<PagesOnly>('ELECTRON_MIGRATION'),
  USER_NOTIFICATION: event<[notification: UserNotification]>('USER_NOTIFICATION'),
  USER_SIGNAL: event<[signal: UserSignal]>('USER_SIGNAL'),
} as const;
