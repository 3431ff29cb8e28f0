/*
 * Ties the overlay's widgets to the settings that switch them off, and builds flag maps over all
 * of them. `WidgetName` is the source of both: its values key `WIDGET_SWITCHES`, where the type
 * check demands an entry for a new member, and `flagsOfWidgets` walks the same values at run time,
 * so it needs no change. No setting is read here; the caller's `flagOf` decides each flag.
 */
import type { SettingKey } from '@corvantile/framework/keys';
import { LolSettingsKey } from '../types/desktop/settings.types';

/** Maps that list every widget list them in this order. */
export enum WidgetName {
  GAME_OVERVIEW = 'game-overview',
  JUNGLE_TIMERS = 'jungle-timers',
  MAIN_MENU = 'main-menu',
  MATCHUP_INFO = 'matchup-info',
  PERFORMANCE_TRACKER = 'performance-tracker',
  GOLD_DIFFERENCE = 'gold-difference',
  PLAYER_OVERVIEW = 'player-overview',
  SETTINGS = 'settings',
  SKILL_HIGHLIGHTER = 'skill-highlighter',
  WELCOME_POPUP = 'welcome-popup',
  GOLD_TO_NEXT_ITEM = 'gold-to-next-item',
  ARENA_PRISMATIC_REMINDER = 'arena-prismatic-reminder',
  ARENA_AUGMENTS_PICK_RATES = 'arena-augments-pick-rates',
  MAYHEM_AUGMENTS_TIERS = 'mayhem-augments-tiers',
}

export type WidgetFlags = Record<WidgetName, boolean>;

/** The setting by which the player switches a widget off; null for one that is always on. */
export const WIDGET_SWITCHES: Readonly<Record<WidgetName, SettingKey<boolean> | null>> = {
  [WidgetName.GAME_OVERVIEW]: null,
  [WidgetName.JUNGLE_TIMERS]: LolSettingsKey.LOL_OVERLAY_JUNGLE_TIMERS_IS_ENABLED,
  [WidgetName.MAIN_MENU]: null,
  [WidgetName.MATCHUP_INFO]: null,
  [WidgetName.PERFORMANCE_TRACKER]: LolSettingsKey.LOL_OVERLAY_PERFORMANCE_TRACKER_IS_ENABLED,
  [WidgetName.GOLD_DIFFERENCE]: LolSettingsKey.LOL_OVERLAY_GOLD_DIFFERENCE_IS_ENABLED,
  [WidgetName.PLAYER_OVERVIEW]: null,
  [WidgetName.SETTINGS]: null,
  [WidgetName.SKILL_HIGHLIGHTER]: LolSettingsKey.LOL_OVERLAY_SKILL_TO_LEARN_IS_ENABLED,
  [WidgetName.WELCOME_POPUP]: null,
  [WidgetName.GOLD_TO_NEXT_ITEM]: LolSettingsKey.LOL_OVERLAY_GOLD_TO_NEXT_ITEM_IS_ENABLED,
  [WidgetName.ARENA_PRISMATIC_REMINDER]: null,
  [WidgetName.ARENA_AUGMENTS_PICK_RATES]: null,
  [WidgetName.MAYHEM_AUGMENTS_TIERS]: null,
};

export enum OverlayWindowNameElectron {
  OVERLAY_MAIN_ELECTRON = 'overlay-main-electron',
}

/** A flag for every widget. */
export function flagsOfWidgets(flagOf: (widget: WidgetName) => boolean): WidgetFlags {
  // The values of a string enum come in the order of declaration. `fromEntries` forgets which keys
  // it was given, so the cast restores them; it holds because no widget is left out. With a
  // `flagOf` that tests `WIDGET_SWITCHES[widget] === null`, 'main-menu' gets true and
  // 'jungle-timers' false.
  return Object.fromEntries(
    Object.values(WidgetName).map((widget) => [widget, flagOf(widget)]),
  ) as WidgetFlags;
}
