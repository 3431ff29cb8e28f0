import type { SettingKey } from '@corvantile/framework/keys';
import {
  LolSettingsKey,
  type TrackerDisplaySetting,
  type TrackerLayoutSetting,
} from '../types/desktop/settings.types';
import { WidgetName } from './widgets';

export interface OverlaySettings {
  enabled: boolean;
  /** 1 is the natural size. */
  scale: number;
  /** From 0 to 1, like every opacity here. */
  opacity: number;
}

export interface PerformanceTrackerSettings {
  opacity: number;
  displaySetting: TrackerDisplaySetting;
  layout: TrackerLayoutSetting;
}

export interface JungleTimersSettings {
  scale: number;
}

/** Of the gold difference, and of the gold to the next item. */
export interface GoldWidgetSettings {
  opacity: number;
}

/** The widgets that the user can switch off. The others are always enabled. */
export const widgetNameToEnabledDesktopSettingsKey: ReadonlyMap<WidgetName, SettingKey<boolean>> = new Map([
  [WidgetName.JUNGLE_TIMERS, LolSettingsKey.LOL_OVERLAY_JUNGLE_TIMERS_IS_ENABLED],
  [WidgetName.PERFORMANCE_TRACKER, LolSettingsKey.LOL_OVERLAY_PERFORMANCE_TRACKER_IS_ENABLED],
  [WidgetName.SKILL_HIGHLIGHTER, LolSettingsKey.LOL_OVERLAY_SKILL_TO_LEARN_IS_ENABLED],
  [WidgetName.GOLD_DIFFERENCE, LolSettingsKey.LOL_OVERLAY_GOLD_DIFFERENCE_IS_ENABLED],
  [WidgetName.GOLD_TO_NEXT_ITEM, LolSettingsKey.LOL_OVERLAY_GOLD_TO_NEXT_ITEM_IS_ENABLED],
]);

export const enabledDesktopSettingsKeyToWidgetName: ReadonlyMap<string, WidgetName> = new Map(
  [...widgetNameToEnabledDesktopSettingsKey].map(([widget, key]) => [key, widget]),
);
