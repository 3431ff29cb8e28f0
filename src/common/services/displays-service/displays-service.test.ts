/*
 * Checks which display answers are stored and which are live, and how a monitor's physical
 * rectangles are matched to a display. Both parts share two neighbouring displays, one scaled and
 * one with its taskbar on top.
 */
import { describeDisplay, DisplayList } from '@corvantile/platform/runtime/display-list';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test, vi } from 'vitest';
import { DisplaysServiceImpl } from './displays-service.impl';
import { matchDisplayByMonitorInfo } from './displays-service.utils';

/**
 * In physical pixels this is 1920 by 1080 with a work area 680 * 1.5 = 1020 high.
 */
const scaled = describeDisplay({
  id: 7,
  scaleFactor: 1.5,
  bounds: { x: 0, y: 0, width: 1280, height: 720 },
  workArea: { x: 0, y: 0, width: 1280, height: 680 },
});
/**
 * It starts at 1280 in scaled units but at 1920 in physical ones, because its neighbour is scaled
 * by 1.5.
 */
const taskbarOnTop = describeDisplay({
  id: 8,
  bounds: { x: 1280, y: 0, width: 1600, height: 900 },
  workArea: { x: 1280, y: 40, width: 1600, height: 860 },
  nativeOrigin: { x: 1920, y: 0 },
});

test('the list changes only with a refresh that succeeds, while the other answers are live', () => {
  const displays = new DisplayList([scaled]);
  const service = new DisplaysServiceImpl({ displays });
  expect(service.getData()).toMatchObject({
    displays: [],
    displaysCount: 0,
    primaryDisplay: { handle: 7, id: '7', scale: 1.5 },
  });

  service.updateData();
  displays.replace([scaled, taskbarOnTop]);
  const windowAt = (x: number) => ({ getBounds: () => ({ x, y: 0, width: 1000, height: 500 }) });
  // Only the top-left corner counts: at 1279 nearly the whole window lies on display 8, yet 7 is
  // the answer.
  expect([1279, 1280].map((x) => service.getDisplayForWindow(windowAt(x)).handle)).toEqual([7, 8]);

  // The one failing query leaves the count at 1 although two displays are connected by now.
  vi.spyOn(displays, 'all').mockImplementationOnce(() => expect.unreachable());
  service.updateData();
  expect(service.getDisplaysCount()).toBe(1);
  expect(loggedText()).toContain('Unable to get display list');

  service.updateData();
  expect(service.getDisplays().map(({ isPrimary }) => isPrimary)).toEqual([true, false]);
});

// Rectangles are left, top, right, bottom. One pixel of difference is tolerated on each edge, so
// 1921 matches 1920 and 1922 does not.
test.each([
  ['a scaled display', [0, 0, 1920, 1080], [0, 0, 1920, 1020], 7],
  ['every edge a pixel off', [1, -1, 1921, 1079], [-1, 1, 1919, 1021], 7],
  ['one edge two pixels off', [0, 0, 1922, 1080], [0, 0, 1920, 1020], undefined],
  ['another work area', [0, 0, 1920, 1080], [0, 0, 1920, 1080], undefined],
  ['a taskbar at the top', [1920, 0, 3520, 900], [1920, 40, 3520, 900], 8],
])('matching a monitor: %s', (_name, monitor, work, handle) => {
  const rect = ([left = 0, top = 0, right = 0, bottom = 0]: number[]) => ({ left, top, right, bottom });
  expect(
    matchDisplayByMonitorInfo(new DisplayList([scaled, taskbarOnTop]), rect(monitor), rect(work))?.handle,
  ).toBe(handle);
});
