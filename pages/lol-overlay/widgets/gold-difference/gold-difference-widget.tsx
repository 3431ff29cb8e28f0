/*
 * Shows the gold standings of both teams in a draggable frame. The widget flag, the start of the
 * game clock and the presence of match data together decide whether the store selector yields the
 * standings or null, and null draws nothing. The starting place is worked out from the screen, the
 * scale, the tracker's layout and the Mayhem widget.
 */
import type { Point, Size } from '@corvantile/framework/geometry';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { LolSettingsKey, TrackerLayoutSetting } from '@corvantile/game-lol/types/desktop/settings.types';
import { useStore } from '@corvantile/kit/store/store';
import { DraggableWidgetFrame } from '../../frame/draggable-widget-frame';
import { useGameTimeStarted, useHasMatchData, useIsAramLike } from '../../state/match';
import { useGoldDifferenceSettings, usePerformanceTrackerSettings } from '../../state/widget-settings';
import { useWidgetEnabled } from '../../state/widgets';
import { mayhemOfferRight } from '../augments/card-places';
import { HORIZONTAL_TRACKER_HEIGHT, trackerTop } from '../performance-tracker/tracker-layout';
import { GoldDifferenceView } from './gold-difference-view';
import { standings } from './standings';

const LAYOUT = { dimensions: { width: 170, height: 290 }, zIndex: 10 };

export function GoldDifferenceWidget() {
  const isEnabled = useWidgetEnabled(WidgetName.GOLD_DIFFERENCE);
  const hasStarted = useGameTimeStarted();
  const hasMatchData = useHasMatchData();
  // One missing condition turns the selected value into null, so the early return below covers all
  // three cases.
  const teams = useStore(standings, (all) => (isEnabled && hasStarted && hasMatchData ? all : null));
  const isAram = useIsAramLike();
  const { opacity } = useGoldDifferenceSettings();
  const isTrackerWide = usePerformanceTrackerSettings().layout === TrackerLayoutSetting.HORIZONTAL;
  const isMayhem = useWidgetEnabled(WidgetName.MAYHEM_AUGMENTS_TIERS);
  if (!teams) return null;

  /** Beside the vertical tracker, or below the horizontal one; on a small screen too, clear of Mayhem's cards. */
  function defaultPosition(screen: Size, scale: number): Point {
    // The tracker's height and the gap of 8 are unscaled, hence the multiplication; with the
    // vertical layout the bound is just the top of the screen.
    const highest = isTrackerWide ? trackerTop(screen, scale) + (HORIZONTAL_TRACKER_HEIGHT + 8) * scale : 0;
    // Puts the bottom edge at mid-screen unless that is too high: at 1080 and scale 1, 540 - 290
    // gives 250.
    const y = Math.max(highest, screen.height / 2 - LAYOUT.dimensions.height * scale);
    const leftmost = isMayhem ? mayhemOfferRight(screen) + 4 : 0;
    // At 1920 and scale 1 this is 1500; the left bound wins when the cards reach further.
    return { x: Math.max(leftmost, screen.width - 420 * scale), y };
  }

  return (
    <DraggableWidgetFrame
      widgetConfig={LAYOUT}
      positionKey={LolSettingsKey.LOL_OVERLAY_GOLD_DIFFERENCE_WIDGET_POS}
      defaultPosition={defaultPosition}
      opacity={opacity}
    >
      <GoldDifferenceView {...teams} isAram={isAram} />
    </DraggableWidgetFrame>
  );
}
