// Where a widget lies and how large it is, in the logical pixels of the game's window.

import { clamp } from '@corvantile/corv-shared/common/utils/math';
import type { Point, Size } from '@corvantile/framework/geometry';

/** `'full'` is the screen's side less the offsets on that axis. */
type Dimensions = Record<keyof Size, number | 'full'>;

/** An axis without an offset is centred. */
type EdgeOffsets = Partial<Record<'top' | 'right' | 'bottom' | 'left', number>>;

type Alignment = 'center' | 'left' | 'right' | `${'top' | 'bottom'}${'' | '-left' | '-right'}`;

interface AlignedOffsets {
  alignment: Alignment;
  offsetX?: number;
  offsetY?: number;
}

type Offsets = EdgeOffsets | AlignedOffsets | { sideGap: number };

export interface WidgetLayoutConfig {
  /** At scale 1. */
  dimensions: Dimensions | ((screen: { screenWidth: number; screenHeight: number }) => Dimensions);
  /** Never scaled. Without any, the widget lies in the top-left corner. */
  offsets?: Offsets;
  zIndex: number;
}

export interface WidgetLayout {
  baseDimensions: Size;
  widgetWidthMultiplier: number;
  widgetHeightMultiplier: number;
  contentScale: number;
  finalDimensions: Size;
  position: Point;
}

interface LayoutRequest {
  config: WidgetLayoutConfig;
  screenSize: Size;
  userScale: number;
  savedPosition?: Point;
}

/** A minimised game reports a window of next to no size. */
export const hasRoom = ({ width, height }: Size) => width >= 10 && height >= 10;

/** The user's scale enlarges a widget only as far as it still fits the screen. */
export function computeWidgetLayout({
  config,
  screenSize,
  userScale,
  savedPosition,
}: LayoutRequest): WidgetLayout {
  const { dimensions, offsets } = config;
  const { width, height } =
    typeof dimensions === 'function'
      ? dimensions({ screenWidth: screenSize.width, screenHeight: screenSize.height })
      : dimensions;
  const { top = 0, right = 0, bottom = 0, left = 0 } = toEdges(offsets);
  const baseDimensions = {
    width: width === 'full' ? screenSize.width - left - right : width,
    height: height === 'full' ? screenSize.height - top - bottom : height,
  };
  const fits = [fitRatio(screenSize.width, width), fitRatio(screenSize.height, height)];
  const contentScale = width === 'full' && height === 'full' ? 1 : Math.min(userScale, ...fits);
  const widgetWidthMultiplier = width === 'full' ? 1 : contentScale;
  const widgetHeightMultiplier = height === 'full' ? 1 : contentScale;
  const finalDimensions = {
    width: baseDimensions.width * widgetWidthMultiplier,
    height: baseDimensions.height * widgetHeightMultiplier,
  };
  const wanted = savedPosition ?? placeByOffsets(offsets, finalDimensions, screenSize);
  const position = clampToBounds(wanted, finalDimensions, screenSize);
  return {
    baseDimensions,
    widgetWidthMultiplier,
    widgetHeightMultiplier,
    contentScale,
    finalDimensions,
    position,
  };
}

export function alignmentToOffsets({ alignment, offsetX = 0, offsetY = 0 }: AlignedOffsets): EdgeOffsets {
  const distances = { top: offsetY, bottom: offsetY, left: offsetX, right: offsetX };
  return Object.fromEntries(Object.entries(distances).filter(([edge]) => alignment.includes(edge)));
}

/** A box that is larger than the bounds keeps its top-left corner in view. */
export function clampToBounds(position: Point, box: Size, bounds: Size): Point {
  if (!hasRoom(bounds)) return position;
  return {
    x: clamp(position.x, 0, bounds.width - box.width),
    y: clamp(position.y, 0, bounds.height - box.height),
  };
}

function fitRatio(screenSide: number, side: number | 'full'): number {
  if (side === 'full') return Infinity;
  return side > 0 ? screenSide / side : 1;
}

function toEdges(offsets: Offsets = {}): EdgeOffsets {
  if ('alignment' in offsets) return alignmentToOffsets(offsets);
  if (!('sideGap' in offsets)) return offsets;
  const gap = offsets.sideGap;
  return { top: gap, right: gap, bottom: gap, left: gap };
}

function placeByOffsets(offsets: Offsets | undefined, box: Size, screen: Size): Point {
  if (!offsets) return { x: 0, y: 0 };
  // The same gap on all sides leaves a box in the middle.
  const { top, right, bottom, left } = 'sideGap' in offsets ? ({} as EdgeOffsets) : toEdges(offsets);
  return {
    x: placeOnAxis(screen.width - box.width, left, right),
    y: placeOnAxis(screen.height - box.height, top, bottom),
  };
}

function placeOnAxis(room: number, fromStart?: number, fromEnd?: number): number {
  return fromStart ?? (fromEnd === undefined ? room / 2 : room - fromEnd);
}
