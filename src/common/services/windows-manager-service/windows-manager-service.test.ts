/*
 * Checks the windows manager through its public calls, on a fresh bed for each case. Tests open
 * windows by key, then let the scripted page navigate, fail or emit events, and compare what it
 * recorded: loads lists the addresses it was told to load, and navigateItself tells whether a
 * navigation of its own was let through. Outages of minutes or a day pass on the scripted clock.
 * Failures that the manager swallows are looked for in the log.
 */
import { HOUR, MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { tftManifest } from '@corvantile/game-tft/manifest';
import { ERR_ABORTED, ERR_TIMED_OUT, ERR_UNSAFE_REDIRECT } from '@corvantile/platform/runtime/page.types';
import { hwndFromNativeWindowHandle } from '@corvantile/platform/system/native/window-handle';
import { loggedText } from '@corvantile/testing/recorded-output';
import { describe, expect, test } from 'vitest';
import { windowsBed } from './windows-manager-service.fixture';

/**
 * Has to equal the app origin that testEnv configures, as the expected addresses are built from
 * it.
 */
const ORIGIN = 'https://app.example';
/**
 * Fixes only the scheme and the end of the path, whatever folder the app lies in.
 */
const OFFLINE = /^file:.*\/common\/windows\/offline\/index\.html$/;

describe('the main window', () => {
  // The second open finds /lol already served and adds no load; the third finds the same window
  // showing another game and loads /tft into it. The map holds that window under the root key,
  // while the visible window is reported by the game's key.
  test('is one window for all games, reloaded only when it shows another', async () => {
    const { manager, open, runtime } = await windowsBed();
    manager.changeActiveWindowByGame('lol');
    const window = await open('CORV_WEB_LOL');
    await open('CORV_WEB_LOL');
    expect(window.page.loads).toEqual([`${ORIGIN}/lol`]);

    await open('CORV_WEB_TFT');
    expect(window.page.loads).toEqual([`${ORIGIN}/lol`, `${ORIGIN}/tft`]);
    expect(runtime.windows.created).toEqual([window]);
    expect([...manager.windowMap.keys()]).toEqual(['CORV_WEB_ROOT']);
    expect(manager.findVisibleWEBWindow()).toBe('CORV_WEB_TFT');
  });

  test('goes to the common start page, and stays there, when it is asked for without a game', async () => {
    const { open } = await windowsBed();
    const { page } = await open('CORV_WEB_LOL');
    page.navigateItself(`${ORIGIN}/lol/champions`);
    // The window exists, so the root entry's own page is loaded instead of a first page chosen by
    // the active game. The repeat finds it served, which leaves two loads in all.
    await open('CORV_WEB_ROOT');
    await open('CORV_WEB_ROOT');
    expect(page.loads).toEqual([`${ORIGIN}/lol`, `${ORIGIN}/onboarding`]);
  });

  test('is loaded once when it goes over to another game', async () => {
    const { manager, open } = await windowsBed();
    const window = await open('CORV_WEB_TFT');
    // Changing the active game loads nothing by itself. The load comes with the next restore, and
    // the one after it must not add another.
    manager.changeActiveWindowByGame('lol');
    await open('CORV_WEB_LOL');
    await open('CORV_WEB_LOL');
    expect([manager.getActiveGame(), window.page.loads]).toEqual(['lol', [`${ORIGIN}/tft`, `${ORIGIN}/lol`]]);
  });

  test.each([
    ['as a new window', []],
    ['in the place of another game', ['/tft']],
  ])('is left to load %s, however often it is restored meanwhile', async (_, before) => {
    const { manager, open } = await windowsBed();
    if (before.length > 0) await open('CORV_WEB_TFT');
    manager.changeActiveWindowByGame('lol');
    // Nothing settles between these restores, so the later ones meet a page that is still loading.
    // They must recognise the address it is on its way to, or /lol would be loaded two or three
    // times.
    manager.restore('CORV_WEB_LOL');
    manager.restore('CORV_WEB_LOL');
    const { page } = await open('CORV_WEB_LOL');
    expect(page.loads).toEqual([...before, '/lol'].map((path) => ORIGIN + path));
    expect(manager.getActiveGame()).toBe('lol');
  });

  test('takes the game that its page shows for the active one', async () => {
    const { manager, open } = await windowsBed();
    const window = await open('CORV_WEB_LOL');
    // Makes the active game differ from the one on the page. Restoring the window then sets it
    // back to lol through the page's address, without a second load.
    manager.changeActiveWindowByGame('tft');
    await open('CORV_WEB_LOL');
    expect([manager.getActiveGame(), manager.getActiveWindow()]).toEqual(['lol', 'CORV_WEB_LOL']);
    expect(window.page.loads).toHaveLength(1);
  });

  test.each([
    // A new user, one who has come back from the other game, and one on a page of no game.
    ['CORV_WEB_ROOT', null, '/lol/champions'],
    ['CORV_WEB_TFT', 'tft', '/lol/champions'],
    ['CORV_WEB_LOL', 'lol', '/settings'],
  ])(
    '%s keeps the place to which the page has gone when that asks for its window',
    async (key, game, path) => {
      const { manager, open } = await windowsBed();
      manager.changeActiveWindowByGame(game);
      const { page } = await open(key);
      const loads = page.loads.length;
      page.navigateItself(ORIGIN + path);
      manager.minimize(key);
      manager.reveal(key);
      // By now the page may have made another key the active one, as when the root window has gone
      // to a page of lol. Both keys lead to the same window, and neither reveal may load anything.
      manager.reveal(manager.getActiveWindow());
      expect([manager.getWindow(key)?.isVisible(), page.url, page.loads.length]).toEqual([
        true,
        ORIGIN + path,
        loads,
      ]);
    },
  );

  // Without a game the manifest's own page is taken. With one, the address is made from the game's
  // name alone, so unknown-game works although no manifest describes it.
  test.each([
    [null, '/onboarding'],
    ['tft', '/tft'],
    ['unknown-game', '/unknown-game'],
  ])('starts, with %s as the active game, at %s', async (game, path) => {
    const { manager, open } = await windowsBed();
    manager.changeActiveWindowByGame(game);
    expect((await open('CORV_WEB_ROOT')).page.loads).toEqual([ORIGIN + path]);
  });

  test('is remembered for the next start, if its manifest is there by then', async () => {
    const { manager, startManager, settings } = await windowsBed();
    expect(manager.getActiveWindow()).toBe('CORV_WEB_ROOT');
    manager.changeActiveWindowByGame('tft');
    // A second manager on the same settings stands for the next start of the app.
    expect(startManager().getActiveGame()).toBe('tft');
    manager.changeActiveWindowByGame(null);
    const next = startManager();
    // Clearing the game keeps the last window: the game is null, but the key is still that of tft.
    expect([next.getActiveGame(), next.getActiveWindow()]).toEqual([null, 'CORV_WEB_TFT']);
    // No manifest in the registry has this key, so the next manager falls back to the root window.
    settings.set('last-active-window', 'CORV_WEB_DEADLOCK');
    expect(startManager().getActiveWindow()).toBe('CORV_WEB_ROOT');
  });

  test('is forgotten when it closes, even after a manifest has renamed it', async () => {
    const { open, manifests, manager } = await windowsBed();
    const deadlock = { ...tftManifest, game: 'deadlock', windows: { MAIN: { URL: 'deadlock' } } };
    manifests.setupManifest({ ...deadlock, mainWindow: 'MAIN' });
    const first = await open('MAIN');
    // From here on MAIN is no longer the main window by the manifest. The closing window must
    // still be removed from the place it was stored under at opening; looking its key up again
    // would miss it and leave the root key occupied.
    manifests.setupManifest({ ...deadlock, mainWindow: 'RENAMED' });
    first.close();
    expect(manager.isOpened('CORV_WEB_ROOT')).toBe(false);
  });

  test('counts as gone once destroyed, and its late notice leaves its successor alone', async () => {
    const { open, manager } = await windowsBed();
    const first = await open('CORV_WEB_ROOT');
    // Destroyed without a closed event, so the map has to ask the window itself whether it still
    // exists.
    first.page.destroyed = true;
    expect(manager.windowMap.size).toBe(0);
    const second = await open('CORV_WEB_ROOT');
    // The first window's notice arrives when the second already holds the key. Removal must
    // therefore compare the window and not just the key.
    first.emit('closed');
    expect(second).not.toBe(first);
    expect(manager.getWindow('CORV_WEB_ROOT')).toBe(second);
  });
});

test('a companion window is reloaded only after another one was used', async () => {
  const { open, manager } = await windowsBed();
  const window = await open('CORV_LC_LOL');
  await open('CORV_LC_LOL');
  expect(window.page.loads).toHaveLength(1);
  await open('CORV_LC_TFT');
  await open('CORV_LC_LOL');
  // Two loads and not three, because the companion of tft has a window of its own: its page was
  // loaded there, and only the return to lol reloads this one.
  expect(window.page.loads).toHaveLength(2);
  expect(manager.findVisibleLCWindow()).toBe('CORV_LC_LOL');
});

// The preload path climbs out of the app folder, so resolving the entry throws before a window is
// created. The restore logs that and returns as usual.
test('a manifest that points outside the app opens nothing', async () => {
  const { open, manifests, runtime } = await windowsBed();
  manifests.setupManifest({
    ...tftManifest,
    game: 'bad',
    windows: { BAD: { URL: 'bad', preload: '../../x.js' } },
  });
  await open('BAD');
  expect(runtime.windows.created).toEqual([]);
  expect(loggedText()).toMatch(/unable to restore BAD:.*outside the app folder/);
});

describe('a page', () => {
  test('gives way to the offline page, and navigates freely once it is back', async () => {
    const { manager, open, runtime, settle } = await windowsBed();
    // Fails the app's own addresses only, so that the offline page, a file on the disk, can still
    // load.
    runtime.windows.loadFailure = (url) =>
      url.startsWith(ORIGIN) ? { code: -106, desc: 'offline' } : undefined;
    const { page } = await open('CORV_LC_LOL');
    expect(page.url).toMatch(OFFLINE);
    runtime.windows.loadFailure = () => undefined;
    manager.reveal('CORV_LC_LOL');
    await settle();
    expect(page.url).toBe(`${ORIGIN}/lol`);
    expect(page.navigateItself(`${ORIGIN}/lol/builds`)).toBe(true);
  });

  test("takes the place of its server's error page, and at once when the player asks for the window", async () => {
    const { manager, open, clock, settle } = await windowsBed();
    const { page } = await open('CORV_WEB_ROOT');
    // The page's script tells whether the web app is there, and tries counts how often it was
    // asked. Asking is no load, so loads stays at one throughout the outage.
    let [isThere, tries] = [false, 0];
    page.answerScript = () => {
      tries++;
      return isThere;
    };
    page.emit('dom-ready', 404);
    await clock.advance(20_000);
    expect(tries).toBeGreaterThan(2);
    // An outage may go on for the player by a quarter of its length.
    await clock.advance(40 * MINUTE);
    const before = tries;
    await clock.advance(10 * MINUTE);
    expect(tries).toBeGreaterThan(before);
    // It may be the web app itself, which stays all day.
    await clock.advance(24 * HOUR);
    // The pauses between tries must grow with the outage: one try every ten seconds would make
    // 8640 in a day.
    expect([page.loads.length, tries < 50]).toEqual([1, true]);
    isThere = true;
    // The time does not move on after this, so the second load proves that a restore does not wait
    // for the next planned try.
    manager.restore('CORV_WEB_ROOT');
    await settle();
    expect(page.loads).toEqual([`${ORIGIN}/onboarding`, `${ORIGIN}/onboarding`]);
  });

  test('that works stays, though its server calls it an error', async () => {
    const { open, clock } = await windowsBed();
    const { page } = await open('CORV_WEB_ROOT');
    page.answerScript = () => true;
    page.emit('dom-ready', 404);
    // The app has moved on by its own routing. A reload to the first address would lose that
    // place.
    page.url = `${ORIGIN}/lol/builds`;
    await clock.advance(60_000);
    expect(page.loads).toHaveLength(1);
  });

  test('comes back by itself to where it was, at the first sign that it can be had', async () => {
    const { open, runtime, clock } = await windowsBed();
    const { page } = await open('CORV_WEB_ROOT');
    let [isReachable, isBroken] = [false, true];
    // Rejects as fetch does when no connection can be made, until the server is reachable.
    page.answerScript = () => isReachable || Promise.reject(new TypeError('Failed to fetch'));
    runtime.windows.loadFailure = (url) =>
      url.startsWith(ORIGIN) && isBroken ? { code: -106, desc: 'offline' } : undefined;
    // The load fails on purpose, and without the catch its rejection would fail the test.
    await page.load(`${ORIGIN}/settings`).catch(() => {});
    await clock.advance(60_000);
    // The three loads are the onboarding, the settings page and the offline page. A minute of
    // asking in vain adds none.
    expect([page.url, page.loads.length]).toEqual([expect.stringMatching(OFFLINE), 3]);

    // A server that answers, but with an error.
    isReachable = true;
    await clock.advance(300_000);
    // The server answers, so loading is tried again and fails again. The bound makes sure that
    // this does not turn into a tight loop over five minutes.
    expect(page.loads.length).toBeLessThan(30);
    isBroken = false;
    await clock.advance(30_000);
    expect(page.url).toBe(`${ORIGIN}/settings`);
    // After the return to the settings page no retry may be left on the clock.
    expect(clock.pendingTimers).toBe(0);
  });

  test.each([ERR_ABORTED, ERR_UNSAFE_REDIRECT])(
    'that is gone with error %i, which is no fault of its server, is loaded again before it gives way',
    async (code) => {
      const { page } = await (await windowsBed()).open('CORV_WEB_ROOT');
      // The failure names a foreign address, yet the page's own entry is what gets loaded again.
      // Only the second failure leads to the offline page.
      const failure = { code, desc: '', url: 'https://elsewhere.example', isMainFrame: true } as const;
      // Neither load comes to its end before the next failure.
      page.emit('load-failed', failure);
      page.emit('load-failed', failure);
      const entry = `${ORIGIN}/onboarding`;
      expect(page.loads).toEqual([entry, entry, expect.stringMatching(OFFLINE)]);
    },
  );

  // For a file of the app itself a stopped load is worth a second try. A missing file gets neither
  // that nor the offline page, so its one load remains.
  test.each([
    ['is loaded again', 'stopped', ERR_TIMED_OUT, 2],
    ['has nothing to give way to', 'missing', -6, 1],
  ])('that lies on the disk %s if it is %s', async (_does, _is, code, loads) => {
    const { page } = await (await windowsBed()).open('ABOUT_WINDOW');
    page.emit('load-failed', { code, desc: '', url: page.url, isMainFrame: true });
    expect(page.loads).toHaveLength(loads);
  });

  test.each([
    'https://app.example.evil.test/lol',
    'http://app.example/lol',
    'file:///etc/passwd',
    'data:text/html,x',
  ])('cannot leave for %s, not even before it has loaded', async (url) => {
    const { manager, runtime } = await windowsBed();
    manager.restore('CORV_WEB_ROOT');
    manager.restore('ABOUT_WINDOW');
    // Nothing has settled since the two restores, so both pages are still loading. The guard has
    // to be in place from the creation of the window, for a page from the web as for one from the
    // disk.
    expect(runtime.windows.created.map(({ page }) => page.navigateItself(url))).toEqual([false, false]);
  });

  test("tells the log of a server's error page, without the query", async () => {
    const { page } = await (await windowsBed()).open('CORV_WEB_ROOT');
    page.emit('error-status', 404, `${ORIGIN}/onboarding?token=secret`);
    // The line break right after the path shows that nothing of the query follows.
    expect(loggedText()).toContain(`the server answers 404 for the page ${ORIGIN}/onboarding\n`);
  });

  test("lands on the onboarding instead of the web app's root", async () => {
    const { page } = await (await windowsBed()).open('CORV_WEB_LOL');
    // The page's own navigation is refused and the manager loads the onboarding in its place. The
    // query does not keep the address from counting as the root.
    expect(page.navigateItself(`${ORIGIN}/?from=logo`)).toBe(false);
    expect(page.loads.at(-1)).toBe(`${ORIGIN}/onboarding`);
  });

  test('opens web links in the browser, and nothing else anywhere', async () => {
    const { open, runtime } = await windowsBed();
    const { page } = await open('CORV_WEB_ROOT');
    for (const url of ['https://other.example/a', 'file:///C:/x.exe', 'steam://run/1'])
      page.emit('new-window', url);
    expect(runtime.desktop.openedUrls).toEqual(['https://other.example/a']);
  });

  test('loses an inherited zoom, and has its stack logged when it hangs', async () => {
    const { open, settle } = await windowsBed();
    const { page } = await open('CORV_WEB_ROOT');
    // Sets a zoom such as a page may inherit, and the stack that the scripted page gives when
    // asked. The reload has to bring the zoom back to 1.
    Object.assign(page, { zoomFactor: 1.5, callStack: 'at spin' });
    page.reload();
    page.emit('unresponsive');
    await settle();
    expect(page.zoomFactor).toBe(1);
    expect(loggedText()).toContain('Renderer unresponsive\nat spin');
  });
});

describe('beside a game', () => {
  test('a window asked for without focus never takes it, and never stays on top', async () => {
    const { manager, open } = await windowsBed();
    const window = await open('CORV_LC_LOL', false);
    manager.hide('CORV_LC_LOL');
    expect(manager.isHidden('CORV_LC_LOL')).toBe(true);
    manager.restore('CORV_LC_LOL', false);
    manager.bringToFront('CORV_LC_LOL', false);
    // One pair of changes, from bringToFront alone: raised, then lowered again. Restoring after
    // the hide shows the window without touching that setting.
    expect(window).toMatchObject({ shown: true, focused: false, alwaysOnTopChanges: [true, false] });
    manager.forceShow('CORV_LC_LOL');
    expect(window.focused).toBe(true);
  });

  test("a window is put below the game's, unmoved and not activated", async () => {
    const { manager, system, runtime } = await windowsBed();
    const game = system.native.addWindow({ title: 'Game' }).handle;
    manager.showWindowBehindHWND('CORV_WEB_LOL', game);
    const [window] = runtime.windows.created;
    expect(window).toMatchObject({ shown: true, focused: false });
    // No window has this title, so nothing is placed and the window is merely restored. That
    // leaves two placements, from the call by handle and the call by the title Game.
    manager.showWindowBehind('CORV_WEB_LOL', '', 'No such game');
    manager.showWindowBehind('CORV_WEB_LOL', '', 'Game');
    const placement = {
      window: hwndFromNativeWindowHandle(window?.nativeHandle),
      insertAfter: game,
      flags: 0x13,
    };
    expect(system.native.placements).toEqual([placement, placement]);
  });
});

test('maximising toggles and is announced under the key that made the window', async () => {
  const { manager, open, heard } = await windowsBed();
  const changes = heard(CommonEventBusKeys.WINDOW_MAXIMIZED_CHANGED);
  await open('CORV_WEB_LOL');
  // The key of tft reaches the window that was opened for lol, as both are the main window. The
  // events still carry the key it was created with.
  manager.maximize('CORV_WEB_TFT');
  manager.maximize('CORV_WEB_TFT');
  expect(changes).toEqual([true, false].map((isMaximized) => ({ windowKey: 'CORV_WEB_LOL', isMaximized })));
});

test('the theme cookie colours open and later windows', async () => {
  const { open, runtime, settle } = await windowsBed();
  const first = await open('CORV_WEB_ROOT');
  runtime.web.cookies.set('corv-theme', 'light');
  await settle();
  // The first window is recoloured while open; the second gets the colour in its request, as it is
  // created after the change.
  expect([first, await open('ABOUT_WINDOW')].map((window) => window.backgroundColor)).toEqual([
    '#141134',
    '#141134',
  ]);
  // Set without a value, the cookie no longer gives a theme, and the open window is coloured anew.
  runtime.web.cookies.set('corv-theme');
  await settle();
  expect(first.backgroundColor).toBe('#12121F');
});

test('the tray opens the developer tools of every window', async () => {
  const { open, bus } = await windowsBed();
  const windows = [await open('CORV_WEB_ROOT'), await open('CORV_LC_TFT')];
  bus.dispatchEvent(CommonEventBusKeys.OPEN_DEVTOOLS_ELECTRON);
  expect(windows.map(({ page }) => page.devToolsOpen)).toEqual([true, true]);
});

// The literal types let these names index the manager. Falsy covers their different results, such
// as undefined from hide and false from isHidden.
test.each(['hide', 'minimize', 'close', 'maximize', 'toggleMinimize', 'isHidden', 'getWindowRect'] as const)(
  '%s of a key without a window only logs',
  async (operation) => {
    const { manager } = await windowsBed();
    expect(manager[operation]('CORV_LC_LOL')).toBeFalsy();
    expect(loggedText()).toContain("window CORV_LC_LOL doesn't exist");
  },
);
