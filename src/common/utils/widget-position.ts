/**
 * Overlay windows are placed in physical pixels from the game window's top-left corner, while their pages lay out
 * in logical pixels. Nothing is clamped: a widget larger than the game gets negative coordinates.
 */
import { Channel } from '@corvantile/framework/bridge/channels';
import { type Rect, roundRect } from '@corvantile/framework/geometry';
import type { OverlayWindow } from '@corvantile/platform/overlay/overlay-package.types';

type Numbers<Name extends string> = Record<Name, number>;

/** Tells the page the scale of its display, which it takes as its zoom, and answers that scale. */
export function ensureWindowDPI(browserWindow: OverlayWindow): number {
  const dpiScale = browserWindow.getDisplay().scaleFactor;
  browserWindow.send(Channel.OverlayZoom, dpiScale);
  return dpiScale;
}

export function setWindowBoundsToFullScreen({
  browserWindow,
  physicalGameWidth: width,
  physicalGameHeight: height,
}: { browserWindow: OverlayWindow } & Numbers<'physicalGameWidth' | 'physicalGameHeight'>): void {
  ensureWindowDPI(browserWindow);
  browserWindow.setBounds(roundRect({ x: 0, y: 0, width, height }));
}

export function calculateCenterWidgetBounds({
  dpiScale,
  userScale,
  ...p
}: Numbers<
  | 'logicalGameWidth'
  | 'logicalGameHeight'
  | 'logicalBaseWidgetWidth'
  | 'logicalBaseWidgetHeight'
  | 'userScale'
  | 'dpiScale'
>): Rect {
  const width = p.logicalBaseWidgetWidth * userScale * dpiScale;
  const height = p.logicalBaseWidgetHeight * userScale * dpiScale;
  return roundRect({
    x: (p.logicalGameWidth * dpiScale - width) / 2,
    y: (p.logicalGameHeight * dpiScale - height) / 2,
    width,
    height,
  });
}
