/*
 * Runs the overlay window controller on a scripted platform with two windows, "a" and "b", and a
 * clock that the tests move by hand. Game launches, resizes and exits go through the script, reach
 * the controller as events and are handled asynchronously, so `windows` lets everything settle
 * before it lists what exists. Most of the tests interrupt an opening or a closing halfway, to
 * check that no window outlives its game or shows an old size.
 */
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { GAME, GAME_ID, ON_FIRST_DISPLAY } from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, it, vi } from 'vitest';
import { overlayBed } from '../../services/overlay-manager-service/overlay-bed.fixture';
import {
  BaseOverlayControllerImpl,
  overlayWindowCloseTimeoutMs,
  type OverlayWidgetEntry,
} from './base-overlay-controller.impl';

/**
 * Gives the widget the game's width, so a window's width tells which game size it was last placed
 * for.
 */
const fitWidth: OverlayWidgetEntry['initPosition'] = ({ size }, overlay) =>
  overlay.setBounds({ width: size.width });

/** A started controller of the windows "a", with the given members, and "b". */
async function started(a: Partial<OverlayWidgetEntry> = {}, runningGames: number[] = []) {
  const bed = await overlayBed();
  // Launched before the controller listens, so it misses these launches.
  for (const classId of runningGames) bed.script.launchGame({ ...GAME, classId });
  class Controller extends BaseOverlayControllerImpl {
    protected readonly manifest = bed.manifest;
    /**
     * The order of the map is the order of opening; members given for "a" replace the default
     * placement.
     */
    protected readonly widgets = new Map([
      ['a', { initPosition: fitWidth, ...a }],
      ['b', { initPosition: fitWidth }],
    ]);
  }
  const controller = bed.own(new Controller(bed.bus, bed.manager, bed.clock));
  await controller.onGameStarted(GAME);
  /** Each window with its width, once all has settled. */
  const windows = async () => {
    await bed.settle();
    // A name without a width stands for a window that was made but is not shown.
    return bed.script
      .inspect()
      .windows.map(({ name, bounds, isVisible }) => (isVisible ? `${name} ${bounds.width}` : name));
  };
  const resize = (width: number) =>
    bed.script.setGameWindow(GAME_ID, { bounds: { ...ON_FIRST_DISPLAY, width } });
  return { ...bed, controller, windows, resize };
}

it("opens, places and closes its windows with its own game's window only", async () => {
  const initPosition = vi.fn(fitWidth);
  const { script, windows, resize, controller } = await started({ initPosition });
  // This id is not in the manifest, so its window report is ignored and opening by hand finds no
  // game window to use.
  script.launchGame({ ...GAME, classId: 22700 });
  await controller.openAllOverlayWindows();
  expect(await windows()).toEqual([]);
  expect(loggedText()).toContain('activeGameInfo not compatible: {"classId":22700');

  script.launchGame(GAME);
  expect(await windows()).toEqual(['a 1280', 'b 1280']);
  // None of the next three steps may place "a" again: a move without a new size, the exit of a
  // foreign game, and an opening while the window is already open.
  script.setGameWindow(GAME_ID, { bounds: { ...ON_FIRST_DISPLAY, x: 5 } });
  script.exitGame(22700);
  await controller.openAllOverlayWindows();
  expect(initPosition).toHaveBeenCalledOnce();

  await controller.closeOverlayWindow('b');
  // Only open windows are placed again; a resize does not bring back the closed "b".
  resize(800);
  expect(await windows()).toEqual(['a 800']);
  script.exitGame(GAME_ID);
  expect(await windows()).toEqual([]);
});

it('opens its windows over a game that ran before the start, and before another game', async () => {
  const { script, windows, controller } = await started({}, [GAME_ID, 22700]);
  script.exitGame(22700);
  // With no report taken in yet, `openOverlayWindow` can fetch the game's window from the overlay
  // manager.
  await controller.openAllOverlayWindows();
  expect(await windows()).toEqual(['a 1280', 'b 1280']);
});

it.each([
  ['the game exits', []],
  ['it is no longer wanted', ['b 1280']],
  ['the game is resized', ['a 800', 'b 800']],
])('shows no outdated window when %s during the preparation', async (change, expected) => {
  // Holds "a" inside `onOpen`, between its making and its showing, while the change happens.
  const preparation = Promise.withResolvers<void>();
  let isWanted = true;
  const bed = await started({ shouldOpen: () => isWanted, onOpen: () => preparation.promise });
  bed.script.launchGame(GAME);
  // "b" is not there yet because the windows open one after another.
  expect(await bed.windows()).toEqual(['a']);
  if (change === 'the game exits') bed.script.exitGame(GAME_ID);
  else if (change === 'the game is resized') bed.resize(800);
  else isWanted = false;
  // Lets the controller handle the change while `onOpen` is still waiting. After it, a resized
  // game is placed by the newest window info, giving 800, and an unwanted "a" is closed while "b"
  // opens as usual.
  await bed.settle();
  preparation.resolve();
  expect(await bed.windows()).toEqual(expected);
});

it('closes a window whose game exited while it was being made', async () => {
  const { script, windows, runtime, platform } = await started();
  const { overlay } = platform.scripted;
  const createWindow = overlay.createWindow.bind(overlay);
  const creation = Promise.withResolvers<void>();
  // Delays the making itself, so at the exit there is no window yet that could be closed. The
  // opening has to notice the exit on its own once the window arrives.
  overlay.createWindow = (options) => creation.promise.then(() => createWindow(options));
  script.launchGame(GAME);
  await windows();
  script.exitGame(GAME_ID);
  await windows();
  creation.resolve();
  expect(await windows()).toEqual([]);
  // Exactly one window was made and it was not shown: "b" was no longer wanted when its turn came.
  expect(runtime.windows.created).toMatchObject([{ shown: false }]);
});

it('goes on with the other windows when one cannot be placed', async () => {
  const { script, windows, resize } = await started({
    initPosition: () => Promise.reject(new Error('no room')),
  });
  script.launchGame(GAME);
  // The failed placement ends the opening of "a" before it is shown, but leaves the window in
  // existence, so the resize below tries it again and fails once more.
  expect(await windows()).toEqual(['a', 'b 1280']);
  resize(800);
  expect(await windows()).toEqual(['a', 'b 800']);
  expect(loggedText()).toMatch(
    /unable to open window a: Error: no room[^]*Failed to reposition widget window/,
  );
});

it('asks a window to close once, however often the exit is reported, and destroys one that will not', async () => {
  const onClose = vi.fn();
  const { script, windows, runtime, clock, bus } = await started({ onClose });
  script.launchGame(GAME);
  await windows();
  // The window no longer reports that it closed, which leaves the time limit as the only way out.
  runtime.windows.created[0]!.close = () => {};
  // The first of two exit reports; the second joins the closing already under way, so `onClose`
  // runs once.
  bus.dispatchEvent(DesktopEventBusKeys.GAME_EXIT, GAME);
  script.exitGame(GAME_ID);
  // At 4999 ms the window must still be there; the next millisecond completes the limit of 5000
  // and destroys it.
  await clock.advance(overlayWindowCloseTimeoutMs - 1);
  expect(await windows()).toContain('a 1280');
  await clock.advance(1);
  expect(await windows()).toEqual([]);
  expect(onClose).toHaveBeenCalledOnce();
  expect(loggedText()).toContain('window a did not close in time, destroying it');
});

it('makes a new window when one is wanted again while the old one is still closing', async () => {
  const { script, windows, runtime, controller } = await started();
  script.launchGame(GAME);
  await windows();
  const old = runtime.windows.created[0]!;
  old.close = () => {};
  // Neither call is awaited, as both wait for the old window to go. The closing is recorded before
  // its first await, so the opening on the next line already sees it and waits.
  void controller.closeOverlayWindow('a');
  void controller.openOverlayWindow('a');
  await windows();
  old.destroy();
  // The new "a" comes last because it was made after "b".
  expect(await windows()).toEqual(['b 1280', 'a 1280']);
});

it('reopens a stuck window of its own', async () => {
  const { script, windows, runtime, bus } = await started();
  script.launchGame(GAME);
  await windows();
  runtime.windows.created[0]!.destroy();
  // The second key is not among this controller's widgets, so its report must open nothing.
  for (const windowKey of ['a', 'CORV_DEBUG_OVERLAY']) {
    bus.dispatchEvent(DesktopEventBusKeys.OVERLAY_WINDOW_STUCK, { windowKey });
  }
  expect(await windows()).toEqual(['b 1280', 'a 1280']);
});
