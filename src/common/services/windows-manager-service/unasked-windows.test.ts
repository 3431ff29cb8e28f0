/*
 * Checks, through the window manager on a scripted platform, when windows that nobody asked for
 * come up around a game. The helpers from setUp send game events over the bus, choose the process
 * in front and move the clock by hand. Results are read from the visibility, focus or number of
 * windows. The order within a test matters: exits and window reports start the delay anew, so the
 * wait has to follow the last of them.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameWindowInfo } from '@corvantile/corv-shared/desktop/types/game-window';
import type { ScriptedWindow } from '@corvantile/platform/runtime/scripted/scripted-window';
import { expect, test } from 'vitest';
import { AWAY_MS } from './unasked-windows';
import { windowsBed } from './windows-manager-service.fixture';

const { GAME_LAUNCHED, GAME_EXIT, GAME_WINDOW_UPDATED } = DesktopEventBusKeys;
/**
 * isPlayerAtGame compares the window of this pid with the foreground one: putInFront(77) means the
 * game, putInFront(1) some other program.
 */
const GAME = { classId: OwGameId.Deadlock, name: 'Deadlock', pid: 77 };
const GUIDE = 'https://app.example/lol/builds/7';

async function setUp() {
  const bed = await windowsBed();
  const { bus, clock, manager, system, runtime } = bed;
  const size = { width: 1920, height: 1080 };
  const place = { size, bounds: { x: 0, y: 0, ...size }, logicWidth: 1920, logicHeight: 1080, dpiScale: 1 };
  return {
    ...bed,
    launch: () => bus.dispatchEvent(GAME_LAUNCHED, GAME),
    exit: () => bus.dispatchEvent(GAME_EXIT, GAME),
    /** What the platform tells of the game's window. */
    report(facts: Partial<GameWindowInfo>) {
      // The place is the same in each report, so only the given facts, such as the focus, tell two
      // reports apart.
      const gameWindowInfo = { ...place, ...facts };
      bus.dispatchEvent(GAME_WINDOW_UPDATED, { gameId: GAME.classId, gameWindowInfo, gameInputInfo: null });
    },
    /** What Windows itself says is in front. */
    putInFront: (pid: number) => (system.native.windows = [{ ...system.native.addWindow(), pid }]),
    // Exactly the delay in UnaskedWindows, so a look scheduled by the last event comes due within
    // it.
    wait: () => clock.advance(AWAY_MS),
    isShown: () => manager.getWindow('CORV_WEB_LOL')?.isVisible() ?? false,
    // Counts windows ever created, destroyed ones included, so a window that was replaced raises
    // it.
    opened: () => runtime.windows.created.length,
  };
}

test('without a game, a window comes up at once', async () => {
  const { manager, bus, isShown } = await setUp();
  // The launcher is not among the played games, so isGameRunning() is false and the window is
  // opened without a delay.
  bus.dispatchEvent(GAME_LAUNCHED, { ...GAME, classId: OwGameId.LCU_Launcher });
  manager.restoreUnasked('CORV_WEB_LOL');
  expect(isShown()).toBe(true);
});

test('over a game it waits, through glances elsewhere and wrong reports, until the player has left', async () => {
  const { manager, launch, report, putInFront, wait, clock, isShown } = await setUp();
  launch();
  manager.restoreUnasked('CORV_WEB_LOL');
  // With no report yet, the game counts as having the focus, as it may be about to show its
  // window.
  await wait();
  report({ focused: true });
  await wait();
  report({ focused: false });
  // 2999 of the 3000 ms pass, then the focus returns and the count starts anew: a glance elsewhere
  // opens nothing.
  await clock.advance(AWAY_MS - 1);
  report({ focused: true });
  await wait();
  // The report says the player is away, but Windows has the game's window in front, and that
  // outweighs the report.
  putInFront(GAME.pid);
  report({ focused: false });
  await wait();
  expect(isShown()).toBe(false);

  putInFront(1);
  report({ focused: false });
  await wait();
  expect(isShown()).toBe(true);
});

test('it also comes after the game, unless that has only started itself anew', async () => {
  const { manager, launch, exit, wait, clock, isShown } = await setUp();
  launch();
  manager.restoreUnasked('CORV_WEB_LOL');
  exit();
  // A launch does not restart the delay in UnaskedWindows. The look comes due 1 ms into the next
  // wait and finds the game running again.
  await clock.advance(AWAY_MS - 1);
  launch();
  await wait();
  expect(isShown()).toBe(false);
  exit();
  await wait();
  expect(isShown()).toBe(true);
});

test('a window that has opened by itself and so taken the focus brings up no other', async () => {
  const { manager, launch, report, wait, isShown } = await setUp();
  launch();
  report({ focused: true });
  manager.restoreUnasked('CORV_WEB_LOL');
  manager.restore('CORV_LC_TFT', false);
  // The focus goes 0 ms after the other window opened, within the 5000 ms of OPENING_MS, so the
  // loss is put down to that window and the player still counts as being at the game.
  report({ focused: false });
  await wait();
  expect(isShown()).toBe(false);

  // The focus back at the game clears both the mark and the time of the opening, so the next loss
  // counts as the player's own.
  report({ focused: true });
  report({ focused: false });
  await wait();
  expect(isShown()).toBe(true);
});

test.each([
  'leaves the game later, since Windows kept it from the focus',
  'ends the game, with another open behind',
])('such a window does not hide that the player %s', async (what) => {
  const { manager, bus, launch, exit, report, wait, isShown } = await setUp();
  launch();
  report({ focused: true });
  manager.restoreUnasked('CORV_WEB_LOL');
  manager.restore('CORV_LC_TFT', false);
  if (what.startsWith('ends')) {
    const other = { classId: OwGameId.POE2, name: 'Path of Exile 2' };
    const gameWindowInfo = { focused: false } as GameWindowInfo;
    bus.dispatchEvent(GAME_LAUNCHED, other);
    bus.dispatchEvent(GAME_WINDOW_UPDATED, { gameId: other.classId, gameWindowInfo, gameInputInfo: null });
    report({ focused: false });
    // The exit clears the mark that the reports before it had set. The other game is reported
    // without focus, so it holds nothing back.
    exit();
  } else {
    // Two waits make 6000 ms, more than OPENING_MS. After a single one, at 3000 ms, the loss would
    // still be blamed on the window.
    await wait();
    await wait();
    report({ focused: false });
  }
  await wait();
  expect(isShown()).toBe(true);
});

test('a window on the screen is raised at once, unless the player is at the game', async () => {
  const { manager, open, launch, report } = await setUp();
  // Opened before the launch, while no game has the focus, so its opening is not noted as a
  // possible cause of a lost focus.
  const window = await open('CORV_WEB_LOL', false);
  launch();
  // The game has the focus in the first round, while the window has not been raised yet; the
  // second round raises it without any wait.
  for (const focused of [true, false]) {
    report({ focused });
    manager.bringToFrontUnasked('CORV_WEB_LOL');
    expect(window.focused).toBe(!focused);
  }
});

test('it looks again once the browser has started', async () => {
  const { manager, runtime, launch, report, wait, isShown } = await setUp();
  // The player returns while the browser starts. The first check has passed by then, so only the
  // one after makeReady() can stop the window.
  runtime.windows.makeReady = async () => report({ focused: true });
  launch();
  manager.restoreUnasked('CORV_WEB_LOL');
  report({ focused: false });
  await wait();
  expect(isShown()).toBe(false);
});

test.each(['opens and closes it', 'closes the one that was minimised'])(
  'what the player %s does not come back by itself',
  async (what) => {
    const { manager, open, launch, exit, wait, isShown } = await setUp();
    if (what.includes('minimised')) (await open('CORV_WEB_TFT')).minimize();
    launch();
    manager.restoreUnasked('CORV_WEB_LOL');
    if (!what.includes('minimised')) manager.bringToFront('CORV_WEB_TFT');
    // The web keys lead to one main window, so closing it under this key also ends what waits
    // under CORV_WEB_LOL.
    manager.getWindow('CORV_WEB_ROOT')!.close();
    exit();
    await wait();
    expect(isShown()).toBe(false);
  },
);

test('windows whose browser has died give way to the game, and come back to their pages as they were', async () => {
  const { manager, open, launch, exit, wait, opened, settle } = await setUp();
  const window = await open('CORV_WEB_LOL');
  window.page.navigateItself(GUIDE);
  expect(manager.giveWayToGame(window)).toBe(false);
  launch();
  const minimized = await open('CORV_LC_LOL');
  minimized.minimize();
  expect([manager.giveWayToGame(window), manager.giveWayToGame(minimized)]).toEqual([true, true]);
  await wait();
  // Both windows are gone and still only two were ever created: nothing was reopened while the
  // game ran.
  expect([window.isDestroyed(), opened()]).toEqual([true, 2]);
  exit();
  await wait();
  // Two new windows make four, and the web one is back at the address its page had moved to, not
  // at its key's own.
  expect([manager.getWindowPath('CORV_WEB_LOL'), opened()]).toEqual([GUIDE, 4]);
  const look = (key: string) => {
    const { shown, isVisible, isMinimized } = manager.getWindow(key) as ScriptedWindow;
    return { shown, isVisible: isVisible(), isMinimized: isMinimized() };
  };
  expect(look('CORV_WEB_LOL')).toEqual({ shown: true, isVisible: true, isMinimized: false });
  // It has never been on the screen.
  expect(look('CORV_LC_LOL')).toEqual({ shown: false, isVisible: false, isMinimized: true });

  manager.bringToFront('CORV_LC_LOL');
  await settle();
  expect(look('CORV_LC_LOL').isVisible).toBe(true);
});

test.each(['asks for it', 'starts a further game'])(
  'a window that was minimised comes up on the screen when the player %s',
  async (what) => {
    const { manager, open, launch, exit, wait, isShown } = await setUp();
    const window = await open('CORV_WEB_LOL');
    window.minimize();
    launch();
    manager.giveWayToGame(window);
    // A new unasked request keeps the waiting entry's address but resets isMinimized to false, so
    // the window no longer returns to the taskbar.
    if (what.includes('asks')) manager.bringToFront('CORV_WEB_LOL');
    else manager.restoreUnasked('CORV_WEB_LOL');
    exit();
    await wait();
    expect(isShown()).toBe(true);
  },
);
