/**
 * Overlay windows are placed in physical pixels from the game window's top-left corner, while their pages lay out
 * in logical pixels. Nothing is clamped: a widget larger than the game gets negative coordinates.
 */
import { Channel } from '@corvantile/framework/bridge/channels';
import { type Rect, roundRect } from '@corvantile/framework/geometry';
import type { OverlayWindow } from '@corvantile/platform/overlay/overlay-package.types';

interface Target {
  browserWindow: OverlayWindow;
}

type Numbers<Name extends string> = Record<Name, number>;
type GameSize = 'logicalGameWidth' | 'logicalGameHeight';
type WidgetSize = 'logicalWidgetWidth' | 'logicalWidgetHeight';
type Measures<Name extends string> = Numbers<Name | 'dpiScale'>;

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
}: Target & Numbers<'physicalGameWidth' | 'physicalGameHeight'>): void {
  ensureWindowDPI(browserWindow);
  browserWindow.setBounds(roundRect({ x: 0, y: 0, width, height }));
}

/** Keeps the window's position. */
// @unused
export function ensureWindowSize({ browserWindow, ...p }: Target & Numbers<WidgetSize>): void {
  const dpiScale = ensureWindowDPI(browserWindow);
  browserWindow.setBounds({
    width: p.logicalWidgetWidth * dpiScale,
    height: p.logicalWidgetHeight * dpiScale,
  });
}

/** Places a widget at a fraction of the room that it leaves: 0 is the left or top, 1 the right or bottom. */
function align(
  p: Measures<GameSize | WidgetSize>,
  { across, down, userScale = 1 }: { across: number; down: number; userScale?: number },
): Rect {
  const width = p.logicalWidgetWidth * userScale * p.dpiScale;
  const height = p.logicalWidgetHeight * userScale * p.dpiScale;
  return roundRect({
    x: (p.logicalGameWidth * p.dpiScale - width) * across,
    y: (p.logicalGameHeight * p.dpiScale - height) * down,
    width,
    height,
  });
}

export function calculateCenterWidgetBounds(
  p: Measures<GameSize | 'logicalBaseWidgetWidth' | 'logicalBaseWidgetHeight' | 'userScale'>,
): Rect {
  const size = {
    logicalWidgetWidth: p.logicalBaseWidgetWidth,
    logicalWidgetHeight: p.logicalBaseWidgetHeight,
  };
  return align({ ...p, ...size }, { across: 0.5, down: 0.5, userScale: p.userScale });
}

export function calculateRightSideFullHeightWidgetBounds(
  p: Measures<GameSize | 'logicalSideWidth' | 'userScale'>,
): Rect {
  const width = p.logicalSideWidth * p.userScale * p.dpiScale;
  return roundRect({
    x: p.logicalGameWidth * p.dpiScale - width,
    y: 0,
    width,
    height: p.logicalGameHeight * p.dpiScale,
  });
}

export function calculateLeftCenterSideFixedSizeWidgetBounds(
  p: Measures<WidgetSize | 'logicalGameHeight' | 'logicalLeftOffset' | 'userScale'>,
): Rect {
  const atLeftEdge = align({ ...p, logicalGameWidth: 0 }, { across: 0, down: 0.5, userScale: p.userScale });
  return { ...atLeftEdge, x: Math.round(p.logicalLeftOffset * p.userScale * p.dpiScale) };
}

// The placements below take no user scale: their callers' sizes include it.

export function calculateLeftBottomCornerWidgetBounds(p: Measures<WidgetSize | 'logicalGameHeight'>): Rect {
  return { ...align({ ...p, logicalGameWidth: 0 }, { across: 0, down: 1 }), x: 0 };
}

export function calculateRightBottomCornerWidgetBounds(p: Measures<WidgetSize | GameSize>): Rect {
  return align(p, { across: 1, down: 1 });
}

export function calculateRightCenterWidgetBounds(p: Measures<WidgetSize | GameSize>): Rect {
  return align(p, { across: 1, down: 0.5 });
}

/** The size keeps its fractions; the window rounds them. */
export function calculateWidgetPositionByCoordinates(
  p: Measures<WidgetSize | 'logicalPositionLeft' | 'logicalPositionTop'>,
): Rect {
  return {
    x: Math.round(p.logicalPositionLeft * p.dpiScale),
    y: Math.round(p.logicalPositionTop * p.dpiScale),
    width: p.logicalWidgetWidth * p.dpiScale,
    height: p.logicalWidgetHeight * p.dpiScale,
  };
}

/** Turns a calculator into a function that zooms a window's page for its display and places the window. */
function adjuster<Name extends string>(calculate: (measures: Measures<Name>) => Rect) {
  return (params: Target & Numbers<Exclude<Name, 'dpiScale'>>): void => {
    const dpiScale = ensureWindowDPI(params.browserWindow);
    params.browserWindow.setBounds(calculate({ ...params, dpiScale } as Measures<Name>));
  };
}

// @unused
export const adjustCenterWidgetPosition = adjuster(calculateCenterWidgetBounds);
// @unused
export const adjustRightSideFullHeightWidgetPosition = adjuster(calculateRightSideFullHeightWidgetBounds);
// @unused
export const adjustLeftCenterSideFixedSizeWidget = adjuster(calculateLeftCenterSideFixedSizeWidgetBounds);
// @unused
export const adjustLeftBottomCornerWidgetPosition = adjuster(calculateLeftBottomCornerWidgetBounds);
// @unused
export const adjustRightBottomCornerWidgetPosition = adjuster(calculateRightBottomCornerWidgetBounds);
// @unused
export const adjustRightCenterWidgetPosition = adjuster(calculateRightCenterWidgetBounds);
// @unused
export const adjustWidgetPositionByCoordinates = adjuster(calculateWidgetPositionByCoordinates);
