import type { TrackerDisplaySetting, TrackerLayoutSetting } from '../types/desktop/settings.types';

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

/** The gold difference and the gold to the next item each have such settings. */
export interface GoldWidgetSettings {
  opacity: number;
}
