/*
 * Drives the windows manager with scripted windows, replaceable displays and a clock that is
 * advanced by hand, all from `windowsBed`, and checks bounds, stored records and announcements.
 * Unless a test replaces them, there are two displays of 1920 by 1080 side by side, each with a
 * work area 1040 high, and most of the expected numbers follow from that. `dragTo` plays the
 * user's own move, which the manager tells apart from a move that it makes itself. Closing a
 * window and opening its key again shows what has been stored.
 */
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { ScriptedWindow } from '@corvantile/platform/runtime/scripted/scripted-window';
import { loggedText } from '@corvantile/testing/recorded-output';
import { describe, expect, test, vi } from 'vitest';
import { display, windowsBed } from './windows-manager-service.fixture';
import { fitWindowToDisplay } from './windows-manager-service.utils';

const KEY = 'CORV_LC_LOL';
/**
 * The default size in the middle of the first work area: (1920 - 1540) / 2 = 190 and (1040 - 800)
 * / 2 = 120.
 */
const CENTRED = { x: 190, y: 120, width: 1540, height: 800 };

describe('stored bounds', () => {
  test('bring a window back where it was left, maximised too, without an announcement', async () => {
    const { open, heard } = await windowsBed();
    const left = { x: 2000, y: 50, width: 1600, height: 900 };
    const first = await open(KEY);
    first.dragTo(left);
    first.maximize();
    first.close();
    // Listening starts only after the first window has closed, so its own maximising is not
    // counted and the list shows just what the second one announces while it is restored.
    const changes = heard(CommonEventBusKeys.WINDOW_MAXIMIZED_CHANGED);
    const second = await open(KEY);
    expect([second.getNormalBounds(), second.isMaximized(), changes]).toEqual([left, true, []]);
  });

  test('take every move, but no size within the rounding', async () => {
    const { open, store } = await windowsBed();
    const window = await open(KEY);
    window.setBounds({ x: 1 });
    // Both dimensions are 2 away from the stored ones, which counts as rounding: the new x is
    // stored, the size is not.
    window.setBounds({ x: 2, width: 1542, height: 798 });
    expect(store.get(KEY)).toMatchObject({ x: 2, width: 1540, height: 800 });
    // Now the width is 3 away from the stored 1540, so the whole size is stored, including the
    // height of 798 that was passed over before.
    window.setBounds({ width: 1543 });
    expect(store.get(KEY)).toMatchObject({ width: 1543, height: 798 });
  });

  // In each case the record can't be used, and the window opens at its default place instead of
  // off the screen or with broken numbers.
  test.each([
    ['on a display that is gone', { ...CENTRED, x: -1540 }],
    ['maximised on a display that is gone', { ...CENTRED, x: -1540, isMaximized: true }],
    ['that make no sense', { x: 'left', width: null }],
  ])('%s leave the window in the middle', async (_name, stored) => {
    const { open, store } = await windowsBed();
    store.set(KEY, stored);
    expect((await open(KEY)).getNormalBounds()).toEqual(CENTRED);
  });

  test('larger than the screen of today are made to fit, also while the app runs', async () => {
    const { open, runtime } = await windowsBed();
    const window = await open(KEY);
    window.dragTo({ x: 1920, y: 0, width: 1920, height: 1080 });
    runtime.displays.replace([display(1, 0, 1536, 864)]);
    // The work area of the new display: 864 less the 40 of the taskbar. The width ends at 1536,
    // below the usual minimum of 1540, because the minimum shrinks with the display.
    const whole = { x: 0, y: 0, width: 1536, height: 824 };
    expect(window.getBounds()).toEqual(whole);
    window.dragTo({ x: 200, width: 1920, height: 1080 });
    window.close();
    expect((await open(KEY)).getBounds()).toEqual(whole);
  });

  // All four places leave the title bar within reach, so neither reopening nor a change of
  // displays may correct them, although part of the window can't be seen.
  test.each([
    ['across two displays', { ...CENTRED, x: 1000 }],
    ['larger than either of them', { ...CENTRED, x: 200, width: 2400 }],
    ['half beside the screen', { ...CENTRED, x: -900 }],
    ['half below the screen', { ...CENTRED, y: 700 }],
  ])('leave a window %s alone, also when a display comes or goes', async (_where, place) => {
    const { open, runtime, store } = await windowsBed();
    const first = await open(KEY);
    first.dragTo(place);
    first.close();
    const second = await open(KEY);
    const [left, right] = [display(1, 0, 1920, 1080), display(2, 1920, 1920, 1080)];
    runtime.displays.replace([left, right, display(3, 3840, 1920, 1080)]);
    runtime.displays.replace([left, right]);
    expect([second.getBounds(), store.get(KEY)]).toEqual([place, expect.objectContaining(place)]);
  });

  // Here the title bar is out of reach. At y 1030 just 10 pixels of the work area are left, so the
  // window rises to 1040 - 800 = 240; at x -1500 a strip of 40 pixels is not enough either, and it
  // goes to 0.
  test.each([
    ['above the screen', { ...CENTRED, y: -30 }, { ...CENTRED, y: 0 }],
    ['below the taskbar', { ...CENTRED, y: 1030 }, { ...CENTRED, y: 240 }],
    ['beside the screen', { ...CENTRED, x: -1500 }, { ...CENTRED, x: 0 }],
  ])('bring back a title bar that was left %s', async (_where, left, place) => {
    const { open } = await windowsBed();
    const first = await open(KEY);
    first.dragTo(left);
    first.close();
    expect((await open(KEY)).getBounds()).toEqual(place);
  });

  // The window reaches 7 pixels beyond the left and lower edges of the work area. Clamping it
  // strictly would pull it away from the side at every start.
  test('keep a window that Windows has put at the side of the screen, its invisible edge outside', async () => {
    const { open } = await windowsBed();
    const window = await open('ABOUT_WINDOW');
    const side = { x: -7, y: 0, width: 974, height: 1047 };
    window.dragTo(side);
    window.close();
    expect((await open('ABOUT_WINDOW')).getBounds()).toEqual(side);
  });

  test('keep the one main window where it was left, whichever game opens it', async () => {
    const { open, store } = await windowsBed();
    // Returns where the window opened and leaves it at another x, so each call checks what the
    // call before it has stored.
    const foundAt = async (key: string, leftAt: number) => {
      const window = await open(key);
      const { x } = window.getBounds();
      window.dragTo({ x: leftAt });
      window.close();
      return x;
    };
    // Earlier versions kept a record for each key.
    store.set('CORV_WEB_TFT', { ...CENTRED, x: 5 });
    expect(await foundAt('CORV_WEB_ROOT', 10)).toBe(5);
    expect(await foundAt('CORV_WEB_TFT', 20)).toBe(10);
    expect(await foundAt('CORV_WEB_LOL', 30)).toBe(20);
    expect(await foundAt('CORV_WEB_TFT', 40)).toBe(30);
    // This key is no main window: it finds no record of its own and opens at the default place.
    // The 50 that it leaves behind must not reach the main window, which opens at 40 next.
    expect(await foundAt(KEY, 50)).toBe(CENTRED.x);
    expect(await foundAt('CORV_WEB_ROOT', 60)).toBe(40);
  });
});

test("only the user's own move of the main window counts as placing it", async () => {
  const { open, manager } = await windowsBed();
  const main = await open('CORV_WEB_ROOT');
  // Neither the user's move of another window nor the manager's move of the main one may set the
  // mark. A change of size by the user does, as the last step shows.
  (await open(KEY)).dragTo({ x: 5 });
  manager.changePosition('CORV_WEB_ROOT', 5, 5);
  expect(manager.isMainWindowPlacedByUser()).toBe(false);
  main.dragTo({ width: 1700 });
  expect(manager.isMainWindowPlacedByUser()).toBe(true);
});

test('the minimum size follows the smallest display, and leaves the about window alone', async () => {
  const { open, runtime } = await windowsBed();
  const windows = [await open('CORV_WEB_LOL'), await open('ABOUT_WINDOW')];
  expect(windows[0]?.minimumSize).toEqual({ width: 1540, height: 720 });
  runtime.displays.replace([display(1, 0, 1920, 1080), display(3, 1920, 1366, 768)]);
  // The work area of the small display is 1366 by 728: the width limits the minimum, while the
  // height of 720 still fits. The about window keeps its own 360 by 360.
  expect(windows.map(({ minimumSize }) => minimumSize)).toEqual([
    { width: 1366, height: 720 },
    { width: 360, height: 360 },
  ]);
});

test('a new window is not made larger than a small display by the minimum of its entry', async () => {
  const { open, runtime } = await windowsBed();
  runtime.displays.replace([display(1, 0, 1280, 720)]);
  // The work area of a display of 1280 by 720. The minimum has to shrink along with the size, or
  // it would force the window beyond the screen again.
  const fitting = { width: 1280, height: 680 };
  expect((await open('CORV_WEB_ROOT')).options).toMatchObject({ size: fitting, minSize: fitting });
});

test('a window that has to grow stays in its work area', async () => {
  const { open, store, manager } = await windowsBed();
  store.set('CORV_WEB_ROOT', { x: 500, y: 330, width: 1400, height: 700 });
  const window = await open('CORV_WEB_ROOT');
  // Growing to 1540 by 720 at 500, 330 would cross the right and lower edges, so the window moves
  // to 1920 - 1540 = 380 and 1040 - 720 = 320.
  expect(window.getBounds()).toEqual({ x: 380, y: 320, width: 1540, height: 720 });
  window.setBounds({ x: 0, width: 1800 });
  manager.adjustWindowSizeToDefaultSize();
  // Only the height grows, from 720 to 800, and y becomes 1040 - 800 = 240. The width of 1800 is
  // above the default and stays.
  expect(window.getBounds()).toEqual({ x: 0, y: 240, width: 1800, height: 800 });
});

test('only a move to another display is announced, and only for a window with a token', async () => {
  const { open, heard } = await windowsBed();
  const changes = heard(CommonEventBusKeys.WINDOW_DISPLAY_CHANGED);
  for (const window of [await open(KEY), await open('ABOUT_WINDOW')]) {
    // Of the three moves only the one from 10 to 2000 changes the display. The about window makes
    // the same moves but has no token, so a single event is expected.
    for (const x of [10, 2000, 2010]) window.dragTo({ x });
  }
  expect(changes).toMatchObject([
    { windowToken: 'lc-lol-token', display: { handle: 2 }, displays: [{}, {}] },
  ]);
});

test('a straddling window belongs to the display of its corner, but is shown on that of its larger part', async () => {
  const { open, manager } = await windowsBed();
  // From x 1900, 20 pixels of the width lie on the first display and 1520 on the second.
  (await open(KEY)).dragTo({ x: 1900 });
  expect([manager.isWindowBelongsScreenByHandleId(KEY, 1), manager.getWindowDisplayId(KEY)?.handle]).toEqual([
    true,
    2,
  ]);
});

// The anchors use the full height of 1080, not the work area: the centre is at (1080 - 800) / 2 =
// 140, not at 120, and the lower right corner gives 1080 - 800 = 280.
test.each([
  ['leftTop', 0, 0],
  ['center', 190, 140],
  ['rightBot', 380, 280],
] as const)("the anchor %s lies on the display's full rectangle", async (anchor, x, y) => {
  const { open, manager } = await windowsBed();
  const window = await open(KEY);
  // As a move to a display of another scale does.
  window.once('move', () => window.setBounds({ width: 2310, height: 1200 }));
  manager.changePositionByAnchor(KEY, null, anchor);
  // The move has blown the window up to 2310 by 1200; the original size shows that changeSize has
  // put it back.
  expect(window.getBounds()).toEqual({ ...CENTRED, x, y });
});

describe('moving to another display', () => {
  test('shows and centres a hidden window, only restores a minimised one, and needs a known display', async () => {
    const { open, manager } = await windowsBed();
    const window = await open(KEY);
    window.minimize();
    // Display 9 does not exist, and the call has to fail before it touches the window, which
    // therefore stays minimised.
    expect([manager.moveToDisplay(KEY, 9), window.isMinimized()]).toEqual([false, true]);
    expect([manager.moveToDisplay(KEY, 2), window.isMinimized(), window.getBounds()]).toEqual([
      true,
      false,
      CENTRED,
    ]);
    window.hide();
    manager.moveToDisplay(KEY, 2);
    // Centred on the second display: 1920 + 190 = 2110.
    expect([window.isVisible(), window.getBounds()]).toEqual([true, { ...CENTRED, x: 2110, y: 140 }]);
  });

  // Four ignored attempts leave the fifth to succeed, and the window fills the work area of 1040.
  // With five ignored, the last resort sets the full rectangle of 1080.
  test.each([
    [0, 1040],
    [4, 1040],
    [5, 1080],
  ])('a maximised window that ignores %i attempts ends %i high', async (ignored, height) => {
    const { open, manager, clock } = await windowsBed();
    const window = await open(KEY);
    window.maximize();
    const changePosition = vi.spyOn(manager, 'changePosition');
    // Each call queues one empty changePosition; once they are used up, the spy passes on to the
    // real method.
    for (let attempt = 0; attempt < ignored; attempt++) changePosition.mockImplementationOnce(() => {});
    manager.moveToDisplay(KEY, 2);
    await clock.advance(200);
    expect([window.isMaximized(), window.getBounds()]).toEqual([
      false,
      { x: 1920, y: 0, width: 1920, height },
    ]);
  });

  test('a window that closes between two attempts ends them', async () => {
    const { open, manager, clock } = await windowsBed();
    const window = await open(KEY);
    window.maximize();
    const changePosition = vi.spyOn(manager, 'changePosition').mockImplementation(() => {});
    manager.moveToDisplay(KEY, 2);
    window.destroy();
    await clock.advance(200);
    // The first attempt runs within moveToDisplay. The retry finds the window destroyed and must
    // not move it.
    expect(changePosition).toHaveBeenCalledOnce();
  });
});

test('fitting sizes and centres a window, and maximises one that stays too large', async () => {
  const { open, manager, runtime } = await windowsBed();
  expect(fitWindowToDisplay(KEY, manager)).toBe(false);
  const window = await open(KEY);
  window.setBounds({ x: 1920, width: 1900 });
  expect(fitWindowToDisplay(KEY, manager)).toBe(true);
  // Fitting centres in the work area, so y is 120 here, not the 140 that an anchor on the full
  // display gives.
  expect([window.getBounds(), window.isMaximized()]).toEqual([{ ...CENTRED, x: 2110 }, false]);

  runtime.displays.replace([display(1, 1920, 1366, 768)]);
  window.setBounds({ width: 1900 });
  // With changeSize disabled the window stays wider than the display, which leads to the case in
  // which it is maximised.
  vi.spyOn(manager, 'changeSize').mockImplementation(() => {});
  fitWindowToDisplay(KEY, manager);
  expect(window.isMaximized()).toBe(true);
});

test('a window whose display goes away is back with it, unless the user has moved it meanwhile', async () => {
  const { open, runtime } = await windowsBed();
  const [first, second] = [display(1, 0, 1920, 1080), display(2, 1920, 1920, 1080)];
  const window = await open(KEY);
  // The first round leaves the window alone in its refuge, and it returns to 2110. In the second
  // it is moved to 7, which becomes its new place.
  for (const isMoved of [false, true]) {
    window.setBounds({ ...CENTRED, x: 2110 });
    runtime.displays.replace([first]);
    expect(window.getBounds().x).toBeLessThan(1920);
    if (isMoved) window.setBounds({ x: 7 });
    runtime.displays.replace([first, second]);
    expect(window.getBounds().x).toBe(isMoved ? 7 : 2110);
  }
});

test('a window keeps its place on a display that is away, also through evenings without that', async () => {
  const { open, runtime } = await windowsBed();
  const [first, second] = [display(1, 0, 1920, 1080), display(2, 1920, 1920, 1080)];
  const home = { ...CENTRED, x: 2110 };
  const evening = async (leave: (window: ScriptedWindow) => void = () => {}) => {
    const window = await open(KEY);
    const opened = window.getBounds();
    leave(window);
    window.close();
    return opened;
  };
  await evening((window) => window.dragTo(home));
  runtime.displays.replace([first]);
  // Asked twice, because the first evening in the refuge must not store the refuge as the window's
  // own place.
  expect([await evening(), await evening()]).toEqual([CENTRED, CENTRED]);

  const window = await open(KEY);
  runtime.displays.replace([first, second]);
  expect(window.getBounds()).toMatchObject(home);
  runtime.displays.replace([first]);
  window.close();
  const resized = { ...CENTRED, width: 1600 };
  // A change of size made in the refuge is a choice of the user: from then on this place counts,
  // even when the second display is back.
  await evening((window) => window.dragTo({ width: 1600 }));
  runtime.displays.replace([first, second]);
  expect(await evening()).toEqual(resized);
});

test('a window from a small display that is away is made larger in its refuge, and keeps its place', async () => {
  const { open, manager, runtime, store } = await windowsBed();
  const [first, small] = [display(1, 0, 1536, 864), display(2, 1536, 1280, 1024)];
  runtime.displays.replace([first, small]);
  const home = { x: 1536, y: 0, width: 1280, height: 900 };
  const before = await open(KEY);
  before.dragTo(home);
  before.close();
  runtime.displays.replace([first]);
  const window = await open(KEY);
  manager.bringToFront(KEY);
  expect(window.getBounds()).toMatchObject({ x: 0, width: 1536 });
  // The window has been enlarged to 1536 on the remaining display, but the record still holds the
  // place and size on the one that is away.
  expect(store.get(KEY)).toMatchObject(home);
});

test('a maximised window is left to Windows when its display goes away, and reachable once it is smaller', async () => {
  const { open, runtime } = await windowsBed();
  // With the small display, the least size of the windows goes too.
  runtime.displays.replace([display(1, 0, 1920, 1080), display(2, 1920, 1366, 768)]);
  const window = await open(KEY);
  window.setBounds({ ...CENTRED, x: 1920, width: 1366, height: 720 });
  window.maximize();
  // The browser would give it the focus, perhaps in front of a game.
  const moves = vi.spyOn(window, 'setBounds');
  runtime.displays.replace([display(1, 0, 1920, 1080)]);
  // Neither the new minimum nor the fitting may set bounds while the window is maximised; the
  // correction waits for `unmaximize`.
  expect(moves).not.toHaveBeenCalled();
  window.unmaximize();
  expect(window.getBounds().x).toBeLessThan(1920);
});

test("a drag goes to the system with the window's handle", async () => {
  const { open, manager, system } = await windowsBed();
  // No window is open for the key yet, so there is no handle and the error is logged instead of a
  // drag being started.
  manager.onDragMove(KEY);
  expect(loggedText()).toContain(`unable to get HWND for window ${KEY}`);
  // The handle is read with its lowest byte first, so these four bytes mean 42.
  (await open(KEY)).nativeHandle = Uint8Array.of(42, 0, 0, 0);
  manager.onDragMove(KEY);
  expect(system.native.drags).toEqual([42]);
});
