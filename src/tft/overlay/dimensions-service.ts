/*
 * Holds the overlay's size and the game's screen data in memory, while the widgets' positions live
 * in the app settings. A new size or a moved widget is stored first and then announced on the bus,
 * with a payload built from what was just stored.
 */
import { processPosition } from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Point, Rect, Size } from '@corvantile/framework/geometry';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftDimensionsBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import type {
  TftOverlayWindowDimensions,
  TftWidgetPositions,
} from '@corvantile/game-tft/overlay/overlay-state';
import {
  PLACED_TFT_WIDGETS,
  type PlacedTftWidgetName,
  TFT_WIDGETS,
} from '@corvantile/game-tft/overlay/widgets';
import type { TftSettingsServiceImpl } from './settings-service';

/** The overlay's size and the widgets' positions. Turns each step of a drag into a stored position. */
export class TftDimensionsServiceImpl implements TftDimensionsBridge {
  readonly #bus: BaseEventBus;
  readonly #appSettings: Pick<SettingsAccess, 'get' | 'set'>;
  readonly #settings: Pick<TftSettingsServiceImpl, 'getIsDragLocked'>;
  /**
   * Null until the first setOverlaySize.
   */
  #overlaySize: Size | null = null;
  #gameScreenInfo: GameResolution | null = null;
  isDragging = false;

  constructor(
    bus: BaseEventBus,
    appSettings: Pick<SettingsAccess, 'get' | 'set'>,
    settings: Pick<TftSettingsServiceImpl, 'getIsDragLocked'>,
  ) {
    this.#bus = bus;
    this.#appSettings = appSettings;
    this.#settings = settings;
  }

  setOverlaySize({ width, height }: Size): void {
    // Copies the two numbers, so later changes to the caller's object do not reach the stored
    // size.
    this.#overlaySize = { width, height };
    this.#bus.dispatchEvent(Event.TFT_OVERLAY_SIZE_CHANGED, this.getOverlayWindowDimensions());
  }

  getOverlayWindowDimensions(): TftOverlayWindowDimensions {
    // A null overlaySize tells an unknown size apart from a real one, which the bounds cannot do,
    // as they then read zero.
    return { overlaySize: this.#overlaySize, overlayBounds: this.getOverlayBounds() };
  }

  getOverlayBounds(): Rect {
    // A size of 1920 × 1080 gives a rectangle from 0, 0 with that width and height; an unknown
    // size gives an empty one.
    return { x: 0, y: 0, width: this.#overlaySize?.width || 0, height: this.#overlaySize?.height || 0 };
  }

  setGameScreenInfo(info: GameResolution): void {
    this.#gameScreenInfo = info;
  }

  getGameScreenInfo(): GameResolution | null {
    return this.#gameScreenInfo;
  }

  getWidgetPositions(): TftWidgetPositions {
    // Reads the settings at each call, so nothing here can go stale. The cast is needed because
    // fromEntries loses the widget names from the type.
    return Object.fromEntries(
      PLACED_TFT_WIDGETS.map((name) => [name, this.#appSettings.get(TFT_WIDGETS[name].place.setting)]),
    ) as TftWidgetPositions;
  }

  moveWidget(name: PlacedTftWidgetName, step: Point): void {
    // A locked widget drops the step: nothing is written and no event is sent.
    if (this.#settings.getIsDragLocked()) return;
    const { corner, setting } = TFT_WIDGETS[name].place;
    const position = this.#appSettings.get(setting);
    // The step is added to the position stored by the step before, so a caller must pass the
    // distance since its last call, not since the drag began.
    this.#appSettings.set(setting, processPosition(corner, position, step, this.#overlaySize));
    this.announcePositions();
  }

  announcePositions(): void {
    this.#bus.dispatchEvent(Event.TFT_WIDGET_POSITIONS_CHANGED, this.getWidgetPositions());
  }

  startDrag(): void {
    this.isDragging = true;
  }

  stopDrag(): void {
    this.isDragging = false;
  }
}
