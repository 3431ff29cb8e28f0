// Hints that lie on the game's own controls take their place from layouts that were measured at common resolutions.

import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import type { Size } from '@corvantile/framework/geometry';

/** Up to this distance between two resolutions the game draws its controls at the same size. */
const NEAR_PIXELS = 120;

export interface FittedLayout<Entry> {
  entry: Entry;
  /** A length or height of the entry, in the game at hand. */
  length(measured: number): number;
  /** A distance from the left edge. The game keeps its controls in the middle. */
  left(measured: number): number;
}

/** The nearest entry as it is; failing that, the nearest of the game's shape or of any, scaled by the height. */
export function fitLayout<Entry extends Size>(table: readonly Entry[], game: Size): FittedLayout<Entry> {
  const distance = ({ width, height }: Size) => Math.hypot(width - game.width, height - game.height);
  const aspect = ({ width, height }: Size) => Math.round((width * 100) / height);
  const byDistance = table.toSorted((a, b) => distance(a) - distance(b));
  const nearest = byDistance[0]!;
  const isNear = distance(nearest) <= NEAR_PIXELS;
  const entry = isNear ? nearest : (byDistance.find((other) => aspect(other) === aspect(game)) ?? nearest);
  const factor = isNear ? 1 : game.height / entry.height;
  return {
    entry,
    length: (measured) => measured * factor,
    left: (measured) => measured * factor - (entry.width * factor - game.width) / 2,
  };
}

/**
 * How many of the game's pixels make one of the scaled root; 0 while that is unknown. The display's ratio comes
 * from the same record as the size, since `devicePixelRatio` follows a move to another display at its own time.
 */
export function gamePixelsPerUnit(overlayScale: number, screen: GameResolution): number {
  const { width, height, logicalWidth } = screen;
  return height > 0 && logicalWidth > 0 ? (overlayScale * width) / logicalWidth : 0;
}
