/*
 * Tests the driver without a browser, by feeding it a list of answers and noting what it reports.
 * Each look takes one answer off the list, so the order of the list is the course of events. The
 * driver's own timers do the polling, and the tests wait for their results.
 */
import { setImmediate } from 'node:timers/promises';
import { onTestFinished, expect, test } from 'vitest';
import type { Target } from '../browser/browser';
import { type Placement, WindowDriver } from './window-driver';

const NORMAL = { x: 200, y: 100, width: 600, height: 400 };
const WHOLE = { x: 0, y: 0, width: 1600, height: 900 };

/** A browser that tells, one after another, what it knows of its window; the last answer stays. */
function drive(answers: Placement[], onRefresh = (_driver: WindowDriver) => {}) {
  const seen: Placement[] = [];
  const byUser: Placement[] = [];
  let end = () => {};
  // Closing the session makes the driver drop its timer, which would otherwise poll on after the
  // test.
  onTestFinished(() => end());
  const send = async () => {
    const [{ bounds, state }] = answers as [Placement];
    if (answers.length > 1) answers.shift();
    const { x: left, y: top, width, height } = bounds;
    return { windowId: 1, bounds: { left, top, width, height, windowState: state } };
  };
  const session = {
    root: { send, post() {} },
    post() {},
    onClose: (listener: () => void) => (end = listener),
  };
  const driver = new WindowDriver({ id: 'page', session } as unknown as Target, {
    // The wish is always the answer that comes next, so the app never asks for something else by
    // itself.
    wish: () => answers[0]!,
    onSeen: (placement, isByUser) =>
      (isByUser ? [seen, byUser] : [seen]).forEach((list) => list.push(placement)),
    refreshDisplays: async () => onRefresh(driver),
    showWithoutFocus: () => false,
  });
  return { seen, byUser };
}

test('a new state counts with its own bounds, of which the browser hears later', async () => {
  // Five answers make three reports: the second and fourth have a new state but the old bounds, so
  // the driver looks again after 40 ms.
  const { seen } = drive([
    { state: 'normal', bounds: NORMAL },
    { state: 'maximized', bounds: NORMAL },
    { state: 'maximized', bounds: WHOLE },
    { state: 'normal', bounds: WHOLE },
    { state: 'normal', bounds: NORMAL },
  ]);
  await expect.poll(() => seen).toHaveLength(3);
  expect(seen).toEqual([
    { state: 'normal', bounds: NORMAL },
    { state: 'maximized', bounds: WHOLE },
    { state: 'normal', bounds: NORMAL },
  ]);
});

test('a window that Windows moves because its display has gone is not taken for one that the user moves', async () => {
  const away = { state: 'normal' as const, bounds: { ...NORMAL, x: 2000 } };
  const home = { state: 'normal' as const, bounds: NORMAL };
  let refreshes = 0;
  // At the second refresh the update marks the driver's view as stale, and the move to home is
  // dropped instead of reported.
  const { byUser } = drive([away, home], (driver) => {
    // The app hears of the display, and gives the window another place.
    if (++refreshes === 2) driver.update();
  });
  await expect.poll(() => refreshes).toBe(2);
  // Gives a wrong report the time to arrive before the list is checked.
  await setImmediate();
  expect(byUser).toEqual([away]);
});
