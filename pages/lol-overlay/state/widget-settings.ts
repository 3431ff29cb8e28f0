// The settings of single widgets, which the settings panel shows too.

import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import type {
  GoldWidgetSettings,
  PerformanceTrackerSettings,
} from '@corvantile/game-lol/overlay/widget-settings';
import {
  TrackerDisplaySetting,
  TrackerLayoutSetting,
} from '@corvantile/game-lol/types/desktop/settings.types';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { getLolOverlayDefaultState as snapshot, getLolOverlayGameBridge as bridge } from './bridge';

/**
 * The three stores here work alike: the snapshot gives the first value, the change event and the
 * bridge's answer bring later ones. Both hand over the whole settings object, which replaces the
 * old one and is not merged with the defaults below.
 */
const goldDifference = createStore<GoldWidgetSettings>({
  // Only a missing record gets the default. A stored opacity of 0 is kept, since the fallback is
  // for the record, not for its field.
  first: () => snapshot().goldDifferenceSettings ?? { opacity: 1 },
  follow({ on, ask, set }) {
    on(Event.GOLD_DIFFERENCE_SETTINGS_CHANGED, set);
    ask(() => bridge().getGoldDifferenceSettings());
  },
});

export const useGoldDifferenceSettings = () => useStore(goldDifference);

const goldToNextItem = createStore<GoldWidgetSettings>({
  first: () => snapshot().goldToNextItemSettings ?? { opacity: 1 },
  follow({ on, ask, set }) {
    on(Event.GOLD_TO_NEXT_ITEM_SETTINGS_CHANGED, set);
    ask(() => bridge().getGoldToNextItemSettings());
  },
});

export const useGoldToNextItemSettings = () => useStore(goldToNextItem);

const performanceTracker = createStore<PerformanceTrackerSettings>({
  // Here the fallback opacity is 0, while the two gold stores fall back to 1, so the defaults
  // can't be shared.
  first: () =>
    snapshot().performanceTrackerSettings ?? {
      opacity: 0,
      displaySetting: TrackerDisplaySetting.ALWAYS,
      layout: TrackerLayoutSetting.VERTICAL,
    },
  follow({ on, ask, set }) {
    on(Event.PERFORMANCE_TRACKER_SETTINGS_CHANGED, set);
    ask(() => bridge().getPerformanceTrackerSettings());
  },
});

export const usePerformanceTrackerSettings = () => useStore(performanceTracker);
