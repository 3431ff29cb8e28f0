import type {
  WidgetPlacement,
  WidgetPos,
} from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Point, Rect, Size } from '@corvantile/framework/geometry';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftDimensionsBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import type {
  TftOverlayWindowDimensions,
  TftWidgetPositionsMap,
} from '@corvantile/game-tft/overlay/overlay-state';
import {
  processTftWidgetPosition,
  translateTftWidgetPosToRelativePos,
} from '@corvantile/game-tft/overlay/widget-positions';
import { TFTOverlayWidget as Widget } from '@corvantile/game-tft/overlay/widgets';
import type { TftSettingsServiceImpl } from './settings-service';

/** Where each widget's position is kept: the name of its getter and setter in the settings service. */
const SLOTS = {
  [Widget.MAIN_MENU]: 'MainMenuPos',
  [Widget.TEAM_COMPS]: 'TeamCompsPos',
  [Widget.NOTIFICATIONS]: 'NotificationsPos',
  [Widget.RECOMMENDED_ITEMS]: 'MainGroupWidgetsPos',
  [Widget.ITEMS_CHEAT_SHEET]: 'MainGroupWidgetsPos',
  [Widget.SETTINGS]: 'MainGroupWidgetsPos',
  [Widget.LIVE_AUGMENTS]: 'LiveAugmentsWidgetPos',
  [Widget.RECOMMENDED_AUGMENTS]: 'RecommendedAugmentsWidgetPos',
  [Widget.RECOMMENDED_ANOMALIES]: 'RecommendedAnomaliesWidgetPos',
  [Widget.RECOMMENDED_POWER_UPS]: 'RecommendedPowerUpsWidgetPos',
  [Widget.SHOP_HIGHLIGHTED_CHAMPIONS]: 'ShopHighlightedChampionsWidgetPos',
  [Widget.LEVELLING]: 'LevellingWidgetPos',
} as const;

type DraggableWidget = Exclude<Widget, typeof Widget.SHOP_HIGHLIGHTED_CHAMPIONS>;

/** The overlay's size and the widgets' positions. Turns each step of a drag into a stored position. */
export class TftDimensionsServiceImpl implements TftDimensionsBridge {
  readonly #bus: BaseEventBus;
  readonly #settings: TftSettingsServiceImpl;
  #overlaySize: Size | null = null;
  #gameScreenInfo: GameResolution | null = null;
  isDragging = false;

  constructor(bus: BaseEventBus, settings: TftSettingsServiceImpl) {
    this.#bus = bus;
    this.#settings = settings;
  }

  setOverlaySize({ width, height }: Size): void {
    this.#overlaySize = { width, height };
    this.#bus.dispatchEvent(Event.TFT_OVERLAY_SIZE_CHANGED, this.getOverlayWindowDimensions());
  }

  getOverlayWindowDimensions(): TftOverlayWindowDimensions {
    return { overlaySize: this.#overlaySize, overlayBounds: this.getOverlayBounds() };
  }

  getOverlayBounds(): Rect {
    return { x: 0, y: 0, width: this.#overlaySize?.width || 0, height: this.#overlaySize?.height || 0 };
  }

  setGameScreenInfo(info: GameResolution): void {
    this.#gameScreenInfo = info;
  }

  getGameScreenInfo(): GameResolution | null {
    return this.#gameScreenInfo;
  }

  getWidgetPosition(): TftWidgetPositionsMap {
    return {
      mainMenuWidgetPos: this.getMainMenuWidgetPos(),
      teamCompsWidgetPos: this.getTeamCompsWidgetPos(),
      notificationsWidgetPos: this.getNotificationsWidgetPos(),
      recommendedItemsWidgetPos: this.getRecommendedItemsWidgetPos(),
      itemsCheatSheetWidgetPos: this.getItemsCheatSheetWidgetPos(),
      settingsWidgetPos: this.getSettingsWidgetPos(),
      liveAugmentsWidgetPos: this.getLiveAugmentsWidgetPos(),
      recommendedAugmentsWidgetPos: this.getRecommendedAugmentsWidgetPos(),
      recommendedAnomaliesWidgetPos: this.getRecommendedAnomaliesWidgetPos(),
      recommendedPowerUpsWidgetPos: this.getRecommendedPowerUpsWidgetPos(),
      shopHighlightedChampionsWidgetPos: this.getShopHighlightedChampionsWidgetPos(),
    };
  }

  getMainMenuWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.MAIN_MENU);
  }

  getTeamCompsWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.TEAM_COMPS);
  }

  getNotificationsWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.NOTIFICATIONS);
  }

  getRecommendedItemsWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.RECOMMENDED_ITEMS);
  }

  getItemsCheatSheetWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.ITEMS_CHEAT_SHEET);
  }

  getSettingsWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.SETTINGS);
  }

  getLiveAugmentsWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.LIVE_AUGMENTS);
  }

  getRecommendedAugmentsWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.RECOMMENDED_AUGMENTS);
  }

  getRecommendedAnomaliesWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.RECOMMENDED_ANOMALIES);
  }

  getRecommendedPowerUpsWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.RECOMMENDED_POWER_UPS);
  }

  getShopHighlightedChampionsWidgetPos(): WidgetPlacement {
    return this.#placementOf(Widget.SHOP_HIGHLIGHTED_CHAMPIONS);
  }

  getLevellingWidgetPos(): WidgetPos {
    return this.#settings.getLevellingWidgetPos();
  }

  setMainMenuWidgetPos(delta: Point): void {
    this.#drag(Widget.MAIN_MENU, delta);
  }

  setTeamCompsWidgetPos(delta: Point): void {
    this.#drag(Widget.TEAM_COMPS, delta);
  }

  setRecommendedItemsWidgetPos(delta: Point): void {
    this.#drag(Widget.RECOMMENDED_ITEMS, delta);
  }

  setItemsCheatSheetWidgetPos(delta: Point): void {
    this.#drag(Widget.ITEMS_CHEAT_SHEET, delta);
  }

  setSettingsWidgetPos(delta: Point): void {
    this.#drag(Widget.SETTINGS, delta);
  }

  setLiveAugmentsWidgetPos(delta: Point): void {
    this.#drag(Widget.LIVE_AUGMENTS, delta);
  }

  setRecommendedAugmentsWidgetPos(delta: Point): void {
    this.#drag(Widget.RECOMMENDED_AUGMENTS, delta);
  }

  setRecommendedAnomaliesWidgetPos(delta: Point): void {
    this.#drag(Widget.RECOMMENDED_ANOMALIES, delta);
  }

  setRecommendedPowerUpsWidgetPos(delta: Point): void {
    this.#drag(Widget.RECOMMENDED_POWER_UPS, delta);
  }

  setLevellingWidgetPos(delta: Point): void {
    this.#drag(Widget.LEVELLING, delta);
  }

  announcePositions(): void {
    this.#bus.dispatchEvent(Event.TFT_WIDGET_POSITIONS_CHANGED, this.getWidgetPosition());
  }

  startDrag(): void {
    this.isDragging = true;
  }

  stopDrag(): void {
    this.isDragging = false;
  }

  #placementOf(widget: Widget): WidgetPlacement {
    return translateTftWidgetPosToRelativePos(widget, this.#settings[`get${SLOTS[widget]}`]());
  }

  #drag(widget: DraggableWidget, delta: Point): void {
    if (this.#settings.getIsDragLocked()) return;
    const slot = SLOTS[widget];
    const position = this.#settings[`get${slot}`]();
    this.#settings[`set${slot}`](processTftWidgetPosition(widget, position, delta, this.#overlaySize));
    this.announcePositions();
  }
}
