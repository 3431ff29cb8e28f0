/*
 * Translates changed overlay settings into the events that refresh the page. `announceSetting`
 * handles a single key, while `announceAllSettings` sends the whole set without looking at any
 * key. Both go through the overlay service and its `settings`.
 */
import { WIDGET_SWITCHES } from '@corvantile/game-lol/overlay/widgets';
import { LolSettingsKey as Key } from '@corvantile/game-lol/types/desktop/settings.types';
import type { LolOverlayServiceImpl } from './overlay-service';

/** Sends the page the events that a change of this setting calls for, if any. */
export function announceSetting(overlay: LolOverlayServiceImpl, key: string): void {
  const { settings } = overlay;
  switch (key) {
    case Key.LOL_OVERLAY_IS_ENABLED:
    case Key.LOL_OVERLAY_TOGGLE_SHORTCUT:
    case Key.LOL_OVERLAY_OPACITY:
    case Key.LOL_OVERLAY_SCALE:
      settings.dispatchOverlaySettingsChanged();
      break;
    case Key.LOL_OVERLAY_WELCOME_POPUP_IS_ENABLED:
      settings.dispatchWelcomePopupWidgetEnabledChanged();
      break;
    case Key.LOL_OVERLAY_JUNGLE_TIMERS_SCALE:
      settings.dispatchJungleTimerSettingsChanged();
      break;
    case Key.LOL_OVERLAY_PERFORMANCE_TRACKER_OPACITY:
    case Key.LOL_OVERLAY_PERFORMANCE_TRACKER_DISPLAY:
    case Key.LOL_OVERLAY_PERFORMANCE_TRACKER_SELECTED_TIER:
    case Key.LOL_OVERLAY_PERFORMANCE_TRACKER_LAYOUT:
      settings.dispatchPerformanceSettingsChanged();
      break;
    // Visibility sends the tracker's widget data, where the tracker's other settings above send a
    // settings event.
    case Key.LOL_OVERLAY_PERFORMANCE_TRACKER_VISIBILITY:
      overlay.sendWidgetData('performanceTrackerData');
      break;
    case Key.LOL_OVERLAY_GOLD_DIFFERENCE_IS_ENABLED:
    case Key.LOL_OVERLAY_GOLD_DIFFERENCE_OPACITY:
      settings.dispatchGoldDifferenceSettingsChanged();
      break;
    case Key.LOL_OVERLAY_GOLD_TO_NEXT_ITEM_IS_ENABLED:
    case Key.LOL_OVERLAY_GOLD_TO_NEXT_ITEM_OPACITY:
      settings.dispatchGoldToNextItemSettingsChanged();
      break;
  }
  // Stands outside the switch, so a key that has its own case and is also a widget switch sends
  // both events. A key found in neither sends nothing. Null entries among the switches never
  // match, as `key` is a string.
  if (Object.values<string | null>(WIDGET_SWITCHES).includes(key)) settings.dispatchWidgetEnabledChanged();
}

/**
 * Repeats every call that `announceSetting` can make, once each. An event added there must be
 * added here too, or a full refresh will leave it out.
 */
export function announceAllSettings(overlay: LolOverlayServiceImpl): void {
  const { settings } = overlay;
  settings.dispatchOverlaySettingsChanged();
  settings.dispatchWelcomePopupWidgetEnabledChanged();
  settings.dispatchJungleTimerSettingsChanged();
  settings.dispatchPerformanceSettingsChanged();
  overlay.sendWidgetData('performanceTrackerData');
  settings.dispatchGoldDifferenceSettingsChanged();
  settings.dispatchGoldToNextItemSettingsChanged();
  settings.dispatchWidgetEnabledChanged();
}
