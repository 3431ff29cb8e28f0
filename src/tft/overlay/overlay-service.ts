/*
 * Works out how large the live companion may be and where each overlay window goes. The largest
 * scale is calculated first, stored and announced on the bus; the caller then reads it back and
 * passes it in as the scale for placing the window. Both steps measure the same room between the
 * team comps and the shop, so size and position agree. A failure while placing a window is logged
 * and not passed on.
 */
import type { OverlayManagerService } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.types';
import { calcWindowMaxScale } from '@corvantile/common/utils/displays';
import {
  calculateCenterWidgetBounds,
  ensureWindowDPI,
  setWindowBoundsToFullScreen,
} from '@corvantile/common/utils/widget-position';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { shopIn } from '@corvantile/game-tft/overlay/game-controls';
import type { TftOverlayWindowsBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import type { TftWidgetMaxScales } from '@corvantile/game-tft/overlay/overlay-state';
import {
  TftOverlayWidgetNameElectron as WidgetName,
  WIDGET_CLOSE_BUTTON_OFFSET,
  WIDGET_SHADOW_OFFSET,
} from '@corvantile/game-tft/overlay/widgets';
import { getWindowNameByTftWidgetNameElectron } from '@corvantile/game-tft/overlay/window-names';
import type { OverlayWindow } from '@corvantile/platform/overlay/overlay-package.types';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftSettingsServiceImpl } from './settings-service';

const logger = getLogger(TftLoggingCategory.TftOverlayServiceIn);

const TFT_LIVE_COMPANION_WIDGET_WIDTH = 1274 + WIDGET_CLOSE_BUTTON_OFFSET;
const TFT_LIVE_COMPANION_WIDGET_HEIGHT = 844 + WIDGET_CLOSE_BUTTON_OFFSET + WIDGET_SHADOW_OFFSET;
/** The widget keeps this far from each edge of the game. */
const TFT_LIVE_COMPANION_WIDGET_SIDE_GAP = 80;
/** The main window keeps the bar of the team comps at the game's upper edge. */
const TEAM_COMPS_BAR_HEIGHT = 64;

/**
 * The size at scale 1, close button and shadow included. The scale limit and the centring share
 * it, so a change here moves both.
 */
const LIVE_COMPANION_SIZE = {
  logicalBaseWidgetWidth: TFT_LIVE_COMPANION_WIDGET_WIDTH,
  logicalBaseWidgetHeight: TFT_LIVE_COMPANION_WIDGET_HEIGHT,
};

interface LogicalGameSize {
  logicalGameWidth: number;
  logicalGameHeight: number;
}

/** What the live companion has between the team comps and the game's shop, on which only its shadow may fall. */
function roomBesideShop(
  { logicalGameWidth: width, logicalGameHeight: height }: LogicalGameSize,
  userScale: number,
) {
  // The bar shrinks with a game narrower than 1920 but doesn't grow with a wider one: at scale 1
  // it takes 64 for a width of 1920 or 2560, and about 42.7 for 1280.
  const top = TEAM_COMPS_BAR_HEIGHT * Math.min(1, width / 1920) * userScale;
  return { top, height: height - top - shopIn({ width, height }).height };
}

/** The bounds of the three overlay windows: two cover the game, and the live companion is centred in it. */
export class TftOverlayServiceImpl implements TftOverlayWindowsBridge {
  readonly #bus: BaseEventBus;
  readonly #settings: Pick<TftSettingsServiceImpl, 'getDefaultScale'>;
  readonly #overlays: Pick<OverlayManagerService, 'getWindowByName'>;
  #maxScales: TftWidgetMaxScales | null = null;

  constructor(
    bus: BaseEventBus,
    settings: Pick<TftSettingsServiceImpl, 'getDefaultScale'>,
    overlays: Pick<OverlayManagerService, 'getWindowByName'>,
  ) {
    this.#bus = bus;
    this.#settings = settings;
    this.#overlays = overlays;
  }

  /** Only the live companion has a largest scale, which is never above the user's. */
  calculateWidgetMaxScale({ widgetName, ...gameSize }: { widgetName: WidgetName } & LogicalGameSize): void {
    if (widgetName !== WidgetName.LIVE_COMPANION_WINDOW) return;
    const userScale = this.#settings.getDefaultScale();
    // The user's scale is first capped by the room's height over the widget's height without its
    // shadow, as the shadow may fall on the shop. A room half as high as that allows 0.5 at most.
    // The room itself is measured with the uncapped scale, because the bar doesn't follow the
    // companion's limit.
    const scale = calcWindowMaxScale({
      ...gameSize,
      ...LIVE_COMPANION_SIZE,
      userScale: Math.min(
        userScale,
        roomBesideShop(gameSize, userScale).height /
          (TFT_LIVE_COMPANION_WIDGET_HEIGHT - WIDGET_SHADOW_OFFSET),
      ),
      logicalGapHorizontal: TFT_LIVE_COMPANION_WIDGET_SIDE_GAP,
      logicalGapVertical: TFT_LIVE_COMPANION_WIDGET_SIDE_GAP,
    });
    this.setWidgetMaxScale(widgetName, scale);
  }

  getWidgetMaxScale(widgetName: WidgetName): Nullable<number> {
    // Null before the first scale is stored, and undefined for a widget that has none.
    return this.#maxScales && this.#maxScales.get(widgetName);
  }

  setWidgetMaxScale(widgetName: WidgetName, scale: number): void {
    // A fresh copy each time, so a listener that kept the previous map doesn't see it change.
    // Copying null gives an empty map, which covers the first call.
    this.#maxScales = new Map(this.#maxScales).set(widgetName, scale);
    this.#bus.dispatchEvent(TftEventBusKeys.TFT_WIDGET_MAX_SCALE_CHANGED, this.#maxScales);
  }

  adjustInitialPositionForWindow({
    windowKey,
    ...placement
  }: { windowKey: string } & Parameters<typeof setWindowBoundsToFullScreen>[0]): void {
    try {
      setWindowBoundsToFullScreen(placement);
    } catch (error) {
      logger.error(`Unable to adjust initial position for window with key ${windowKey}`, error);
    }
  }

  adjustLiveCompanionWindowInitialPosition({
    browserWindow,
    ...placement
  }: { browserWindow: OverlayWindow; userScale: number } & LogicalGameSize): void {
    try {
      const dpiScale = ensureWindowDPI(browserWindow);
      // Uses the default scale and not `placement.userScale`, which is the companion's own and may
      // be smaller.
      const room = roomBesideShop(placement, this.#settings.getDefaultScale());
      const shadow = WIDGET_SHADOW_OFFSET * placement.userScale;
      // The height must follow the spread, since it replaces the game's. Adding the shadow centres
      // the visible part: with a room of 816, a shadow of 20 and a widget of 700 in all, the top
      // is (836 - 700) / 2 = 68, and the visible 680 leaves 68 below as well.
      const measures = {
        ...placement,
        ...LIVE_COMPANION_SIZE,
        logicalGameHeight: room.height + shadow,
        dpiScale,
      };
      const bounds = calculateCenterWidgetBounds(measures);
      // The centring knows nothing of the bar above the room, so its height is added here,
      // converted from logical units: 64 at a DPI scale of 1.5 moves the window down by 96.
      browserWindow.setBounds({ ...bounds, y: bounds.y + room.top * dpiScale });
    } catch (error) {
      logger.error('Unable to adjust live companion window position', error);
    }
  }

  async closeWidgetWindow(widgetName: string): Promise<void> {
    logger.debug('close widget window', { widgetName });
    const windowKey = getWindowNameByTftWidgetNameElectron(widgetName);
    if (windowKey) this.#overlays.getWindowByName(windowKey)?.window.close();
    else logger.debug("closeWidgetWindow - can't find window name by widget name", { widgetName });
  }
}
