/*
 * Turns events of the in-game overlay, and changes of the widgets' role and champion filters, into
 * Mixpanel events with fixed names. Each method builds its properties from its arguments and sends
 * them at once, so the module keeps no state of its own. Two small helpers shape the recurring
 * pairs, which keeps switches and from/to changes alike across events. Loading the overlay does
 * more: it also writes a super property and the user's profile, both before its event.
 */
import { formatAnalyticsBool } from '@corvantile/corv-shared/common/format/analytics';
import { EventProp, PeopleProp, SuperProps } from '@corvantile/corv-shared/common/types/analytics.types';
import { Game } from '@corvantile/corv-shared/common/types/game';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';

/**
 * Both keys are present even when a side is null: a role change from null to 'MID' sends From null
 * and To 'MID'.
 */
const change = (from: unknown, to: unknown) => ({ [EventProp.From]: from, [EventProp.To]: to });
/**
 * The flag leaves as text, not as a boolean: true becomes 'Yes' and false becomes 'No'.
 */
const switched = (isOn: boolean) => ({ [EventProp.On]: formatAnalyticsBool(isOn) });

export const gameOverlay = {
  /** The user's profile keeps how the performance tracker is set up. */
  lolOverlayLoaded(
    perfTrackerDisplayMode: string,
    perfTrackerOpacity: number,
    perfTrackerMetric: readonly string[],
    perfTrackerLayout: string,
    perfTrackerTier: Nullable<string>,
  ): void {
    // Mixpanel adds super properties to the events sent after they are set, so this must precede
    // the load event for that event to carry the game.
    Mixpanel.superPropsSet({ [SuperProps.Game]: Game.LOL });
    // The length goes beside the list itself: ['KDA'] gives 1 and an empty list gives 0.
    Mixpanel.peoplePropSet({
      [PeopleProp.PERFORMANCE_TRACKER_DISPLAY_MODE]: perfTrackerDisplayMode,
      [PeopleProp.PERFORMANCE_TRACKER_LAYOUT]: perfTrackerLayout,
      [PeopleProp.PERFORMANCE_TRACKER_OPACITY]: perfTrackerOpacity,
      [PeopleProp.PERFORMANCE_TRACKER_METRIC]: perfTrackerMetric,
      [PeopleProp.PERFORMANCE_TRACKER_METRICS_NUMBER]: perfTrackerMetric.length,
      [PeopleProp.PERFORMANCE_TRACKER_TIER]: perfTrackerTier,
    });
    Mixpanel.trackEvent('In-Game overlay loaded');
  },
  lolOverlayUnloaded: () => Mixpanel.trackEvent('In-Game overlay unloaded'),
  overlaySettingsDisplayed: () => Mixpanel.trackEvent('Overlay settings widget displayed'),
  overlaySettingsPerfTrackerToggled(isOn: boolean): void {
    Mixpanel.trackEvent('Performance tracker element toggled', switched(isOn));
  },
  overlaySettingsPerfTrackerSettingsDisplayed(): void {
    Mixpanel.trackEvent('Performance tracker settings widget displayed');
  },
  // Sends the new value only; the general opacityChanged below sends the old one too.
  overlaySettingsPerfTrackerOpacityChanged(value: number): void {
    Mixpanel.trackEvent('Tracker opacity slider toggled', { [EventProp.Value]: value });
  },
  overlayPerfTrackerQuickSettingsDisplayed(): void {
    Mixpanel.trackEvent('Tracker quick settings widget displayed');
  },
  // The metric that was switched goes under Type, next to the On text.
  overlayPerfTrackerQuickSettingsVisibilityChanged(isOn: boolean, metric: string): void {
    Mixpanel.trackEvent('Tracker quick settings element clicked', {
      ...switched(isOn),
      [EventProp.Type]: metric,
    });
  },
  overlayPerfTrackerQuickSettingsTierChanged(value: string): void {
    Mixpanel.trackEvent('Tracker quick settings tier element clicked', { [EventProp.Value]: value });
  },
  menuButtonClicked(widget: string, isOn: boolean): void {
    Mixpanel.trackEvent('Menu button clicked', { [EventProp.Widget]: widget, ...switched(isOn) });
  },
  scaleChanged: (from: number, to: number) => Mixpanel.trackEvent('Scale changed', change(from, to)),
  opacityChanged: (from: number, to: number) => Mixpanel.trackEvent('Opacity changed', change(from, to)),
  widgetEnabledChanged(widget: string, isOn: boolean): void {
    Mixpanel.trackEvent('Widget enabled state changed', { [EventProp.Widget]: widget, ...switched(isOn) });
  },
};

/** The role and champion filters of widgets. */
export const controls = {
  // Either side may be null, for a filter that had or has no choice.
  rolenameChanged(from: Nullable<string>, to: Nullable<string>, widget: string): void {
    Mixpanel.trackEvent('Role changed', { ...change(from, to), [EventProp.Widget]: widget });
  },
  championChanged(from: Nullable<string>, to: Nullable<string>, widget: string): void {
    Mixpanel.trackEvent('Champion filter changed', { ...change(from, to), [EventProp.Widget]: widget });
  },
};
