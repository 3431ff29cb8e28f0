/*
 * Sends overlay events to Mixpanel, with the queue's game type on each. A start lists the expected
 * widgets as not loaded, their reports tick them off, and the report that completes the list sends
 * the loaded event. The same map supplies the widget names for general errors, so a stop, which
 * clears it, empties those too.
 */
import { EventProp } from '@corvantile/corv-shared/common/types/analytics.types';
import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { mapQueueIdToQueueType } from '@corvantile/game-lol/client/queues';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolOverlayMixpanelService);

/**
 * Widgets missing here, such as the settings, are opened without an event.
 */
const REPORTED_WHEN_OPENED = new Set([
  WidgetName.GAME_OVERVIEW,
  WidgetName.MATCHUP_INFO,
  WidgetName.PLAYER_OVERVIEW,
]);

/** "gold-to-next-item" is "Gold to next item". A name from a page may be no widget's, and then has none. */
function formatWidgetName(widget: WidgetName): string | undefined {
  if (!Object.values(WidgetName).includes(widget)) return undefined;
  return widget.charAt(0).toUpperCase() + widget.slice(1).replaceAll('-', ' ');
}

/** Reports that the overlay has loaded, once a match, and which widgets are opened or fail. */
export class LolOverlayMixpanelServiceImpl {
  /** Whether each widget has reported itself. */
  readonly #widgetToLoad = new Map<WidgetName, boolean>();
  #tracking: { queueId: number; isLoadedEventSent: boolean } | null = null;

  /** Does nothing while a tracking runs. */
  startOverlayLoadedEventTracking(widgets: readonly WidgetName[], queueId: number): void {
    if (this.#tracking) return;
    logger.info('start overlay loaded event tracking', widgets);
    for (const widget of widgets) this.#widgetToLoad.set(widget, false);
    this.#tracking = { queueId, isLoadedEventSent: false };
  }

  stopOverlayLoadedEventTracking(): void {
    logger.info('stop overlay loaded event tracking', Object.fromEntries(this.#widgetToLoad));
    this.#widgetToLoad.clear();
    this.#tracking = null;
  }

  onWidgetLoaded(widgetName: WidgetName): void {
    // A widget that the start didn't list is added here as loaded, so it holds nothing back but
    // does appear among the reported names.
    this.#widgetToLoad.set(widgetName, true);
    const widgets = Object.fromEntries(this.#widgetToLoad);
    logger.info('Widget loaded', widgetName, widgets);
    // With two of three widgets loaded, the remaining false ends the method here. The third report
    // gets through, and later ones are stopped by isLoadedEventSent until a new tracking begins.
    if (!this.#tracking || this.#tracking.isLoadedEventSent || !Object.values(widgets).every(Boolean)) return;
    logger.info('dispatch overlay loaded mixpanel event', widgets);
    this.#track('LoL overlay loaded', { [EventProp.Widget]: this.#allWidgets.map(formatWidgetName) });
    this.#tracking.isLoadedEventSent = true;
  }

  onWidgetVisibleOn(widgetName: WidgetName): void {
    if (REPORTED_WHEN_OPENED.has(widgetName)) this.#track(`${formatWidgetName(widgetName)} overlay opened`);
  }

  onWidgetError(widgetName: WidgetName, error: unknown, errorMessage: string): void {
    this.#trackError([widgetName], error, errorMessage);
  }

  /**
   * The error belongs to no single widget, so it names those in the map; after a stop that list is
   * empty.
   */
  registerOverlayGeneralError(error: unknown, errorMessage: string): void {
    this.#trackError(this.#allWidgets, error, errorMessage);
  }

  get #allWidgets(): WidgetName[] {
    return [...this.#widgetToLoad.keys()];
  }

  #trackError(widgets: readonly WidgetName[], error: unknown, errorMessage: string): void {
    this.#track('LoL overlay error', {
      [EventProp.Widget]: widgets.map(formatWidgetName),
      [EventProp.Error]: error,
      [EventProp.ErrorMessage]: errorMessage,
    });
  }

  #track(name: string, properties: Record<string, unknown> = {}): void {
    // Outside a tracking the queue isn't known and the type is UNKNOWN; with queue 420 it is
    // RANKED_SOLO.
    const gameType = this.#tracking
      ? mapQueueIdToQueueType(this.#tracking.queueId, null, logger)
      : GameQueueType.UNKNOWN;
    // The game type comes last and so wins over a property of the same name.
    Mixpanel.trackEvent(name, { ...properties, [EventProp.GameType]: gameType });
  }
}
