/*
 * Gives each movable widget position a getter and a setter over its own key in the app settings.
 * Nothing is cached here: a read goes to the store and a write goes straight into it, so several
 * instances over one store agree with each other. The class knows neither the overlay's size nor
 * whether dragging is locked, so a caller has to settle both before it writes.
 */
import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import type { WidgetPos } from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import { TftSettingsKey as Key } from '@corvantile/game-tft/types/desktop/settings.types';

export type AppSettings = Pick<AppSettingsService, 'get' | 'set' | 'assume'>;

/** The part of the TFT settings that keeps the widgets' positions. Announcing them is the dimensions service's task. */
export class TftStoredPositions {
  readonly #settings: AppSettings;

  constructor(settings: AppSettings) {
    this.#settings = settings;
  }

  /**
   * The stored value is handed on as it is, without a check or a fallback. This holds for the
   * other getters that read the store too, so a position for a widget not yet moved has to come
   * from the app settings.
   */
  getMainMenuPos(): WidgetPos {
    return this.#settings.get(Key.TFT_OVERLAY_MAIN_WIDGET_POS);
  }

  /**
   * Replaces the whole position. To change one coordinate, a caller has to pass the other along as
   * well.
   */
  setMainMenuPos(pos: WidgetPos): void {
    this.#settings.set(Key.TFT_OVERLAY_MAIN_WIDGET_POS, pos);
  }

  getTeamCompsPos(): WidgetPos {
    return this.#settings.get(Key.TFT_OVERLAY_TEAM_COMPS_WIDGET_POS);
  }

  setTeamCompsPos(pos: WidgetPos): void {
    this.#settings.set(Key.TFT_OVERLAY_TEAM_COMPS_WIDGET_POS, pos);
  }

  getNotificationsPos(): WidgetPos {
    return this.#settings.get(Key.TFT_OVERLAY_NOTIFICATIONS_POS);
  }

  setNotificationsPos(pos: WidgetPos): void {
    this.#settings.set(Key.TFT_OVERLAY_NOTIFICATIONS_POS, pos);
  }

  getMainGroupWidgetsPos(): WidgetPos {
    return this.#settings.get(Key.TFT_OVERLAY_MAIN_GROUP_WIDGETS_POS);
  }

  setMainGroupWidgetsPos(pos: WidgetPos): void {
    this.#settings.set(Key.TFT_OVERLAY_MAIN_GROUP_WIDGETS_POS, pos);
  }

  getLiveAugmentsWidgetPos(): WidgetPos {
    return this.#settings.get(Key.TFT_OVERLAY_LIVE_AUGMENTS_WIDGET_POS);
  }

  setLiveAugmentsWidgetPos(pos: WidgetPos): void {
    this.#settings.set(Key.TFT_OVERLAY_LIVE_AUGMENTS_WIDGET_POS, pos);
  }

  getRecommendedAugmentsWidgetPos(): WidgetPos {
    return this.#settings.get(Key.TFT_OVERLAY_RECOMMENDED_AUGMENTS_WIDGET_POS);
  }

  setRecommendedAugmentsWidgetPos(pos: WidgetPos): void {
    this.#settings.set(Key.TFT_OVERLAY_RECOMMENDED_AUGMENTS_WIDGET_POS, pos);
  }

  getRecommendedAnomaliesWidgetPos(): WidgetPos {
    return this.#settings.get(Key.TFT_OVERLAY_RECOMMENDED_ANOMALIES_WIDGET_POS);
  }

  setRecommendedAnomaliesWidgetPos(pos: WidgetPos): void {
    this.#settings.set(Key.TFT_OVERLAY_RECOMMENDED_ANOMALIES_WIDGET_POS, pos);
  }

  getRecommendedPowerUpsWidgetPos(): WidgetPos {
    return this.#settings.get(Key.TFT_OVERLAY_RECOMMENDED_POWER_UPS_WIDGET_POS);
  }

  setRecommendedPowerUpsWidgetPos(pos: WidgetPos): void {
    this.#settings.set(Key.TFT_OVERLAY_RECOMMENDED_POWER_UPS_WIDGET_POS, pos);
  }

  getLevellingWidgetPos(): WidgetPos {
    return this.#settings.get(Key.TFT_OVERLAY_LEVELLING_WIDGET_POS);
  }

  setLevellingWidgetPos(pos: WidgetPos): void {
    this.#settings.set(Key.TFT_OVERLAY_LEVELLING_WIDGET_POS, pos);
  }

  /** The highlights lie on the game's own shop, and are never moved. */
  getShopHighlightedChampionsWidgetPos(): WidgetPos {
    // A new object at each call, so a caller that changes it does not affect the next one. There
    // is no key and no setter for it.
    return { x: 0, y: 0 };
  }
}
