import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { describeDisplay } from '@corvantile/platform/runtime/display-list';
import { expect, it, vi } from 'vitest';
import { reportOf } from '../../game-controllers/game-run.fixture';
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
  const boundsOf = (id: number) => ({ x: (id - 1) * 1920, y: 0, width: 1920, height: 1080 });
  const displayOf = (id: number) => describeDisplay({ id, bounds: boundsOf(id), workArea: boundsOf(id) });
  bed.runtime.displays.replace([displayOf(1), ...[2, 3].slice(0, displayCount - 1).map(displayOf)]);
  return {
    ...bed,
    controller: bed.own(new NGFWindowControllerImpl(bed.featureContext())),
    showBehind: vi.spyOn(bed.windows, 'showWindowBehindHWND'),
    showGameOn(display: number) {
      const { x } = boundsOf(display);
      const rect = { left: x, top: 0, right: x + 1920, bottom: 1080 };
      return bed.system.native.addWindow({
        pid: PID,
        monitor: { rcMonitor: rect, rcWork: rect, dwFlags: 0, szDevice: '' },
      });
    },
  };
}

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

it("waits for the game's window, and goes behind it once a run", async () => {
  const { bus, controller, showBehind, showGameOn, system } = await setUp();
  const reportWindow = (gameId = GAME_ID, pid = PID) =>
    bus.dispatchEvent(DesktopEventBusKeys.GAME_WINDOW_UPDATED, {
      gameId,
      pid,
      gameWindowInfo: null,
      gameInputInfo: null,
    });
  await controller.onGameStarted(reportOf(GAME_ID, PID));
  system.native.addWindow({ pid: PID + 1 });
  reportWindow(5426, PID + 1);
  expect(showBehind).not.toHaveBeenCalled();

  const { handle } = showGameOn(1);
  reportWindow();
  reportWindow();
  expect(showBehind.mock.calls).toEqual([['MAIN_WINDOW', handle]]);

  await controller.onGameStopped();
  await controller.onGameStarted(reportOf(GAME_ID, PID));
  expect(showBehind).toHaveBeenCalledTimes(2);
});
