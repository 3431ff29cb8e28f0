import type { Point, Rect, Size } from '@corvantile/framework/geometry';
import type { Display, Displays } from '@corvantile/platform/runtime/displays.types';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';

type Placed = Pick<AppWindow, 'getBounds'>;

/** The scale of the display nearest to the window's top-left corner. */
export function getDPI(displays: Displays, window: Placed): number {
  return displays.nearestTo(window.getBounds()).scaleFactor;
}

/** The one that the rectangle overlaps most. */
export function getDisplayByRect(displays: Displays, rect: Rect): Display {
  return displays.matching(rect);
}

/** In physical pixels, not rounded. */
export function getPrimaryDisplaySize(displays: Displays): Size {
  const { bounds, scaleFactor } = displays.primary();
  return { width: bounds.width * scaleFactor, height: bounds.height * scaleFactor };
}

/** Moves the window back onto a screen of this logical size and gives its new position; null when it was on it. */
// @unused
export function ensureWindowWithinScreenBounds(
  displays: Displays,
  window: Pick<AppWindow, 'getBounds' | 'setBounds'>,
  logicalWidth: number,
  logicalHeight: number,
): Point | null {
  const bounds = window.getBounds();
  const scale = getDPI(displays, window);
  const within = (start: number, length: number, extent: number) =>
    start < 0 ? 0 : Math.min(start, extent - length);
  const x = within(bounds.x, bounds.width, logicalWidth * scale);
  const y = within(bounds.y, bounds.height, logicalHeight * scale);
  if (x === bounds.x && y === bounds.y) return null;
  window.setBounds({ x: Math.round(x), y: Math.round(y) });
  return { x, y };
}

export interface WidgetFit {
  userScale: number;
  logicalGameWidth: number;
  logicalGameHeight: number;
  /** At scale 1. */
  logicalBaseWidgetWidth: number;
  logicalBaseWidgetHeight: number;
  /** Kept free on each side. */
  logicalGapHorizontal: number;
  logicalGapVertical: number;
}

/** The user's scale, or less where the widget would not fit the game. There is no lower bound. */
export function calcWindowMaxScale(fit: WidgetFit): number {
  return Math.min(
    fit.userScale,
    (fit.logicalGameWidth - 2 * fit.logicalGapHorizontal) / fit.logicalBaseWidgetWidth,
    (fit.logicalGameHeight - 2 * fit.logicalGapVertical) / fit.logicalBaseWidgetHeight,
  );
}
