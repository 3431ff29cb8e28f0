/*
 * Checks the overlay manager against a scripted platform, runtime and clock. Each test builds its
 * own bed with overlayBed, so no state passes from one to the next. Input comes in as package
 * events, scripted game launches or openWindow calls. Results are read from the recorded bus
 * events, the runtime's windows, the log and the manager's own answers. The load limits run on the
 * bed's clock, so they pass only when a test advances it.
 */
import { join } from 'node:path';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import {
  GAME,
  GAME_ID,
  ON_SCALED_DISPLAY,
} from '@corvantile/platform/overlay/scripted/overlay-stage.fixture';
import { ERR_ABORTED } from '@corvantile/platform/runtime/page.types';
import type { ScriptedPage } from '@corvantile/platform/runtime/scripted/scripted-page';
import { loggedText } from '@corvantile/testing/recorded-output';
import { describe, expect, it } from 'vitest';
import { OVERLAY_ENTRY, overlayBed } from './overlay-bed.fixture';
import { OVERLAY_DOCUMENT_LIMIT_MS, OVERLAY_LOAD_LIMIT_MS } from './overlay-manager-service.impl';

const { GAME_LAUNCHED, GAME_EXIT, GAME_WINDOW_UPDATED } = DesktopEventBusKeys;
/**
 * Launch and exit events are expected to carry the game without its window, so LAUNCH is GAME with
 * that one field taken out.
 */
const { window: _window, ...LAUNCH } = GAME;

describe("the package's reports", () => {
  it('reach the bus once, also after the package was ready a second time', async () => {
    const { platform, script, record, manager } = await overlayBed();
    const [launches, exits, updates] = [
      record(GAME_LAUNCHED),
      record(GAME_EXIT),
      record(GAME_WINDOW_UPDATED),
    ];
    // The bed is ready unless asked otherwise, so this is the second time. Listeners added twice
    // would record the launch and the exit twice and break the comparison below.
    platform.makeReady();
    // The launcher's class id must be ignored: the launches recorded below hold the game alone.
    script.launchGame({ classId: 10902, name: 'the launcher' });
    script.launchGame({ ...GAME, window: { bounds: ON_SCALED_DISPLAY } });
    script.exitGame(GAME_ID);

    expect([launches, exits]).toEqual([[LAUNCH], [LAUNCH]]);
    // An expected array must match in length too, so the launch gives exactly one update and the
    // exit adds none.
    expect(updates).toMatchObject([
      { gameId: GAME_ID, pid: 7, gameWindowInfo: { logicWidth: 1000, logicHeight: 600, dpiScale: 1.5 } },
    ]);
    // An exit clears the window but keeps the game, so a game that is not null is no proof that it
    // still runs.
    expect(manager.getActiveGameWindowInfo()).toBeNull();
    expect(manager.getActiveGameInfo()?.classId).toBe(GAME_ID);
    expect(loggedText()).toContain(
      'registered for LCU,LCU_PBE,TFT_UNREAL_PBE,TFT_UNREAL,Valorant,Diablo4,Deadlock,POE2,Borderlands4',
    );
    expect(loggedText()).not.toContain('hunter2');
  });

  it('without a usable window are passed on as such', async () => {
    const { platform, record, manager } = await overlayBed();
    const updates = record(GAME_WINDOW_UPDATED);
    const { overlay } = platform.scripted;
    const game = { classId: GAME_ID, name: 'Deadlock' };
    // No game has been reported yet, so the event goes out with game id 0 instead of being
    // dropped.
    overlay.emit('game-input-interception-changed', { canInterceptInput: true });
    // A size with a height but no width cannot be turned into window info, so the event carries
    // null for it.
    overlay.emit('game-window-changed', { size: { height: 5 } }, game);
    expect(updates).toEqual([
      { gameId: 0, gameWindowInfo: null, gameInputInfo: { canInterceptInput: true } },
      { gameId: GAME_ID, gameWindowInfo: null, gameInputInfo: null },
    ]);
    // The getter still answers the raw report, incomplete as it came; only the event has null in
    // its place.
    expect(manager.getActiveGameWindowInfo()).toEqual({ size: { height: 5 } });

    // A failed injection clears the game as well as the window, unlike an exit, which keeps the
    // game.
    overlay.emit('game-injection-error', game, 'denied');
    expect([manager.getActiveGameInfo(), manager.getActiveGameWindowInfo()]).toEqual([null, null]);
  });

  it("never pair a second game with the first one's window", async () => {
    const { script, manager } = await overlayBed();
    script.launchGame(GAME);
    // This launch brings no window. The first game's window must be dropped with the change of
    // game, or callers would place things by the wrong one.
    script.launchGame({ classId: 22700, name: 'Diablo4' });
    expect([manager.getActiveGameInfo()?.classId, manager.getActiveGameWindowInfo()]).toEqual([22700, null]);
  });

  it.each([
    [GAME_ID, 22700],
    [22700, GAME_ID],
  ])('after the exit of game %i, name the focused one that goes on', async (ending, staying) => {
    const { script, manager } = await overlayBed();
    script.launchGame(GAME);
    script.launchGame({ ...GAME, classId: 22700 });
    // In the second row the game that stays was launched first, so going by the order of launches
    // alone would name the wrong one.
    script.setGameWindow(staying, GAME.window);
    script.exitGame(ending);
    expect(manager.getActiveGameInfo()?.classId).toBe(staying);
    expect(manager.getActiveGameWindowInfo()).toMatchObject({ focused: true });
  });
});

describe('openWindow', () => {
  // The first row takes the entry as it stands; the second overrides passthrough, and the window
  // then takes the input itself.
  it.each([
    [{}, 'passThroughAndNotify'],
    [{ passthrough: false }, 'noPassThrough'],
  ])('answers a loaded, hidden window for an entry with %j', async (fields, mode) => {
    const { manager, runtime } = await overlayBed({ windows: { a: { ...OVERLAY_ENTRY, ...fields } } });
    const overlay = await manager.openWindow('a');
    expect(overlay?.overlayOptions.passthrough).toBe(mode);
    // The lengths of both arrays count: one window was created, and its page had received one
    // message, the zoom, by the time openWindow answered.
    expect(runtime.windows.created).toMatchObject([
      {
        shown: false,
        page: { url: 'https://app.example/deadlock/overlay/doc', received: [{ channel: 'overlay-zoom' }] },
        options: {
          transparent: true,
          resizable: false,
          bridgeScript: join(runtime.app.appFolder, 'common/windows/preload.js'),
          pageArguments: ['--window_key=a', '--version=1.0.0', '--window_type=OVERLAY', '--dev_mode=true'],
        },
      },
    ]);
  });

  it('makes one window of quick openings, and shows it only when asked once it is open', async () => {
    const { manager, runtime } = await overlayBed();
    const duringLoad: unknown[] = [];
    // The hook runs while the page loads, so it asks for the window a third time in the middle of
    // the opening. Its answer is undefined, which lets the load succeed.
    runtime.windows.loadFailure = () => void duringLoad.push(manager.openWindow('a'));
    const [first, second] = await Promise.all([manager.openWindow('a'), manager.openWindow('a')]);
    // Only the first caller gets the window. The others get undefined rather than the same window,
    // so that just one caller places and shows it.
    expect([second, await Promise.all(duringLoad)]).toEqual([undefined, [undefined]]);
    expect(runtime.windows.created).toMatchObject([{ shown: false }]);

    // With the load finished, the same call now shows the hidden window, without giving it the
    // focus, and still answers undefined.
    expect(await manager.openWindow('a')).toBeUndefined();
    expect(runtime.windows.created).toMatchObject([{ shown: true, focused: false }]);
    expect(manager.getWindowByName('a')).toBe(first);
  });

  it('replaces a destroyed window, whose late close leaves the new entry alone', async () => {
    const { manager, runtime } = await overlayBed();
    await manager.openWindow('a');
    const [old] = runtime.windows.created;
    // The page is marked destroyed without a closed event, so the map still holds the dead window
    // when the key is opened again.
    old!.page.destroyed = true;
    const current = await manager.openWindow('a');
    // The late event belongs to the old window. A handler that deleted by key alone would remove
    // the new entry here.
    old!.emit('closed');
    expect(manager.windowMap.get('a')).toBe(current);
    current?.window.close();
    expect(manager.windowMap.size).toBe(0);
  });

  it.each([
    ['unknown', 'window config not found for unknown'],
    ['script', '"../evil.js" lies outside the app folder'],
    ['page', '"../../evil.html" lies outside the app folder'],
    ['a', 'unable to load content for a'],
  ])('leaves no window for the key "%s"', async (key, logged) => {
    const windows = {
      script: { ...OVERLAY_ENTRY, preload: '../evil.js' },
      page: { file: '../../evil.html' },
    };
    const { manager, runtime } = await overlayBed({ windows });
    // Every load would fail, but the first three keys are logged for a missing config or a path
    // outside the app folder; the load failure is what the last row is about.
    runtime.windows.loadFailure = () => ({ code: -106, desc: 'offline' });
    expect(await manager.openWindow(key)).toBeUndefined();
    expect([runtime.windows.all(), manager.windowMap.size]).toEqual([[], 0]);
    expect(loggedText()).toContain(logged);
  });

  // An aborted load, such as one replaced by another navigation, leaves the present page usable,
  // so the window must survive it. Any other code here stands for a page that is lost.
  it.each([
    [-106, true],
    [ERR_ABORTED, false],
  ])('after a later load that fails with %i, the window is gone: %s', async (code, isGone) => {
    const { manager, runtime } = await overlayBed();
    const overlay = await manager.openWindow('a');
    const { page } = runtime.windows.created[0]!;
    page.emit('load-failed', { code, desc: 'failed', url: '', isMainFrame: true });
    expect(overlay?.window.isDestroyed()).toBe(isGone);
  });

  it('gives a slow browser its time, and gives up a page that never loads', async () => {
    const { manager, runtime, clock } = await overlayBed();
    // The load is replaced as soon as the window is created, before the manager starts it. The new
    // promise never settles, so only a time limit can end the opening.
    runtime.windows.once('created', ({ page }) => (page.load = () => new Promise(() => {})));
    const opening = manager.openWindow('a');
    await clock.advance(MINUTE);
    expect(runtime.windows.all()).toHaveLength(1);
    // Both steps together reach exactly the document limit, which therefore has to stay longer
    // than a minute.
    await clock.advance(OVERLAY_DOCUMENT_LIMIT_MS - MINUTE);
    expect([await opening, runtime.windows.all()]).toEqual([undefined, []]);
  });

  it('keeps a page whose document is there while a picture of it never comes', async () => {
    const { manager, runtime, clock } = await overlayBed();
    runtime.windows.once('created', ({ page }) => {
      // A promise's executor runs at once, so dom-ready is emitted during the call to load, while
      // the promise itself stays open.
      page.load = () => new Promise(() => (page as ScriptedPage).emit('dom-ready'));
    });
    const opening = manager.openWindow('a');
    // With the document there, passing the load limit ends the wait with a usable window instead
    // of closing it.
    await clock.advance(OVERLAY_LOAD_LIMIT_MS);
    expect((await opening)?.window.isDestroyed()).toBe(false);
  });

  it('does nothing before the package is ready', async () => {
    const { manager, runtime } = await overlayBed({ isReady: false });
    expect([await manager.openWindow('a'), manager.getHotkeys()]).toEqual([undefined, undefined]);
    expect(runtime.windows.created).toEqual([]);
  });
});

it("answers the cursor in the game's logical pixels", async () => {
  const { manager, script } = await overlayBed();
  await manager.openWindow('a');
  // The overlay is open, but without a game window there is no corner to measure from.
  expect(manager.getWindowCursorPosition('a')).toBeNull();
  script.launchGame({ ...GAME, window: { bounds: ON_SCALED_DISPLAY } });
  // The scale is 1.5, so 300 / 1.5 gives 200 and 450 / 1.5 gives 300.
  await script.mouse({ type: 'move', x: 300, y: 450 });
  expect(manager.getWindowCursorPosition('a')).toEqual({ x: 200, y: 300 });
  expect(manager.getWindowCursorPosition('b')).toBeNull();
});

it("an overlay's page learns of its own game's window while another game has the focus", async () => {
  const { manager, script } = await overlayBed();
  await manager.openWindow('a');
  // This window's corner lies at 2220, 150 in physical pixels. A cursor at 0, 0 is therefore at
  // -1480, -100 in logical ones: positions outside the window are answered as negative numbers,
  // not clamped.
  script.launchGame({ ...GAME, window: { bounds: ON_SCALED_DISPLAY } });
  script.launchGame({ ...GAME, classId: 22700 });
  // The cursor is still in the corner of the first display.
  expect(manager.getWindowCursorPosition('a')).toEqual({ x: -2220 / 1.5, y: -150 / 1.5 });
  const boundsFor = (key: string) => manager.getGameWindowFor(key)?.bounds;
  // The second key is no overlay, so it gets the window of the active game, the one launched last.
  expect([boundsFor('a'), boundsFor('CORV_WEB_ROOT')]).toEqual([ON_SCALED_DISPLAY, GAME.window.bounds]);
});

it('opens the developer tools of its windows on request', async () => {
  const { manager, bus } = await overlayBed();
  const overlay = await manager.openWindow('a');
  // The request names no window, so the manager has to apply it to what it has open; the window
  // must exist before the event is sent.
  bus.dispatchEvent(CommonEventBusKeys.OPEN_DEVTOOLS_ELECTRON);
  expect(overlay?.window.page.isDevToolsOpen()).toBe(true);
});
