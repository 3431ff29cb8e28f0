/*
 * Translates between the app's settings store and the shapes in which the overlay's pages receive
 * their options. A getter gathers stored keys into one object, a setter writes a key, and a
 * dispatch method sends what its getter reads at that moment, so a dispatch only makes sense after
 * the value has been stored. Whether a widget is active depends on two separate answers: the
 * user's switch, kept in the store, and the queue being played, asked of the client.
 */
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { LolAnalytics } from '@corvantile/game-lol/analytics/lol-analytics';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import type { OverlaySettingsBridge } from '@corvantile/game-lol/overlay/overlay-bridge';
import { isWidgetAvailableForQueue } from '@corvantile/game-lol/overlay/widget-availability';
import {
  type GoldWidgetSettings,
  type JungleTimersSettings,
  type OverlaySettings,
  type PerformanceTrackerSettings,
} from '@corvantile/game-lol/overlay/widget-settings';
import {
  flagsOfWidgets,
  WIDGET_SWITCHES,
  type WidgetFlags,
  type WidgetName,
} from '@corvantile/game-lol/overlay/widgets';
import {
  LolSettingsKey as Key,
  type PerformanceTrackerSlug,
  type TrackerDisplaySetting,
  type TrackerLayoutSetting,
} from '@corvantile/game-lol/types/desktop/settings.types';
import type { LcuStateServiceImpl } from '../client/state/lcu-state-service';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolOverlayService);

/**
 * Reading and writing are all that is needed. Changes are not listened for here, which is why the
 * controller has to call the dispatch methods.
 */
type Settings = Pick<SettingsAccess, 'get' | 'set'>;
type Client = Pick<LcuStateServiceImpl, 'getServedQueueId'>;

/**
 * The settings of the overlay and its widgets, read anew at each call. A setter only stores: the overlay
 * controller hears of every change, whoever made it, and calls the matching `dispatch…`.
 */
export class LolOverlaySettings implements OverlaySettingsBridge {
  readonly #bus: BaseEventBus;
  readonly #settings: Settings;
  readonly #client: Client;

  constructor(bus: BaseEventBus, settings: Settings, client: Client) {
    this.#bus = bus;
    this.#settings = settings;
    this.#client = client;
  }

  // The overlay

  getOverlaySettings(): OverlaySettings {
    // The controller reads enabled from this object before it follows any state, so this one key
    // decides whether a match starts the overlay at all.
    return {
      enabled: this.#settings.get(Key.LOL_OVERLAY_IS_ENABLED),
      scale: this.#settings.get(Key.LOL_OVERLAY_SCALE),
      opacity: this.#settings.get(Key.LOL_OVERLAY_OPACITY),
    };
  }

  /**
   * Storing false closes nothing by itself. The change comes back through the controller, which
   * dispatches the overlay's settings, and its own listener for that event then tears the overlay
   * down.
   */
  setOverlayEnabled(value: boolean): void {
    this.#settings.set(Key.LOL_OVERLAY_IS_ENABLED, value);
  }

  /**
   * Stored as given, without limits; keeping the value in a sensible range is up to the caller.
   * The controller also rearranges the widgets when this key changes.
   */
  setOverlayScale(value: number): void {
    this.#settings.set(Key.LOL_OVERLAY_SCALE, value);
  }

  setOverlayOpacity(value: number): void {
    this.#settings.set(Key.LOL_OVERLAY_OPACITY, value);
  }

  /**
   * Sends all three values even if one changed. The controller hears it too, so a new opacity also
   * passes its check of enabled.
   */
  dispatchOverlaySettingsChanged(): void {
    this.#bus.dispatchEvent(Event.OVERLAY_SETTINGS_CHANGED_ELECTRON, this.getOverlaySettings());
  }

  // Which widgets there are

  isWidgetAvailableForCurrentQueue(widgetName: WidgetName): boolean {
    // The queue is asked for at each call, so the answer can change from one match to the next.
    // Outside a served queue the id may be null, and isWidgetAvailableForQueue decides what that
    // means.
    return isWidgetAvailableForQueue(widgetName, this.#client.getServedQueueId());
  }

  /**
   * Leaves the user's switches out: a widget can be available here and still be switched off.
   */
  getWidgetAvailabilityForQueue(): WidgetFlags {
    return flagsOfWidgets((widget) => this.isWidgetAvailableForCurrentQueue(widget));
  }

  isWidgetEnabled(widgetName: WidgetName): boolean {
    const key = WIDGET_SWITCHES[widgetName];
    // A widget without an entry in WIDGET_SWITCHES cannot be switched off and always counts as
    // enabled.
    return key ? this.#settings.get(key) : true;
  }

  getWidgetEnabledState(): WidgetFlags {
    return flagsOfWidgets((widget) => this.isWidgetEnabled(widget));
  }

  setWidgetEnabled(widgetName: WidgetName, value: boolean): void {
    const key = WIDGET_SWITCHES[widgetName];
    // Without a key there is nowhere to store the value. The call is logged, nothing is written,
    // and isWidgetEnabled goes on answering true for this widget.
    if (!key) logger.error(`setWidgetEnabled:unexpected widget name ${widgetName}`);
    LolAnalytics.gameOverlay.widgetEnabledChanged(widgetName, value);
    if (key) this.#settings.set(key, value);
  }

  toggleWidgetEnabled(widgetName: WidgetName): void {
    // Goes through setWidgetEnabled and not straight to the store, so that a toggle is reported to
    // the analytics as well.
    this.setWidgetEnabled(widgetName, !this.isWidgetEnabled(widgetName));
  }

  dispatchWidgetEnabledChanged(): void {
    // Both maps are sent because neither is enough alone. A widget that is switched on but not
    // offered in the queue has state true and queueAvailability false. The controller also calls
    // this when a match starts, as the queue may have changed although no setting did.
    this.#bus.dispatchEvent(Event.WIDGET_ENABLED_CHANGED, {
      state: this.getWidgetEnabledState(),
      queueAvailability: this.getWidgetAvailabilityForQueue(),
    });
  }

  // The welcome popup

  isWelcomePopupEnabled(): boolean {
    return this.#settings.get(Key.LOL_OVERLAY_WELCOME_POPUP_IS_ENABLED);
  }

  setIsWelcomePopupEnabled(value: boolean): void {
    this.#settings.set(Key.LOL_OVERLAY_WELCOME_POPUP_IS_ENABLED, value);
  }

  dispatchWelcomePopupWidgetEnabledChanged(): void {
    // The popup has an event of its own with a bare boolean, not the maps of
    // WIDGET_ENABLED_CHANGED.
    this.#bus.dispatchEvent(Event.WELCOME_POPUP_WIDGET_ENABLED_CHANGED, this.isWelcomePopupEnabled());
  }

  // The performance tracker

  getPerformanceTrackerSettings(): PerformanceTrackerSettings {
    // Which single trackers are visible is not part of this object. That is stored under its own
    // key by togglePerformanceTrackerVisibility.
    return {
      opacity: this.#settings.get(Key.LOL_OVERLAY_PERFORMANCE_TRACKER_OPACITY),
      displaySetting: this.#settings.get(Key.LOL_OVERLAY_PERFORMANCE_TRACKER_DISPLAY),
      layout: this.#settings.get(Key.LOL_OVERLAY_PERFORMANCE_TRACKER_LAYOUT),
    };
  }

  setPerformanceTrackerOpacity(value: number): void {
    this.#settings.set(Key.LOL_OVERLAY_PERFORMANCE_TRACKER_OPACITY, value);
  }

  setPerformanceTrackerLayout(value: TrackerLayoutSetting): void {
    this.#settings.set(Key.LOL_OVERLAY_PERFORMANCE_TRACKER_LAYOUT, value);
  }

  setPerformanceTrackerDisplaySetting(value: TrackerDisplaySetting): void {
    this.#settings.set(Key.LOL_OVERLAY_PERFORMANCE_TRACKER_DISPLAY, value);
  }

  togglePerformanceTrackerVisibility(tracker: PerformanceTrackerSlug): void {
    const visibility = this.#settings.get(Key.LOL_OVERLAY_PERFORMANCE_TRACKER_VISIBILITY);
    // Writes a new object and leaves the one just read untouched. A tracker that has no entry yet
    // counts as hidden, so its first toggle makes it visible; the other entries are carried over.
    this.#settings.set(Key.LOL_OVERLAY_PERFORMANCE_TRACKER_VISIBILITY, {
      ...visibility,
      [tracker]: !visibility[tracker],
    });
    // Written after the visibility, so that whoever reacts to this key can already look up the
    // tracker's new state.
    this.#settings.set(Key.LOL_OVERLAY_PERFORMANCE_TRACKER_LAST_CHANGED, tracker);
  }

  dispatchPerformanceSettingsChanged(): void {
    this.#bus.dispatchEvent(Event.PERFORMANCE_TRACKER_SETTINGS_CHANGED, this.getPerformanceTrackerSettings());
  }

  // The jungle timers

  getJungleTimerSettings(): JungleTimersSettings {
    // An object even for a single value, so that the getter and the event share one shape.
    return { scale: this.#settings.get(Key.LOL_OVERLAY_JUNGLE_TIMERS_SCALE) };
  }

  setJungleTimersScale(value: number): void {
    this.#settings.set(Key.LOL_OVERLAY_JUNGLE_TIMERS_SCALE, value);
  }

  dispatchJungleTimerSettingsChanged(): void {
    this.#bus.dispatchEvent(Event.JUNGLE_TIMERS_SETTINGS_CHANGED, this.getJungleTimerSettings());
  }

  // The gold widgets

  getGoldDifferenceSettings(): GoldWidgetSettings {
    // The two gold widgets share a type but not their keys or events: changing the opacity of one
    // leaves the other alone.
    return { opacity: this.#settings.get(Key.LOL_OVERLAY_GOLD_DIFFERENCE_OPACITY) };
  }

  setGoldDifferenceOpacity(value: number): void {
    this.#settings.set(Key.LOL_OVERLAY_GOLD_DIFFERENCE_OPACITY, value);
  }

  dispatchGoldDifferenceSettingsChanged(): void {
    this.#bus.dispatchEvent(Event.GOLD_DIFFERENCE_SETTINGS_CHANGED, this.getGoldDifferenceSettings());
  }

  getGoldToNextItemSettings(): GoldWidgetSettings {
    // Same shape as the gold difference, so the compiler would not notice if the keys of the two
    // were mixed up.
    return { opacity: this.#settings.get(Key.LOL_OVERLAY_GOLD_TO_NEXT_ITEM_OPACITY) };
  }

  setGoldToNextItemOpacity(value: number): void {
    this.#settings.set(Key.LOL_OVERLAY_GOLD_TO_NEXT_ITEM_OPACITY, value);
  }

  dispatchGoldToNextItemSettingsChanged(): void {
    // The same holds for the event: it has to match the getter beside it, since both payloads have
    // one type.
    this.#bus.dispatchEvent(Event.GOLD_TO_NEXT_ITEM_SETTINGS_CHANGED, this.getGoldToNextItemSettings());
  }
}
