import { setting, type SettingDefaults, type SettingKey } from '@corvantile/framework/keys';
import type { SettingsAccessor } from '../../../desktop/bridge/page-globals';
import {
  DEFAULT_OPEN_AT_LOGIN,
  DEFAULT_TOGGLE_MAIN_WINDOW_SHORTCUT,
} from '../../../desktop/desktop-default-settings';
import { DEFAULT_LANGUAGE, type SupportedLanguage } from '../../i18n/languages';
import { getDesktopBridge, getDesktopBridgeElectron } from '../../utils/desktop-bridge';
import type { EnumValue } from '../../utils/enums';
import { createDict, objectKeys } from '../../utils/object';
import type { AbTestKey } from '../analytics.types';
import type { HotkeyOverrides } from '../hotkeys';

/** What the user has changed in the overlay page of a manifest-driven game. */
export interface OverlayDocumentSettings {
  hotkeys?: HotkeyOverrides;
}

/**
 * Settings of the whole app. The texts are field names in users' settings files and never change.
 * Not all do something here: some, such as `SHOW_NOTIFICATIONS`, only the web app reads.
 */
export const CommonSettingsKey = {
  ADS_REFRESH_LAST_TIME: setting<number | null>('ads-refresh-last-time'),
  HARDWARE_ACCELERATION_IS_ENABLED: setting<boolean>('hardware-acceleration-is-enabled'),
  APP_EXEC_PATH_FIXED: setting<boolean>('app-exec-path-fixed'),
  DEFAULT_SETTINGS_FILTERED: setting<boolean>('default-settings-filtered'),
  DEFAULT_GAME: setting<string | null>('default-game'),
  SHOW_NOTIFICATIONS: setting<boolean>('show-notifications'),
  LANGUAGE: setting<SupportedLanguage>('language'),
  OPEN_AT_LOGIN: setting<boolean>('open-at-login'),
  TOGGLE_MAIN_WINDOW_SHORTCUT: setting<string>('toggle-main-window-shortcut'),
  /** The pages' own; the desktop keeps window bounds in the local store. */
  WINDOW_SIZE_AND_POSITION: setting<unknown>('window-size-and-position'),
  /** Stays null: credentials belong in the encrypted store, never in the plain settings file. */
  ACCESS_TOKEN: setting<null>('access-token'),
  OVERWOLF_APP_DOWNLOADED: setting<boolean>('overwolf-app-downloaded'),
  OVERWOLF_APP_DOWNLOADED_LAST_NOTIFICATION_DATE: setting<string | number | null>(
    'overwolf-app-downloaded-last-notification-date',
  ),
  OVERWOLF_APP_LAST_KNOWN_VERSION: setting<string | null>('overwolf-app-last-known-version'),
  OVERWOLF_APP_LAST_APP_SIZE_CONFIG: setting<unknown>('overwolf-app-last-app-size-config'),
  AB_TEST_GROUP: setting<AbTestKey | null>('ab-test-group'),
  LAST_ACTIVE_WINDOW: setting<string | null>('last-active-window'),
  LAST_ACTIVE_GAME: setting<string | null>('last-active-game'),
  DEVTOOLS_ENABLED_ELECTRON: setting<boolean>('devtools-enabled-electron'),
  DEFAULT_APP_WINDOW_WIDTH: setting<number>('default-app-window-width'),
  DEFAULT_APP_WINDOW_HEIGHT: setting<number | null>('default-app-window-height'),
  HOTKEY_OVERRIDES: setting<HotkeyOverrides>('hotkey-overrides'),
} as const;

export const CommonSettingsDefaultValues: SettingDefaults<typeof CommonSettingsKey> = {
  ADS_REFRESH_LAST_TIME: null,
  HARDWARE_ACCELERATION_IS_ENABLED: false,
  APP_EXEC_PATH_FIXED: false,
  DEFAULT_SETTINGS_FILTERED: false,
  DEFAULT_GAME: null,
  SHOW_NOTIFICATIONS: true,
  LANGUAGE: DEFAULT_LANGUAGE,
  OPEN_AT_LOGIN: DEFAULT_OPEN_AT_LOGIN,
  TOGGLE_MAIN_WINDOW_SHORTCUT: DEFAULT_TOGGLE_MAIN_WINDOW_SHORTCUT,
  WINDOW_SIZE_AND_POSITION: null,
  ACCESS_TOKEN: null,
  OVERWOLF_APP_DOWNLOADED: false,
  OVERWOLF_APP_DOWNLOADED_LAST_NOTIFICATION_DATE: null,
  OVERWOLF_APP_LAST_KNOWN_VERSION: null,
  OVERWOLF_APP_LAST_APP_SIZE_CONFIG: null,
  AB_TEST_GROUP: null,
  LAST_ACTIVE_WINDOW: null,
  LAST_ACTIVE_GAME: null,
  DEVTOOLS_ENABLED_ELECTRON: false,
  DEFAULT_APP_WINDOW_WIDTH: 1752,
  DEFAULT_APP_WINDOW_HEIGHT: null,
  HOTKEY_OVERRIDES: {},
};

/** Settings that each manifest-driven game has for itself. Its manifest may bring other defaults. */
export const NGFSettingsKey = {
  MOVE_TO_SECONDARY_DISPLAY_ON_GAME_LAUNCH_ENABLED: setting<boolean>(
    'MOVE_TO_SECONDARY_DISPLAY_ON_GAME_LAUNCH_ENABLED',
  ),
  RESTORE_WINDOW_ON_GAME_LAUNCH_ENABLED: setting<boolean>('RESTORE_WINDOW_ON_GAME_LAUNCH_ENABLED'),
  IN_GAME_OVERLAY_ENABLED: setting<boolean>('IN_GAME_OVERLAY_ENABLED'),
  /** The web-app path of the build that the user follows. */
  TRACKING_BUILD: setting<string | null>('TRACKING_BUILD'),
  /** The web-app path shown at game start when no build is tracked. */
  LAST_VIEWED_BUILD: setting<string | null>('LAST_VIEWED_BUILD'),
  GAME_WINDOW_OCR_ENABLED: setting<boolean>('GAME_WINDOW_OCR_ENABLED'),
  OL_DOCUMENT_SETTINGS: setting<OverlayDocumentSettings | null>('ngf-ol-document-settings'),
} as const;

export const NGFSettingsDefaultValues: SettingDefaults<typeof NGFSettingsKey> = {
  MOVE_TO_SECONDARY_DISPLAY_ON_GAME_LAUNCH_ENABLED: true,
  RESTORE_WINDOW_ON_GAME_LAUNCH_ENABLED: true,
  IN_GAME_OVERLAY_ENABLED: true,
  TRACKING_BUILD: null,
  LAST_VIEWED_BUILD: null,
  GAME_WINDOW_OCR_ENABLED: true,
  OL_DOCUMENT_SETTINGS: null,
};

/** The entries of a manifest's `features`; each enabled one starts a controller. */
export const NGFGameFeaturesKey = {
  GAME_START_WINDOW_FLOW: 'GAME_START_WINDOW_FLOW',
  IN_GAME_OVERLAY: 'IN_GAME_OVERLAY',
  GAME_START_SHOW_BUILDS: 'GAME_START_SHOW_BUILDS',
  GAME_WINDOW_OCR: 'GAME_WINDOW_OCR',
  GEP_EVENTS_UPLOAD: 'GEP_EVENTS_UPLOAD',
} as const;
export type NGFGameFeaturesKey = EnumValue<typeof NGFGameFeaturesKey>;

/** A table's defaults under their stored keys, the form in which the settings service and manifests hold them. */
export function defaultsByStoredKey<Table extends Readonly<Record<string, SettingKey>>>(
  table: Table,
  defaults: NoInfer<SettingDefaults<Table>>,
): Record<string, unknown> {
  return createDict<unknown>(
    Object.fromEntries(objectKeys(table).map((name) => [table[name], defaults[name]])),
  );
}

/** For pages of the earlier extension edition. */
export function getCommonDesktopSettings(): SettingsAccessor | undefined {
  return getDesktopBridge().settingsV2?.();
}

/** For pages; fails outside the desktop app. */
export function getCommonDesktopSettingsElectron(): SettingsAccessor | undefined {
  return getDesktopBridgeElectron().settingsV2?.();
}
