/*
 * Reports what happens in the TFT overlay windows to Mixpanel, under fixed event names.
 * `TftOverlayTrackers` finds the client on the page once and hands it to two trackers, one for the
 * overlay and its widgets and one for the live companion. Their methods turn plain arguments into
 * named properties and send them on without keeping anything. The names are what reports are built
 * on, so a renamed event or property starts a new series.
 */
import { formatAnalyticsBool } from '@corvantile/corv-shared/common/format/analytics';
import type { AnalyticsClient } from '@corvantile/corv-shared/common/types/analytics-client.types';
import { getPageGlobal } from '@corvantile/corv-shared/common/utils/dom';
import { IS_OVERLAY_VALUE } from '@corvantile/game-tft/analytics/game-overlay';

type Client = Pick<AnalyticsClient, 'trackEvent' | 'superPropsSet' | 'superPropsUnset' | 'peoplePropSet'>;

/** What a window reports of itself. The events that widgets share with the web app are in `TftAnalytics`. */
export class TftOverlayTrackers {
  readonly overlayAnalytics: TftOverlayAnalyticsTracker;
  readonly liveCompanion: TftLiveCompanionAnalyticsTracker;

  constructor() {
    // The client must be on the page before this runs. Without one the constructor throws at once,
    // and no tracker exists that would fail later at its first event.
    const client = getPageGlobal<Client | undefined>('__MIXPANEL__');
    if (!client) throw new Error('Mixpanel is not found');
    this.overlayAnalytics = new TftOverlayAnalyticsTracker(client);
    this.liveCompanion = new TftLiveCompanionAnalyticsTracker(client);
  }
}

export class TftOverlayAnalyticsTracker {
  readonly #client: Client;

  constructor(client: Client) {
    this.#client = client;
  }

  /**
   * Four booleans stand in a row, so the compiler does not notice two that are swapped. Their
   * order also differs from that of the properties below: `highlights` is second here and fourth
   * there.
   */
  tftOverlayLoaded(
    gameSet: string,
    teamComps: boolean,
    highlights: boolean,
    itemsCheatSheet: boolean,
    itemsRecommendation: boolean,
    defaultTeamComp: string,
    scale: number,
  ): void {
    // Super properties go along with later events, so they are set before the event below for it
    // to carry the game and the set.
    this.#client.superPropsSet({ Game: 'tft', 'Game set': gameSet });
    // These describe the user's profile and not the event: a later load overwrites them with the
    // settings of that time.
    this.#client.peoplePropSet({
      TeamCompsOn: formatAnalyticsBool(teamComps),
      ItemsCheatSheetOn: formatAnalyticsBool(itemsCheatSheet),
      ItemsRecommendationOn: formatAnalyticsBool(itemsRecommendation),
      HighlightsOn: formatAnalyticsBool(highlights),
      DefaultTeamComp: defaultTeamComp,
      Scale: scale,
    });
    this.#client.trackEvent('TFT overlay loaded');
  }

  tftOverlayUnloaded(): void {
    // Removed before the event, which therefore goes out without the set. `Game` is left in place.
    this.#client.superPropsUnset('Game set');
    this.#client.trackEvent('TFT overlay unloaded');
  }

  /**
   * Both lists come as ready strings and are sent unchanged; joining them is up to the caller.
   */
  liveAugmentsWidgetLoaded(round: number, augmentIds: string, displayedSlugs: string): void {
    this.#client.trackEvent('Live augments widget loaded', {
      Round: round,
      'Augment ids': augmentIds,
      'Augment displayed slugs': displayedSlugs,
    });
  }

  recommendedAugmentsWidgetLoaded(): void {
    this.#client.trackEvent('Recommended augments widget loaded');
  }

  recommendedAnomaliesWidgetLoaded(): void {
    this.#client.trackEvent('Recommended anomalies widget loaded');
  }

  recommendedPowerUpsWidgetLoaded(): void {
    this.#client.trackEvent('Recommended power ups widget loaded');
  }
}

/**
 * Its events all pass through `#track`, which marks them as coming from the overlay. A new one
 * should do the same, or it would lack that mark.
 */
export class TftLiveCompanionAnalyticsTracker {
  readonly #client: Client;

  constructor(client: Client) {
    this.#client = client;
  }

  liveCompanionErrorLoading(error: string): void {
    this.#track('TFT live companion error loading', { Error: error });
  }

  liveCompanionBadgeDisplayed(badge: string): void {
    this.#track('TFT live companion badge element displayed', { Badge: badge });
  }

  liveCompanionArchetypesDisplayed(): void {
    this.#track('TFT live companion archetypes element displayed');
  }

  liveCompanionCompetitorElementClicked(): void {
    this.#track('TFT live companion competitor element clicked');
  }

  /**
   * `props` is spread last, so a property named `Is Overlay` would replace the mark; the callers
   * here pass `Error` or `Badge`, or nothing, and spreading undefined adds nothing.
   */
  #track(name: string, props?: Record<string, string>): void {
    this.#client.trackEvent(name, { 'Is Overlay': IS_OVERLAY_VALUE, ...props });
  }
}
