/*
 * Checks where the main window ends up for different displays, settings and states of the game
 * window. The set-up lays out displays of equal size and can add a game window on a chosen one,
 * whose rectangle has to agree with that display for the controller to find it. Besides the
 * placement, the cases cover a window that was closed, one that is maximised and a game window
 * that appears only after the start.
 */
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { describeDisplay } from '@corvantile/platform/runtime/display-list';
import { expect, it, vi } from 'vitest';
import { reportOf } from '../../game-controllers/game-run.fixture';
import { AWAY_MS } from '../../services/windows-manager-service/unasked-windows';
import { GAME_ID, ngfBed } from '../ngf.fixture';
import { NGFWindowControllerImpl } from './ngf-window-controller.impl';

const {
  RESTORE_WINDOW_ON_GAME_LAUNCH_ENABLED: RESTORE,
  MOVE_TO_SECONDARY_DISPLAY_ON_GAME_LAUNCH_ENABLED: MOVE,
} = NGFSettingsKey;
const PID = 77;

/** Displays 1, 2, … stand side by side, and a new main window opens on the first. */
async function setUp(displayCount = 1) {
  const bed = await ngfBed();
  // Display 1 begins at x 0, display 2 at 1920 and display 3 at 3840.
  const boundsOf = (id: number) => ({ x: (id - 1) * 1920, y: 0, width: 1920, height: 1080 });
  const displayOf = (id: number) => describeDisplay({ id, bounds: boundsOf(id), workArea: boundsOf(id) });
  // The first display is always there. A count of 3 takes both of the others, a count of 1
  // neither.
  bed.runtime.displays.replace([displayOf(1), ...[2, 3].slice(0, displayCount - 1).map(displayOf)]);
  return {
    ...bed,
    controller: bed.own(new NGFWindowControllerImpl(bed.featureContext())),
    showBehind: vi.spyOn(bed.windows, 'showWindowBehindHWND'),
    showGameOn(display: number) {
      const { x } = boundsOf(display);
      // Native rectangles have edges where the display has a size, so display 2 runs from 1920 to
      // 3840. The work area equals the bounds on both sides, or the match would fail.
      const rect = { left: x, top: 0, right: x + 1920, bottom: 1080 };
      return bed.system.native.addWindow({
        pid: PID,
        monitor: { rcMonitor: rect, rcWork: rect, dwFlags: 0, szDevice: '' },
      });
    },
  };
}

// With MOVE off the window still opens, but stays on display 1. With RESTORE off it never opens,
// so it has no display at all, while the game is made active in every row.
it.each([
  { displays: 1, gameOn: 1, off: undefined, endsOn: 1 },
  { displays: 3, gameOn: 1, off: undefined, endsOn: 2 },
  { displays: 3, gameOn: 3, off: undefined, endsOn: 1 },
  { displays: 2, gameOn: 1, off: MOVE, endsOn: 1 },
  { displays: 2, gameOn: 1, off: RESTORE, endsOn: undefined },
])(
  'game on $gameOn of $displays, without $off: main window on $endsOn',
  async ({ displays, gameOn, off, endsOn }) => {
    const { controller, settings, windows, showGameOn } = await setUp(displays);
    if (off) settings.set(off, false, 'deadlock');
    showGameOn(gameOn);
    await controller.onGameStarted(reportOf(GAME_ID, PID));
    expect([windows.getActiveGame(), windows.getWindowDisplayId('MAIN_WINDOW')?.handle]).toEqual([
      'deadlock',
      endsOn,
    ]);
  },
);

it('a closed main window comes up beside the game, once the player has left that', async () => {
  const { bus, clock, controller, windows, showGameOn } = await setUp(2);
  // Sent before the controller listens, so this report reaches only the other listeners on the
  // bus.
  bus.dispatchEvent(DesktopEventBusKeys.GAME_LAUNCHED, reportOf(GAME_ID, PID));
  const gameWindow = showGameOn(1);
  await controller.onGameStarted(reportOf(GAME_ID, PID));
  // The full waiting time passes while the game is still visible, and that must not open the
  // window.
  await clock.advance(AWAY_MS);
  expect(windows.isOpened('MAIN_WINDOW')).toBe(false);

  gameWindow.visible = false;
  const place = { size: { width: 1, height: 1 }, bounds: { x: 0, y: 0, width: 1, height: 1 } };
  // Reports the game as out of focus, now that its window is hidden. The waiting time has to pass
  // once more before the window comes up.
  bus.dispatchEvent(DesktopEventBusKeys.GAME_WINDOW_UPDATED, {
    gameId: GAME_ID,
    gameWindowInfo: { ...place, logicWidth: 1, logicHeight: 1, dpiScale: 1, focused: false },
    gameInputInfo: null,
  });
  await clock.advance(AWAY_MS);
  expect(windows.getWindowDisplayId('MAIN_WINDOW')?.handle).toBe(2);
});

it('a maximised main window stays where it is, since it would take the focus on its way', async () => {
  const { controller, windows, showGameOn } = await setUp(2);
  // The window has to be on the screen already, or the controller would take the path that
  // restores it later and never look at its size.
  windows.restore('MAIN_WINDOW');
  windows.maximize('MAIN_WINDOW');
  showGameOn(1);
  await controller.onGameStarted(reportOf(GAME_ID, PID));
  expect(windows.getWindowDisplayId('MAIN_WINDOW')?.handle).toBe(1);
});

it("waits for the game's window, and goes behind it once a run", async () => {
  const { bus, clock, controller, windows, showBehind, showGameOn, system } = await setUp();
  windows.restore('MAIN_WINDOW');
  const reportWindow = (gameId = GAME_ID, pid = PID) => {
    bus.dispatchEvent(DesktopEventBusKeys.GAME_WINDOW_UPDATED, {
      gameId,
      pid,
      gameWindowInfo: null,
      gameInputInfo: null,
    });
    return clock.advance(0);
  };
  await controller.onGameStarted(reportOf(GAME_ID, PID));
  // A window of another process, reported under another game id. It exists, so only the id can
  // keep the controller from using it.
  system.native.addWindow({ pid: PID + 1 });
  await reportWindow(5426, PID + 1);
  expect(showBehind).not.toHaveBeenCalled();

  const { handle } = showGameOn(1);
  // Both reports go out before either flow is done. The first one ends the listening before it
  // waits, so the window is shown behind the game once.
  await Promise.all([reportWindow(), reportWindow()]);
  expect(showBehind.mock.calls).toEqual([['MAIN_WINDOW', handle]]);

  await controller.onGameStopped();
  await controller.onGameStarted(reportOf(GAME_ID, PID));
  // The game window still exists at the second start, so the pid of the start is enough and the
  // total goes from one to two.
  expect(showBehind).toHaveBeenCalledTimes(2);
});
