/*
 * Checks the window arithmetic of two sibling modules with plain numbers: the best size for a work
 * area, the logical size of a game window, the correction of a misplaced window and the scale of a
 * widget. The display list is the platform's own, while the window is a stub that records its
 * `setBounds` calls.
 */
import { describeDisplay, DisplayList } from '@corvantile/platform/runtime/display-list';
import { expect, test, vi } from 'vitest';
import { calcWindowMaxScale, ensureWindowWithinScreenBounds } from './displays';
import { toGameWindowInfo, getOptimalWindowSize } from './window';

test.each([
  [1950, 1040, 1920, 1040],
  [1949, 1040, 1540, 800],
  [1366, 728, 1366, 728],
])('on a work area of %i by %i a window is best %i by %i', (areaWidth, areaHeight, width, height) => {
  const workAreaSize = { width: areaWidth, height: areaHeight };
  // The default size of 1 by 1 must have no effect, because only the about window takes it.
  expect(getOptimalWindowSize({ workAreaSize }, 'CORV_WEB_LOL', { width: 1, height: 1 })).toEqual({
    width,
    height,
  });
});

test("a game's window gets its logical size, unless a size is missing", () => {
  const size = { width: 2560, height: 1440 };
  const report = { size, bounds: { x: 5, y: 6, ...size }, focused: true };
  expect(toGameWindowInfo({ ...report, screen: { scaleFactor: 1.25 } })).toMatchObject({
    ...report,
    logicWidth: 2048,
    logicHeight: 1152,
    dpiScale: 1.25,
  });
  // Without a screen the scale counts as 1, so logical and physical width agree.
  expect(toGameWindowInfo(report)?.logicWidth).toBe(2560);
  expect(toGameWindowInfo({ ...report, size: { width: 2560 } })).toBeNull();
  expect(toGameWindowInfo({ size })).toBeNull();
});

// At x 1800 the window would end at 2100, so it moves to 1920 - 300 = 1620, where it just fits.
test.each([
  [-30, { x: 0, y: 10 }],
  [1800, { x: 1620, y: 10 }],
  [1620, null],
])('a window at x %i is corrected to %o', (x, position) => {
  const displays = new DisplayList([
    describeDisplay({ id: 1, bounds: { x: 0, y: 0, width: 1920, height: 1080 } }),
  ]);
  const window = { getBounds: () => ({ x, y: 10, width: 300, height: 200 }), setBounds: vi.fn() };
  expect(ensureWindowWithinScreenBounds(displays, window, 1920, 1080)).toEqual(position);
  expect(window.setBounds.mock.calls).toEqual(position ? [[position]] : []);
});

test("a widget keeps the user's scale as long as it fits", () => {
  const fit = {
    logicalGameWidth: 1280,
    logicalGameHeight: 720,
    logicalBaseWidgetWidth: 600,
    logicalBaseWidgetHeight: 400,
    logicalGapHorizontal: 40,
    logicalGapVertical: 40,
  };
  // Height is the limit: (720 - 2 * 40) / 400 = 1.6, while the width would allow (1280 - 2 * 40) /
  // 600 = 2.
  expect([1.2, 2].map((userScale) => calcWindowMaxScale({ ...fit, userScale }))).toEqual([1.2, 1.6]);
});
