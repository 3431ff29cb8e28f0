/*
 * Holds the sizes of the tracker in each view, its default position and the rule for displaying
 * it, all as plain functions of their arguments.
 */
import type { Point, Size } from '@corvantile/framework/geometry';
import {
  TrackerDisplaySetting,
  TrackerLayoutSetting,
} from '@corvantile/game-lol/types/desktop/settings.types';

export type PerformanceTrackerView = 'MAIN' | 'VISIBILITY_SETTINGS' | 'TIER_CHOOSING';

export const HORIZONTAL_TRACKER_HEIGHT = 104;

export function getPerformanceTrackerWidgetSize(
  view: PerformanceTrackerView,
  layout: TrackerLayoutSetting,
  metricCount: number,
): Size {
  if (layout === TrackerLayoutSetting.HORIZONTAL) {
    // Three metrics would need 4 + 267 = 271, so the minimum of 299 applies; four take 360.
    const width = view === 'MAIN' ? Math.max(4 + 89 * metricCount, 299) : 444;
    return { width, height: HORIZONTAL_TRACKER_HEIGHT };
  }
  // Three metrics make a height of 44 + 168 = 212.
  const heights = { MAIN: 44 + 56 * metricCount, VISIBILITY_SETTINGS: 292, TIER_CHOOSING: 320 };
  return { width: 160, height: heights[view] };
}

/** Below the game's own score and clock. */
export const trackerTop = (screen: Size, scale: number) => 0.07 * screen.height + 76 * scale;

/** The right edge stays where it is while the card's width changes. */
export function defaultTrackerPosition(card: Size, screen: Size, scale: number): Point {
  // The scaled width cancels out: the right edge lies at screen.width - 40 * scale.
  return { x: screen.width - (card.width + 40) * scale, y: trackerTop(screen, scale) };
}

export function isTrackerDisplayed(isToggled: boolean, setting: TrackerDisplaySetting): boolean {
  const { ALWAYS, ON_TAB_ONLY, IN_GAME_ONLY } = TrackerDisplaySetting;
  // IN_GAME_ONLY therefore hides the tracker while the overlay is toggled.
  return setting === ALWAYS || setting === (isToggled ? ON_TAB_ONLY : IN_GAME_ONLY);
}
