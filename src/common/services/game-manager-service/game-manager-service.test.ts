/*
 * Feeds the service launch, exit and window events over a test bus, and utility reports over a
 * scripted platform, then reads its state back. Two tests go through `mayBeInMatch`, which shows
 * how the remembered games decide whether other windows are held back. The waits for a window run
 * on the test clock, so a limit ends only when a test advances it.
 */
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameWindowInfo } from '@corvantile/corv-shared/desktop/types/game-window';
import { ScriptedOverlayPlatform } from '@corvantile/platform/overlay/scripted/scripted-overlay-platform';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, it } from 'vitest';
import { reportOf } from '../../game-controllers/game-run.fixture';
import { mayBeInMatch } from '../../game-controllers/running-match';
import { GameManagerServiceImpl } from './game-manager-service.impl';

const { GAME_LAUNCHED, GAME_EXIT, GAME_WINDOW_UPDATED } = DesktopEventBusKeys;
const size = { width: 800, height: 600 };
const WINDOW: GameWindowInfo = {
  size,
  bounds: { x: 0, y: 0, ...size },
  logicWidth: 800,
  logicHeight: 600,
  dpiScale: 1,
};

function setUp() {
  const { clock, bus, own } = testBed();
  const platform = new ScriptedOverlayPlatform(new ScriptedRuntime());
  const games = own(new GameManagerServiceImpl(bus, platform, clock));
  games.start();
  // Takes the place of whoever measures windows in the app. Null stands for a game without a
  // window.
  const reportWindow = (gameId: number, gameWindowInfo: GameWindowInfo | null) =>
    bus.dispatchEvent(GAME_WINDOW_UPDATED, { gameId, gameWindowInfo, gameInputInfo: null });
  return { clock, bus, platform, games, reportWindow };
}

it('keeps the later of two launch reports until the exit', () => {
  const { bus, games } = setUp();
  for (const report of [reportOf(1, 10), reportOf(2, 20), reportOf(1, 11)])
    bus.dispatchEvent(GAME_LAUNCHED, report);
  // The second report of game 1 replaces its pid 10 by 11 but keeps its place, since a `Map` does
  // not move a key that is set again.
  expect(games.getRunningGames().map(({ pid }) => pid)).toEqual([11, 20]);
  bus.dispatchEvent(GAME_EXIT, reportOf(1));
  expect([games.getGameRunningInfo(1), games.getGameRunningInfo(2)?.pid]).toEqual([undefined, 20]);
});

it('a TFT program that only shows its menus holds no window back, whenever its launch is reported again', () => {
  const { bus, games } = setUp();
  const launch = () => bus.dispatchEvent(GAME_LAUNCHED, reportOf(OwGameId.TFT_UNREAL));
  launch();
  expect(mayBeInMatch(games)).toBe(true);
  games.setInMenus(OwGameId.TFT_UNREAL, true);
  // This report says nothing of menus. The state set before it has to survive, or the program
  // would hold windows back again.
  launch();
  expect(mayBeInMatch(games)).toBe(false);
  games.setInMenus(OwGameId.TFT_UNREAL, false);
  expect(mayBeInMatch(games)).toBe(true);
});

it('a further game holds windows back, and the League client does not', () => {
  const { bus, games } = setUp();
  bus.dispatchEvent(GAME_LAUNCHED, reportOf(OwGameId.LCU_Launcher));
  expect(mayBeInMatch(games)).toBe(false);
  bus.dispatchEvent(GAME_LAUNCHED, reportOf(OwGameId.Deadlock));
  // The client is still running here, so it is the added game that changes the answer.
  expect(mayBeInMatch(games)).toBe(true);
});

it('hands a window to all who wait, and at once to those who come later', async () => {
  const { games, reportWindow } = setUp();
  const waits = [games.gameWindowAppears(1), games.gameWindowAppears(1, 5000)];
  // Neither a null for the same game nor a window of another may end the waits. The scale of 2
  // would show if the ids were mixed up.
  reportWindow(1, null);
  reportWindow(2, { ...WINDOW, dpiScale: 2 });
  reportWindow(1, WINDOW);
  // The third call comes after the report and is answered from the stored window.
  expect(await Promise.all([...waits, games.gameWindowAppears(1)])).toEqual([WINDOW, WINDOW, WINDOW]);
});

it('forgets the window at the exit, and ends a wait at its limit or with the game', async () => {
  const { clock, bus, games, reportWindow } = setUp();
  reportWindow(1, WINDOW);
  bus.dispatchEvent(GAME_EXIT, reportOf(1));
  // Game 1 had a window and lost it, while game 2 was never reported.
  expect([games.getGameWindowInfo(1), games.getGameWindowInfo(2)]).toEqual([null, undefined]);

  // Has no limit, so it outlasts the five seconds below and ends with null at the exit.
  const patient = games.gameWindowAppears(1);
  // The expectation is attached before the clock moves, so the rejection is handled when it comes.
  await Promise.all([
    expect(games.gameWindowAppears(1, 5000)).rejects.toThrow('timeout'),
    clock.advance(5000),
  ]);
  bus.dispatchEvent(GAME_EXIT, reportOf(1));
  expect(await patient).toBeNull();
});

it('counts unsupported games as running, but no launchers, and starts anew with the package', () => {
  const { platform, games } = setUp();
  platform.makeReady();
  // Emitted directly at the package, to give the type `Launcher`.
  platform.scripted.utility.emit('game-launched', { id: 7, type: 'Launcher' });
  expect(games.hasRunningGame()).toBe(false);
  platform.script.launchGame({ classId: 8, name: 'Other', isUnsupported: true });
  expect(games.hasRunningGame()).toBe(true);
  platform.script.exitGame(8);
  expect(games.hasRunningGame()).toBe(false);

  // This game never exits, so only the renewed `ready` can take it off the count.
  platform.scripted.utility.emit('game-launched', { id: 9, type: 'Game' });
  platform.makeReady(['utility']);
  expect(games.hasRunningGame()).toBe(false);
  // One listener is left: the old subscription was disposed when the new one was made.
  expect(platform.scripted.utility.listenerCount('game-launched')).toBe(1);
});
