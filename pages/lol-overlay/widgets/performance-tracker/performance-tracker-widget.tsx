/*
 * Shows the tracker as a draggable card and switches it between the metrics, the list that shows
 * or hides them, and the choice of a tier. The settings, the overlay key and the game time decide
 * whether it is displayed; the figures come from the store below. The view is local state: the
 * header and the tier chooser change it through callbacks. View, layout and number of visible
 * metrics together give the size, from which the default position follows.
 */
import type { PerformanceTrackerData } from '@corvantile/game-lol/overlay/widget-data';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { LolSettingsKey, TrackerLayoutSetting } from '@corvantile/game-lol/types/desktop/settings.types';
import { Panel } from '@corvantile/kit/panels/panel';
import { useStore } from '@corvantile/kit/store/store';
import { cx } from '@corvantile/kit/theme/cx';
import { useState } from 'react';
import { DraggableWidgetFrame } from '../../frame/draggable-widget-frame';
import { useGameTimeStarted } from '../../state/match';
import { useOverlayToggle } from '../../state/overlay';
import { widgetDataStore } from '../../state/widget-data';
import { usePerformanceTrackerSettings } from '../../state/widget-settings';
import { useWidgetEnabled } from '../../state/widgets';
import { MetricList } from './metric-list';
import { TierChooser, VisibilityList } from './quick-settings';
import { PerformanceTrackerHeader } from './tracker-header';
import {
  defaultTrackerPosition,
  getPerformanceTrackerWidgetSize,
  isTrackerDisplayed,
  type PerformanceTrackerView,
} from './tracker-layout';
import styles from './performance-tracker.module.css';

/** While another tier's averages load, the last figures stay. */
const trackerData = widgetDataStore<'performanceTrackerData', PerformanceTrackerData>(
  'performanceTrackerData',
  (data, last) => (data.isLoading ? last : data),
);

/** The player's figures beside the averages of a tier. While the overlay key is held, it can be set up in place. */
export function PerformanceTrackerWidget() {
  const { opacity, displaySetting, layout } = usePerformanceTrackerSettings();
  const isToggled = useOverlayToggle();
  const isEnabled = useWidgetEnabled(WidgetName.PERFORMANCE_TRACKER);
  // The game time hook stands first because hooks must run at every drawing; behind another
  // condition it could be skipped.
  const isShown = useGameTimeStarted() && isEnabled && isTrackerDisplayed(isToggled, displaySetting);
  // While the widget is not displayed the selection is null, whatever the store receives. The
  // empty object then leaves both names undefined, and the guard below returns.
  const { trackersList, tier } = useStore(trackerData, (data) => (isShown ? data : null)) ?? {};
  // Declared before the guard, so the view outlasts a time in which nothing is drawn, and the card
  // comes back as it was left.
  const [view, setView] = useState<PerformanceTrackerView>('MAIN');
  if (!trackersList || !tier) return null;

  // The size counts only these, while the visibility list gets the full trackersList, or a hidden
  // metric could not be switched on again.
  const metrics = trackersList.filter(({ isVisible }) => isVisible);
  const dimensions = getPerformanceTrackerWidgetSize(view, layout, metrics.length);
  const isHorizontal = layout === TrackerLayoutSetting.HORIZONTAL;
  // The other two views have content even when every metric is hidden.
  const isEmpty = view === 'MAIN' && metrics.length === 0;
  return (
    <DraggableWidgetFrame
      widgetConfig={{ dimensions, zIndex: 10 }}
      positionKey={LolSettingsKey.LOL_OVERLAY_PERFORMANCE_TRACKER_WIDGET_POS}
      defaultPosition={(screen, scale) => defaultTrackerPosition(dimensions, screen, scale)}
      opacity={opacity}
    >
      <Panel
        className={cx(
          styles.card,
          isHorizontal ? styles.horizontal : styles.vertical,
          isEmpty && styles.empty,
        )}
      >
        <PerformanceTrackerHeader {...{ tier, view, isHorizontal }} isEditable={isToggled} onView={setView} />
        {view === 'MAIN' && <MetricList metrics={metrics} layout={layout} />}
        {view === 'VISIBILITY_SETTINGS' && <VisibilityList metrics={trackersList} />}
        {view === 'TIER_CHOOSING' && (
          <TierChooser
            chosen={tier}
            isHorizontal={isHorizontal}
            onBack={() => setView('VISIBILITY_SETTINGS')}
          />
        )}
      </Panel>
    </DraggableWidgetFrame>
  );
}
