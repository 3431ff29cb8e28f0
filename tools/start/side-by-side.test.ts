/*
 * Checks the layout of the two windows on several screen sizes, for a game of 1920 × 1080 at the
 * corner and for a smaller one away from it.
 */
import { overlapArea, type Size } from '@corvantile/framework/geometry';
import { expect, test } from 'vitest';
import { sideBySide, TITLE_BAR_HEIGHT } from './side-by-side';

const areaOf = ({ width, height }: Size) => width * height;

test.each([
  [1366, 768],
  [1920, 1080],
  [2560, 1080],
  [3440, 1440],
  [3840, 2160],
])(
  'on a screen of %i × %i, the game keeps its shape and leaves the main window in sight',
  (width, height) => {
    const screen = { x: 0, y: 0, width, height };
    for (const game of [
      { x: 0, y: 0, width: 1920, height: 1080 },
      { x: 950, y: 120, width: 960, height: 540 },
    ]) {
      const places = sideBySide(screen, game);
      expect(overlapArea(places.main, places.game)).toBe(0);
      // A window lies wholly on the screen just when its overlap with the screen equals its own
      // area.
      for (const place of Object.values(places)) expect(overlapArea(screen, place)).toBe(areaOf(place));
      // The title bar comes off first, as it is no part of the game's shape. Two decimals leave
      // room for rounded pixels: on the narrowest screen, 487 / 866 gives 0.5624 and not 0.5625.
      expect((places.game.height - TITLE_BAR_HEIGHT) / places.game.width).toBeCloseTo(9 / 16, 2);
    }
  },
);
