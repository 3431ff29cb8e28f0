/*
 * Declares the TFT desktop settings in two tables joined by the name used in code. The first ties
 * each name to its stored text and value type, and the second gives its default. Name and stored
 * text may differ: `TFT_OVERLAY_MAIN_WIDGET_POS` is kept under
 * `tft-overlay-paid-matches-widget-pos`, so a name can be changed in code while its text must
 * stay. Stored texts must also differ from those of the common, NGF and LoL tables, because the
 * defaults of all four can be merged into one object by stored text, where a repeated text would
 * overwrite an earlier entry.
 */
import { getCommonDesktopSettingsElectron } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { assertGameSettingsFormat } from '@corvantile/corv-shared/common/types/desktop/types.asserts';
import type { WidgetPos } from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import { LAST_PLAYED_COMP } from '@corvantile/corv-shared/tft/desktop-settings.types';
import { setting, type SettingDefaults } from '@corvantile/framework/keys';
import { DEFAULT_TFT_OVERLAY_SCALE } from '../../utils/settings.utils';

/**
 * Global keys, also when a game is passed. Users' files hold these texts, so their slips stay.
 * Not all do something here: some only the web app reads.
 */
export const TftSettingsKey = {
  TFT_LC_DISABLE_MULTIPLE_SCREENS: setting<boolean>('tft-lc-disable-multiple-screens'),
  TFT_OVERLAY_TOGGLE_SHORTCUT: setting<string>('tft-overlay-toggle-shortcut'),

  TFT_OVERLAY_TEAM_COMPS_IS_VISIBLE: setting<boolean>('tft-overlay-team-comps-is-visible'),
  TFT_OVERLAY_NOTIFICATIONS_ARE_VISIBLE: setting<boolean>('tft-overlay-notifications-are-visible'),
  TFT_OVERLAY_POWER_UPS_ARE_VISIBLE: setting<boolean>('tft-overlay-power-ups-are-visible'),
  TFT_OVERLAY_HIGHLIGHTS_ARE_VISIBLE: setting<boolean>('tft-overlay-highlight-are-visible'),
  TFT_OVERLAY_LEVELING_GUIDE_IS_VISIBLE: setting<boolean>('tft-overlay-leveling-guide-is-visible'),
  TFT_OVERLAY_ITEMS_CHEAT_SHEET_IS_VISIBLE: setting<boolean>('tft-overlay-items-cheat-sheet-is-visible'),
  TFT_OVERLAY_RECOMMENDED_ITEMS_IS_VISIBLE: setting<boolean>('tft-overlay-recommended-items-is-visible'),
  TFT_OVERLAY_LEVELLING_IS_VISIBLE: setting<boolean>('tft-overlay-levelling-is-visible'),

  TFT_OVERLAY_LOCK_DRAG: setting<boolean>('tft-overlay-lock-drag'),
  /** A composition's slug, or `LAST_PLAYED_COMP`. */
  TFT_OVERLAY_DEFAULT_TEAM_COMP: setting<string>('tft-overlay-default-team-comp'),
  TFT_OVERLAY_SCALE: setting<number>('tft-overlay-scale'),
  TFT_OVERLAY_LAST_PLAYED_COMP: setting<string | null>('tft-overlay-last-played-comp'),
  TFT_OVERLAY_LAST_SELECTED_ITEM: setting<string | null>('tft-overlay-last-selected-item'),
  TFT_OVERLAY_IS_ENABLED: setting<boolean>('tft-overlay-is-enabled'),
  /** The address that the web app opens once, after the game. */
  TFT_OVERLAY_REMIND_ME_LATER: setting<string | null>('tft-overlay-remind-me-later'),
  /** In milliseconds since 1970. */
  TFT_OVERLAY_NOTIFICATIONS_MUTED_UNTIL: setting<number | null>('tft-overlay-notifications-muted-until'),
  TFT_CURRENT_DEFAULT_SET: setting<string | null>('tft-current-default-set'),

  TFT_OVERLAY_MAIN_WIDGET_POS: setting<WidgetPos>('tft-overlay-paid-matches-widget-pos'),
  TFT_OVERLAY_TEAM_COMPS_WIDGET_POS: setting<WidgetPos>('tft-overlay-team-comps-widget-pos'),
  TFT_OVERLAY_NOTIFICATIONS_POS: setting<WidgetPos>('tft-overlay-notifications-widget-pos'),
  TFT_OVERLAY_LEVELING_GUIDE_WIDGET_POS: setting<WidgetPos>('tft-overlay-leveling-guide-widget-pos'),
  /** Shared by the recommended items, the items cheat sheet and the settings. */
  TFT_OVERLAY_MAIN_GROUP_WIDGETS_POS: setting<WidgetPos>('tft-overlay-main-group-widgets'),
  TFT_OVERLAY_LIVE_AUGMENTS_WIDGET_POS: setting<WidgetPos>('tft-live-augments-widget'),
  TFT_OVERLAY_RECOMMENDED_AUGMENTS_WIDGET_POS: setting<WidgetPos>('tft-recommended-augments-widget'),
  TFT_OVERLAY_RECOMMENDED_ANOMALIES_WIDGET_POS: setting<WidgetPos>('tft-recommended-anomalies-widget'),
  TFT_OVERLAY_RECOMMENDED_POWER_UPS_WIDGET_POS: setting<WidgetPos>('tft-recommended-power-ups-widget'),
  TFT_OVERLAY_LEVELLING_WIDGET_POS: setting<WidgetPos>('tft-levelling-widget'),
} as const;

/**
 * Keyed by the name in code, not by the stored text; `defaultsByStoredKey` translates, so
 * `TFT_OVERLAY_HIGHLIGHTS_ARE_VISIBLE` ends up as `tft-overlay-highlight-are-visible`. A new key
 * needs an entry here, and null compiles only where the setting's type includes it. At first the
 * default composition is the `LAST_PLAYED_COMP` marker while the last played one is null, so
 * readers must cope with a marker that leads to no composition. The `LEVELING_GUIDE` and
 * `LEVELLING` entries are separate settings despite their likeness, with their own visibility and
 * positions: x starts at 0.2 for the first and 0 for the second.
 */
export const TftSettingsDefaultValues: SettingDefaults<typeof TftSettingsKey> = {
  TFT_LC_DISABLE_MULTIPLE_SCREENS: false,
  TFT_OVERLAY_TOGGLE_SHORTCUT: 'Ctrl+Z',

  TFT_OVERLAY_TEAM_COMPS_IS_VISIBLE: true,
  TFT_OVERLAY_NOTIFICATIONS_ARE_VISIBLE: true,
  TFT_OVERLAY_POWER_UPS_ARE_VISIBLE: true,
  TFT_OVERLAY_HIGHLIGHTS_ARE_VISIBLE: true,
  TFT_OVERLAY_LEVELING_GUIDE_IS_VISIBLE: true,
  TFT_OVERLAY_ITEMS_CHEAT_SHEET_IS_VISIBLE: false,
  TFT_OVERLAY_RECOMMENDED_ITEMS_IS_VISIBLE: false,
  TFT_OVERLAY_LEVELLING_IS_VISIBLE: true,

  TFT_OVERLAY_LOCK_DRAG: false,
  TFT_OVERLAY_DEFAULT_TEAM_COMP: LAST_PLAYED_COMP,
  TFT_OVERLAY_SCALE: DEFAULT_TFT_OVERLAY_SCALE,
  TFT_OVERLAY_LAST_PLAYED_COMP: null,
  TFT_OVERLAY_LAST_SELECTED_ITEM: null,
  TFT_OVERLAY_IS_ENABLED: true,
  TFT_OVERLAY_REMIND_ME_LATER: null,
  TFT_OVERLAY_NOTIFICATIONS_MUTED_UNTIL: null,
  TFT_CURRENT_DEFAULT_SET: null,

  TFT_OVERLAY_MAIN_WIDGET_POS: { x: 0, y: 0 },
  TFT_OVERLAY_TEAM_COMPS_WIDGET_POS: { x: 0.065, y: 0 },
  TFT_OVERLAY_NOTIFICATIONS_POS: { x: 0.02, y: 0.02 },
  TFT_OVERLAY_LEVELING_GUIDE_WIDGET_POS: { x: 0.2, y: 0 },
  TFT_OVERLAY_MAIN_GROUP_WIDGETS_POS: { x: 0, y: 0.07 },
  TFT_OVERLAY_LIVE_AUGMENTS_WIDGET_POS: { x: 0.5, y: 0.1 },
  TFT_OVERLAY_RECOMMENDED_AUGMENTS_WIDGET_POS: { x: 0, y: 0 },
  TFT_OVERLAY_RECOMMENDED_ANOMALIES_WIDGET_POS: { x: 0, y: 0 },
  TFT_OVERLAY_RECOMMENDED_POWER_UPS_WIDGET_POS: { x: 0, y: 0 },
  TFT_OVERLAY_LEVELLING_WIDGET_POS: { x: 0, y: 0 },
};

// Runs once, when this module is first imported, even if the importer wants only the defaults. It
// is given the key table alone: the `SettingDefaults` annotation covers the defaults, and the
// settings test looks for stored texts shared with other tables.
assertGameSettingsFormat(TftSettingsKey);

// @unused
export const getTftDesktopSettingsElectron = getCommonDesktopSettingsElectron;
