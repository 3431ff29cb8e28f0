/*
 * Checks that `withNativeOrigins` finds the physical corner of each display from its scaled
 * bounds. Every row lists monitors with the primary first; the test derives the displays and the
 * native rectangles from the same row and expects the physical corners back.
 */
import { expect, test } from 'vitest';
import { describeDisplay } from '../display-list';
import { withNativeOrigins } from './native-origins';

/** A monitor in physical pixels, its scale, and where the browser has its corner. */
type Screen = [
  x: number,
  y: number,
  width: number,
  height: number,
  scale: number,
  scaledX: number,
  scaledY: number,
];

// In the second row the left monitor is 1920 pixels wide at 150 %, so its neighbour starts at 1920
// physically but at 1280 in scaled units.
test.each<[string, ...Screen[]]>([
  ['150 % right of 100 %', [0, 0, 1920, 1080, 1, 0, 0], [1920, 0, 2560, 1440, 1.5, 1920, 0]],
  ['100 % right of 150 %, alike in size', [0, 0, 1920, 1080, 1.5, 0, 0], [1920, 0, 1920, 1080, 1, 1280, 0]],
  [
    'four alike in a row',
    [0, 0, 3840, 2160, 1, 0, 0],
    [7680, 0, 3840, 2160, 2, 5760, 0],
    [-3840, 0, 3840, 2160, 3, -1280, 0],
    [3840, 0, 3840, 2160, 2, 3840, 0],
  ],
  [
    'one above and one to the left',
    [0, 0, 2560, 1440, 1.25, 0, 0],
    [0, -1080, 1920, 1080, 1.75, 0, -618],
    [-1920, 200, 1920, 1080, 1, -1920, 160],
  ],
])('displays find their monitors: %s', (_name, ...screens) => {
  const displays = screens.map(([, , width, height, scaleFactor, x, y], id) => {
    // Rounded up as whole units: 2560 / 1.5 gives 1707.
    const bounds = { x, y, width: Math.ceil(width / scaleFactor), height: Math.ceil(height / scaleFactor) };
    return describeDisplay({ id, bounds, scaleFactor });
  });
  const monitors = screens.map(([left, top, width, height]) => ({
    left,
    top,
    right: left + width,
    bottom: top + height,
  }));

  // Reversed, so that pairing by position in the list would fail.
  const origins = withNativeOrigins(displays, monitors.toReversed()).map(({ nativeOrigin }) => nativeOrigin);

  expect(origins).toEqual(screens.map(([x, y]) => ({ x, y })));
});
