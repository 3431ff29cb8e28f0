/*
 * Declares the LoL desktop settings as two parallel tables: one gives each setting its stored text
 * and value type, the other its starting value. Both use the same property names, and `typeof
 * LolSettingsKey` ties them together at compile time, so changing a setting's type also affects
 * its default. The small constant groups stand first because the defaults read
 * `TrackerDisplaySetting` and `TrackerLayoutSetting` while the module loads. Some defaults come
 * from `./desktop-default-settings`, the others are written in place. Loading ends with a check
 * over the keys.
 */
import {
  getCommonDesktopSettings,
  getCommonDesktopSettingsElectron,
} from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { assertGameSettingsFormat } from '@corvantile/corv-shared/common/types/desktop/types.asserts';
import type { hPosition } from '@corvantile/corv-shared/common/types/position';
import type { HighlightsAudioSetting, VideoResolution } from '@corvantile/corv-shared/common/types/video';
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { Point } from '@corvantile/framework/geometry';
import { setting, type SettingDefaults } from '@corvantile/framework/keys';
import type { SummonerTier } from '../../api/dynamic/enums.generated';
import * as defaults from './desktop-default-settings';

/**
 * These texts serve twice in the settings: as the property names of the saved visibility record
 * and as the value of the last-changed setting. Renaming one therefore affects data that users
 * already have. Adding one makes the `Record` in the visibility setting demand a further boolean,
 * so the default below stops compiling until it has an entry. A record saved before the addition
 * was written without that entry.
 */
export const PerformanceTrackerSlug = {
  CREEP_SCORE_PER_MINUTE: 'CREEP_SCORE_PER_MINUTE',
  GOLD_PER_MINUTE: 'GOLD_PER_MINUTE',
  KDA: 'KDA',
  WARDS_PER_MINUTE: 'WARDS_PER_MINUTE',
  KILL_PARTICIPATION: 'KILL_PARTICIPATION',
} as const;
/**
 * Shares its name with the constant, which TypeScript allows because values and types live in
 * separate namespaces. One import then gives both `PerformanceTrackerSlug.KDA` and the union of
 * the five texts, and the union follows the constant without a second list to maintain.
 */
export type PerformanceTrackerSlug = EnumValue<typeof PerformanceTrackerSlug>;

/**
 * `as const` keeps the texts as literals. Without it both would widen to `string`, and the layout
 * setting would accept any text at compile time. The tracker starts as `VERTICAL`.
 */
export const TrackerLayoutSetting = {
  VERTICAL: 'VERTICAL',
  HORIZONTAL: 'HORIZONTAL',
} as const;
/**
 * Limits the layout setting at compile time only. Types are gone at run time, so this union by
 * itself does not stop a settings file from holding some other text.
 */
export type TrackerLayoutSetting = EnumValue<typeof TrackerLayoutSetting>;

/**
 * Must stay above `LolSettingsDefaultValues`, which reads `TrackerDisplaySetting.ALWAYS` as soon
 * as the module loads; a `const` that is read before its declaration throws, and the whole module
 * would then fail to load. The member's text is what gets saved, so a renamed text no longer
 * matches the choice of users who saved the old one.
 */
export const TrackerDisplaySetting = {
  ON_TAB_ONLY: 'ON_TAB_ONLY',
  ALWAYS: 'ALWAYS',
  IN_GAME_ONLY: 'IN_GAME_ONLY',
} as const;
/**
 * Derived from the constant, so a fourth display mode is accepted by the setting as soon as it is
 * added above. Code that branches on the mode has to be extended separately.
 */
export type TrackerDisplaySetting = EnumValue<typeof TrackerDisplaySetting>;

/**
 * Key and text differ here, unlike in the tracker constants above:
 * `GameOverviewWidgetTab.STANDINGS` is 'standings' in lower case. Compare with the member's value,
 * not with its key.
 */
export const GameOverviewWidgetTab = {
  STANDINGS: 'standings',
} as const;
/**
 * With a single member this is just the literal 'standings'; it becomes a union once a second tab
 * is added to the constant.
 */
export type GameOverviewWidgetTab = EnumValue<typeof GameOverviewWidgetTab>;

/** In device pixels; null until the widget has been dragged. */
export type SavedWidgetPos = Point | null;

/**
 * Global keys, also when a game is passed. Users' files hold these texts, so their slips stay.
 * Not all do something here: some only the web app reads.
 */
export const LolSettingsKey = {
  LOL_SWAP_SPELLS: setting<boolean>('lol-swap-spells'),
  LOL_AUTO_IMPORT: setting<boolean>('auto-import'),
  LOL_AUTO_IMPORT_RUNES: setting<boolean>('auto-import-runes'),
  LOL_AUTO_IMPORT_ITEMS: setting<boolean>('auto_import-items'),
  LOL_AUTO_IMPORT_SPELLS: setting<boolean>('auto-import-spells'),
  LOL_FLASH_SPELL_POSITION: setting<hPosition>('lol-flash-spell-position'),

  LOL_LC_DISABLE_MULTIPLE_SCREENS: setting<boolean>('lol-lc-disable-multiple-screens'),
  LOL_GAME_FOLDER_PATH: setting<string | null>('lol-game-folder-path'),

  LOL_HIGHLIGHTS_WEEKLY_REPORTER_FIRST_LAUNCH_TIME: setting<number | null>(
    'lol-highlights-weekly-reporter-first-launch-time',
  ),
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAUNCHES_COUNT: setting<number>(
    'lol-highlights-weekly-reporter-launches-count',
  ),
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAST_REPORT_TIME: setting<number | null>(
    'lol-highlights-weekly-reporter-last-report-time',
  ),
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_IS_FIRST_REPORT_CREATED: setting<boolean>(
    'lol-highlights-weekly-reporter-is-first-report-created',
  ),

  LOL_OVERLAY_IS_ENABLED: setting<boolean>('lol-overlay-is-enabled'),
  /** Drives no hotkey, like the widgets' shortcuts below: those come from the manifest and its overrides. */
  LOL_OVERLAY_TOGGLE_SHORTCUT: setting<string>('lol-overlay-toggle-shortcut'),
  LOL_OVERLAY_OPACITY: setting<number>('lol-overlay-opacity'),
  LOL_OVERLAY_SCALE: setting<number>('lol-overlay-scale'),
  LOL_OVERLAY_LOCK_DRAG: setting<boolean>('lol-overlay-lock-drag'),

  LOL_OVERLAY_SKILL_TO_LEARN_IS_ENABLED: setting<boolean>('lol-overlay-skill-to-learn-is-enabled'),
  LOL_OVERLAY_JUNGLE_TIMERS_IS_ENABLED: setting<boolean>('lol-overlay-jungle-timers-is-enabled'),
  LOL_OVERLAY_WELCOME_POPUP_IS_ENABLED: setting<boolean>('lol-overlay-welcome-popup-is-enabled'),
  LOL_OVERLAY_PERFORMANCE_TRACKER_IS_ENABLED: setting<boolean>('lol-overlay-performance-tracker-is-enabled'),
  LOL_OVERLAY_GOLD_DIFFERENCE_IS_ENABLED: setting<boolean>('lol-overlay-gold-difference-is-enabled'),
  LOL_OVERLAY_GOLD_TO_NEXT_ITEM_IS_ENABLED: setting<boolean>('lol-overlay-gold-to-next-item-is-enabled'),

  LOL_OVERLAY_JUNGLE_TIMERS_SCALE: setting<number>('lol-overlay-jungle-timers-scale'),
  LOL_OVERLAY_GOLD_DIFFERENCE_OPACITY: setting<number>('lol-overlay-gold-difference-opacity'),
  LOL_OVERLAY_GOLD_TO_NEXT_ITEM_OPACITY: setting<number>('lol-overlay-gold-to-next-item-opacity'),

  LOL_OVERLAY_PERFORMANCE_TRACKER_WIDGET_POS: setting<SavedWidgetPos>(
    'lol-overlay-performance-tracker-widget-pos',
  ),
  LOL_OVERLAY_GOLD_DIFFERENCE_WIDGET_POS: setting<SavedWidgetPos>('lol-overlay-gold-difference-widget-pos'),
  LOL_OVERLAY_GOLD_TO_NEXT_ITEM_WIDGET_POS: setting<SavedWidgetPos>(
    'lol-overlay-gold-to-next-item-widget-pos',
  ),

  LOL_OVERLAY_TOGGLE_PLAYER_OVERVIEW: setting<boolean>('lol-overlay-toggle-player-overview'),
  LOL_OVERLAY_TOGGLE_PLAYER_OVERVIEW_SHORTCUT: setting<string>('lol-overlay-toggle-player-overview-shortcut'),
  LOL_OVERLAY_TOGGLE_MATCHUP_INFO: setting<boolean>('lol-overlay-toggle-matchup-info'),
  LOL_OVERLAY_TOGGLE_MATCHUP_INFO_SHORTCUT: setting<string>('lol-overlay-toggle-matchup-info-shortcut'),
  LOL_OVERLAY_TOGGLE_GAME_OVERVIEW: setting<boolean>('lol-overlay-toggle-game-overview'),
  LOL_OVERLAY_TOGGLE_GAME_OVERVIEW_SHORTCUT: setting<string>('lol-overlay-toggle-game-overview-shortcut'),
  LOL_OVERLAY_TOGGLE_ITEM_RECOMMENDATION: setting<boolean>('lol-overlay-toggle-item-recommendation'),
  LOL_OVERLAY_TOGGLE_ITEM_RECOMMENDATION_SHORTCUT: setting<string>(
    'lol-overlay-toggle-item-recommendation-shortcut',
  ),
  LOL_OVERLAY_TOGGLE_SETTINGS: setting<boolean>('lol-overlay-toggle-settings'),
  LOL_OVERLAY_TOGGLE_SETTINGS_SHORTCUT: setting<string>('lol-overlay-toggle-settings-shortcut'),
  LOL_OVERLAY_TOGGLE_PERFORMANCE_TRACKER: setting<boolean>('lol-overlay-toggle-performance-tracker'),
  LOL_OVERLAY_TOGGLE_PERFORMANCE_TRACKER_SHORTCUT: setting<string>(
    'lol-overlay-toggle-performance-tracker-shortcut',
  ),

  LOL_OVERLAY_PERFORMANCE_TRACKER_DISPLAY: setting<TrackerDisplaySetting>(
    'lol-overlay-performance-tracker-display',
  ),
  LOL_OVERLAY_PERFORMANCE_TRACKER_LAYOUT: setting<TrackerLayoutSetting>(
    'lol-overlay-performance-tracker-layout',
  ),
  LOL_OVERLAY_PERFORMANCE_TRACKER_OPACITY: setting<number>('lol-overlay-performance-tracker-opacity'),
  /** While null, the tier of the player's rank counts. */
  LOL_OVERLAY_PERFORMANCE_TRACKER_SELECTED_TIER: setting<SummonerTier | null>(
    'lol-overlay-performance-tracker-selected-tire',
  ),
  LOL_OVERLAY_PERFORMANCE_TRACKER_VISIBILITY: setting<Record<PerformanceTrackerSlug, boolean>>(
    'lol-overlay-performance-tracker-visibility',
  ),
  LOL_OVERLAY_PERFORMANCE_TRACKER_LAST_CHANGED: setting<PerformanceTrackerSlug | null>(
    'lol-overlay-performance-tracker-last-changed',
  ),

  LOL_STREAMER_HIDE_MY_NAME: setting<boolean>('lol-streamer-hide-my-name'),
  LOL_STREAMER_HIDE_PLAYER_NAMES: setting<boolean>('lol-streamer-hide-player-names'),
  /** Whether the game's own streamer mode has switched the one above on. */
  LOL_STREAMER_NAMES_HIDDEN_BY_GAME: setting<boolean>('lol-streamer-names-hidden-by-game'),

  LOL_HIGHLIGHTS_IS_ENABLED: setting<boolean>('lol-highlights-is-enabled'),
  LOL_HIGHLIGHTS_CONFIRMED_SETTINGS: setting<boolean>('lol-highlights-confirmed-is-enabled'),
  LOL_HIGHLIGHTS_VIDEO_RESOLUTION: setting<VideoResolution>('lol-highlights-video-resolution'),
  LOL_HIGHLIGHTS_VIDEO_FPS: setting<number>('lol-highlights-video-fps'),
  LOL_HIGHLIGHTS_AUDIO_IS_ENABLED: setting<boolean>('lol-highlights-audio-is-enabled'),
  LOL_HIGHLIGHTS_AUDIO_SETTINGS: setting<HighlightsAudioSetting>('lol-highlights-audio-settings'),
  LOL_HIGHLIGHTS_STORAGE_PATH: setting<string>('lol-highlights-storage-path'),
  /** In megabytes of 1,000,000 bytes. */
  LOL_HIGHLIGHTS_STORAGE_LIMIT: setting<number>('lol-highlights-storage-limit'),
} as const;

/**
 * Entries are matched to settings by property name, not by stored text. The selected tier, for
 * example, is listed as `LOL_OVERLAY_PERFORMANCE_TRACKER_SELECTED_TIER` although its stored text
 * ends in 'tire'. Each key above has an entry here, so add or remove the two together. Null is
 * used only where the key's type allows it and means that nothing has been chosen, measured or
 * dragged yet. Opacities and scales are fractions of 1: the tracker's 0.75 is three quarters
 * opaque, and the jungle timers' 0.9 is nine tenths of full size.
 */
export const LolSettingsDefaultValues: SettingDefaults<typeof LolSettingsKey> = {
  LOL_SWAP_SPELLS: defaults.DEFAULT_SWAP_SPELLS,
  LOL_AUTO_IMPORT: defaults.DEFAULT_AUTO_IMPORT,
  LOL_AUTO_IMPORT_RUNES: defaults.DEFAULT_AUTO_IMPORT_RUNES,
  LOL_AUTO_IMPORT_ITEMS: defaults.DEFAULT_AUTO_IMPORT_ITEMS,
  LOL_AUTO_IMPORT_SPELLS: defaults.DEFAULT_AUTO_IMPORT_SPELLS,
  LOL_FLASH_SPELL_POSITION: defaults.DEFAULT_FLASH_SPELL_POSITION,

  LOL_LC_DISABLE_MULTIPLE_SCREENS: defaults.DEFAULT_LOL_LC_DISABLE_MULTIPLE_SCREENS,
  LOL_GAME_FOLDER_PATH: null,

  LOL_HIGHLIGHTS_WEEKLY_REPORTER_FIRST_LAUNCH_TIME: null,
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAUNCHES_COUNT: 0,
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAST_REPORT_TIME: null,
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_IS_FIRST_REPORT_CREATED: false,

  LOL_OVERLAY_IS_ENABLED: true,
  LOL_OVERLAY_TOGGLE_SHORTCUT: 'Tab',
  LOL_OVERLAY_OPACITY: 1,
  LOL_OVERLAY_SCALE: 1,
  LOL_OVERLAY_LOCK_DRAG: false,

  LOL_OVERLAY_SKILL_TO_LEARN_IS_ENABLED: true,
  LOL_OVERLAY_JUNGLE_TIMERS_IS_ENABLED: true,
  LOL_OVERLAY_WELCOME_POPUP_IS_ENABLED: true,
  LOL_OVERLAY_PERFORMANCE_TRACKER_IS_ENABLED: true,
  LOL_OVERLAY_GOLD_DIFFERENCE_IS_ENABLED: true,
  LOL_OVERLAY_GOLD_TO_NEXT_ITEM_IS_ENABLED: true,

  LOL_OVERLAY_JUNGLE_TIMERS_SCALE: 0.9,
  LOL_OVERLAY_GOLD_DIFFERENCE_OPACITY: defaults.DEFAULT_GOLD_DIFFERENCE_OPACITY,
  LOL_OVERLAY_GOLD_TO_NEXT_ITEM_OPACITY: defaults.DEFAULT_GOLD_TO_NEXT_ITEM_OPACITY,

  LOL_OVERLAY_PERFORMANCE_TRACKER_WIDGET_POS: null,
  LOL_OVERLAY_GOLD_DIFFERENCE_WIDGET_POS: null,
  LOL_OVERLAY_GOLD_TO_NEXT_ITEM_WIDGET_POS: null,

  LOL_OVERLAY_TOGGLE_PLAYER_OVERVIEW: false,
  LOL_OVERLAY_TOGGLE_PLAYER_OVERVIEW_SHORTCUT: 'Q',
  LOL_OVERLAY_TOGGLE_MATCHUP_INFO: false,
  LOL_OVERLAY_TOGGLE_MATCHUP_INFO_SHORTCUT: 'E',
  LOL_OVERLAY_TOGGLE_GAME_OVERVIEW: false,
  LOL_OVERLAY_TOGGLE_GAME_OVERVIEW_SHORTCUT: 'W',
  LOL_OVERLAY_TOGGLE_ITEM_RECOMMENDATION: false,
  LOL_OVERLAY_TOGGLE_ITEM_RECOMMENDATION_SHORTCUT: 'A',
  LOL_OVERLAY_TOGGLE_SETTINGS: false,
  LOL_OVERLAY_TOGGLE_SETTINGS_SHORTCUT: 'S',
  LOL_OVERLAY_TOGGLE_PERFORMANCE_TRACKER: false,
  LOL_OVERLAY_TOGGLE_PERFORMANCE_TRACKER_SHORTCUT: ']',

  LOL_OVERLAY_PERFORMANCE_TRACKER_DISPLAY: TrackerDisplaySetting.ALWAYS,
  LOL_OVERLAY_PERFORMANCE_TRACKER_LAYOUT: TrackerLayoutSetting.VERTICAL,
  LOL_OVERLAY_PERFORMANCE_TRACKER_OPACITY: 0.75,
  LOL_OVERLAY_PERFORMANCE_TRACKER_SELECTED_TIER: null,
  LOL_OVERLAY_PERFORMANCE_TRACKER_VISIBILITY: {
    CREEP_SCORE_PER_MINUTE: true,
    GOLD_PER_MINUTE: true,
    KDA: true,
    WARDS_PER_MINUTE: true,
    KILL_PARTICIPATION: true,
  },
  LOL_OVERLAY_PERFORMANCE_TRACKER_LAST_CHANGED: null,

  LOL_STREAMER_HIDE_MY_NAME: false,
  LOL_STREAMER_HIDE_PLAYER_NAMES: false,
  LOL_STREAMER_NAMES_HIDDEN_BY_GAME: false,

  LOL_HIGHLIGHTS_IS_ENABLED: defaults.DEFAULT_POSTGAME_HIGHLIGHTS,
  LOL_HIGHLIGHTS_CONFIRMED_SETTINGS: defaults.DEFAULT_POSTGAME_HIGHLIGHTS_CONFIRMED,
  LOL_HIGHLIGHTS_VIDEO_RESOLUTION: defaults.DEFAULT_VIDEO_HIGHLIGHTS_RESOLUTION,
  LOL_HIGHLIGHTS_VIDEO_FPS: defaults.DEFAULT_VIDEO_HIGHLIGHTS_FPS,
  LOL_HIGHLIGHTS_AUDIO_IS_ENABLED: defaults.DEFAULT_HIGHLIGHTS_AUDIO,
  LOL_HIGHLIGHTS_AUDIO_SETTINGS: defaults.DEFAULT_HIGHLIGHTS_AUDIO_SETTINGS,
  LOL_HIGHLIGHTS_STORAGE_PATH: defaults.DEFAULT_VIDEO_HIGHLIGHTS_FILE_PATH,
  LOL_HIGHLIGHTS_STORAGE_LIMIT: defaults.DEFAULT_VIDEO_HIGHLIGHTS_STORAGE_LIMIT,
};

// A plain call at module level: it runs once, when the module is first loaded, even if the
// importer wants only one of the constants. It has to come after `LolSettingsKey` is initialised.
// It receives the keys and not the defaults, so a default of the wrong kind is left to the type
// annotation on the table above.
assertGameSettingsFormat(LolSettingsKey);

// @unused
export const getLolDesktopSettings = getCommonDesktopSettings;
// @unused
export const getLolDesktopSettingsElectron = getCommonDesktopSettingsElectron;
