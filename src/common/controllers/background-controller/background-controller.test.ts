/*
 * Runs the real controller on a scripted runtime and system, with small fakes for its other
 * services, and checks what it asks of them. `setUp` builds the parts and `start` makes the
 * controller; a test then emits app events, dispatches bus events, uses the tray or moves the
 * clock. Calls to several services and some bus events land in one list, so their order can be
 * compared too. Whatever the constructor reads, such as stored values or paths, must be prepared
 * before `start`.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { holdFile } from '@corvantile/testing/hold-file';
import { loggedText } from '@corvantile/testing/recorded-output';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { testEnv } from '@corvantile/testing/test-env';
import { trackedEvents } from '@corvantile/testing/tracked-events';
import { describe, expect, test, vi } from 'vitest';
import { StoreServiceImpl } from '../../services/store-service/store-service.impl';
import { BackgroundControllerImpl } from './background-controller.impl';
import type { BackgroundServices } from './background-controller.types';

/**
 * The controller merely passes this key on, so the tests look for it in the calls that the fake
 * windows service receives.
 */
const ACTIVE = 'CORV_WEB_LOL';
const { ON_NAVIGATE, WINDOW_RELOAD, SYSTEM_IS_IDLE, OPEN_DEVTOOLS_ELECTRON } = CommonEventBusKeys;

/** `calls` lists, in order, what the controller asked of its neighbours and dispatched. */
function setUp(runtime = new ScriptedRuntime()) {
  const { clock, bus, own } = testBed();
  const calls: unknown[][] = [];
  // Makes a fake method that notes its name and arguments and returns nothing.
  // `recorded('restore')` called with a key and `true` adds `['restore', key, true]`.
  const recorded =
    (name: string) =>
    (...args: unknown[]) =>
      void calls.push([name, ...args]);
  // The event type serves as the name in the list, so events and method calls stand in one order.
  for (const type of [ON_NAVIGATE, WINDOW_RELOAD, SYSTEM_IS_IDLE, OPEN_DEVTOOLS_ELECTRON]) {
    own(bus.addEventListener(type, recorded(type)));
  }
  // One map stands behind both `settings` and `localStore`. It outlives a controller, so a second
  // `start` in the same test is a later launch.
  const stored = new Map<string, unknown>();
  const store = {
    get: <Value>(key: string) => stored.get(key) as Value,
    set: (key: string, value: unknown) => void stored.set(key, value),
  };
  // `mail` is the bus itself, so a reload is recorded whichever of the two it was sent through.
  // `satisfies` checks the shape but keeps the mock types, which lets tests call `mockReturnValue`
  // on the fakes.
  const services = {
    runtime,
    system: new ScriptedSystem(),
    clock,
    bus,
    mail: bus,
    env: testEnv({ SUPPORT_URL: 'https://support.example' }),
    windows: {
      getActiveWindow: () => ACTIVE,
      isOpened: vi.fn(() => true),
      restore: recorded('restore'),
      restoreUnasked: recorded('restoreUnasked'),
      bringToFront: recorded('bringToFront'),
      changeActiveWindowByGame: recorded('changeActiveWindowByGame'),
    },
    games: { hasRunningGame: vi.fn(() => false) },
    logs: {
      createLogs: vi.fn(async () => {}),
      getSystemInfo: vi.fn(async (): Promise<string | null> => null),
    },
    account: { setData: recorded('setData') },
    auth: { finishAuth: async () => null },
    settings: store,
    localStore: store,
    updates: { checkAndEmitPopupInfo: vi.fn(async () => false) },
    userDelivery: { run: vi.fn(async () => {}) },
    analytics: { onBeforeQuit: vi.fn() },
  } satisfies BackgroundServices;
  const start = async () => {
    const controller = own(new BackgroundControllerImpl(services));
    // Lets work that the constructor began without awaiting, such as the log-in item, settle
    // before the test looks.
    await clock.advance(0);
    return controller;
  };
  const { app, desktop } = services.runtime;
  return { ...services, own, app, desktop, calls, stored, start };
}

// A start for a game shows nothing, unless it carries a link to open. `--autostart` and
// `--updated` count as unasked, but `--autostart` together with `--elevated-restart` is treated
// like a start by the player.
test.each([
  { args: [], expected: [['restore', ACTIVE, true]] },
  { args: ['--ow-game-launch'], expected: [] },
  { args: ['--autostart'], expected: [['restoreUnasked', ACTIVE]] },
  { args: ['--updated'], expected: [['restoreUnasked', ACTIVE]] },
  { args: ['--autostart', '--elevated-restart'], expected: [['restore', ACTIVE, true]] },
  {
    args: ['--ow-game-launch', '--parameters=corvantile-ow://open?refresh=1'],
    expected: [['restore', ACTIVE, true]],
  },
])('a start with $args leads to $expected', async ({ args, expected }) => {
  const { start, app, calls } = setUp();
  // `run` reads `argv` when it is called, so the arguments have to be in place by then.
  app.argv.push(...args);
  await (await start()).run();
  expect(calls).toEqual(expected);
});

test('a second start runs its link and then brings the window up, unless it is none of the user', async () => {
  const { start, app, calls } = setUp();
  await start();
  const link = '--parameters=corvantile-ow://open?returnPath=tft';
  // Four starts that must be ignored, the first of them although it carries a link. Of the five
  // emitted below only the last, with the link alone, may leave a trace: one navigation, then one
  // raised window.
  const unasked = [['--watchdog', link], ['--ow-game-launch'], ['--updated'], ['--restart-attempt=1']];
  for (const argv of [...unasked, [link]]) app.emit('second-instance', argv);
  expect(calls).toEqual([
    [ON_NAVIGATE, '/tft?'],
    ['bringToFront', ACTIVE, true],
  ]);
});

test('a click while the browser is missing says so once, and the next one after its return opens the window', async () => {
  const { start, app, system, windows, calls } = setUp();
  await start();
  // Needed besides `canOpenWindows`, since an open window would be raised without asking whether a
  // new one can be opened.
  windows.isOpened.mockReturnValue(false);
  app.canOpenWindows = () => false;
  // Both clicks come without a pause between them, so the second finds the first message still up
  // and joins it.
  for (let click = 0; click < 2; click++) app.emit('second-instance', []);
  expect([system.native.messageBoxes.length, calls]).toEqual([1, []]);
  app.canOpenWindows = () => true;
  app.emit('second-instance', []);
  expect(calls).toEqual([['bringToFront', ACTIVE, true]]);
});

// The same failure comes three times: while windows can still be opened, beside a game, and with
// neither in the way. Only the third may show a message.
test('a window that no browser may open says so, but not beside a game', async () => {
  const { start, runtime, app, games, system } = setUp();
  await start();
  const { page } = runtime.windows.create({ size: { width: 600, height: 400 } });
  const fail = () => page.emit('process-gone', { reason: 'launch-failed', exitCode: -1 });
  fail();
  app.canOpenWindows = () => false;
  games.hasRunningGame.mockReturnValue(true);
  fail();
  expect(system.native.messageBoxes).toEqual([]);
  games.hasRunningGame.mockReturnValue(false);
  fail();
  expect(system.native.messageBoxes).toHaveLength(1);
});

test('pages hear every minute that the system has been idle for half an hour', async () => {
  const { start, desktop, clock, calls } = setUp();
  await start();
  // The loop assigns each number to `desktop.idle` and then lets one check pass. The first is a
  // second short of the limit of 1800 and stays silent.
  for (desktop.idle of [1799, 1800, 1860]) await clock.advance(60_000);
  expect(calls).toEqual([
    [SYSTEM_IS_IDLE, 1800],
    [SYSTEM_IS_IDLE, 1860],
  ]);
});

test('signing in reloads the web app; signing out forgets game, account and ad consent', async () => {
  const { start, bus, calls, stored, system } = setUp();
  // Puts the claim into the common list, to show that it comes before the window is raised. `push`
  // returns the new length, so the comparison yields the `true` that the method has to return.
  system.native.claimForeground = () => calls.push(['claimForeground']) > 0;
  await start();
  bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, { accessToken: 'token', pathToNavigate: '/lol' });
  // `splice(0)` empties the list while reading it, so the next expectation sees new calls only.
  expect(calls.splice(0)).toEqual([
    [WINDOW_RELOAD, '/lol'],
    ['claimForeground'],
    ['bringToFront', ACTIVE, true],
  ]);
  // No path is given, so the reload goes out without an argument, and `isRestored` keeps the
  // window where it is.
  bus.dispatchEvent(CommonEventBusKeys.SIGN_IN, { accessToken: 'token', isRestored: true });
  expect(calls.splice(0)).toEqual([[WINDOW_RELOAD]]);
  bus.dispatchEvent(CommonEventBusKeys.CMP_SETTINGS_SET);
  expect(stored.get('CMP_SETTINGS_ACCEPTED')).toBe(true);

  bus.dispatchEvent(CommonEventBusKeys.SIGN_OUT);

  // Without a path in the event the navigation falls back to onboarding, and it goes out before
  // the account is cleared.
  expect(calls).toEqual([
    ['changeActiveWindowByGame', null],
    [ON_NAVIGATE, '/onboarding'],
    ['setData', null],
    ['bringToFront', ACTIVE, true],
  ]);
  expect(stored.get('CMP_SETTINGS_ACCEPTED')).toBe(false);
});

test('a session that lapses while no window is open opens none', async () => {
  const { start, windows, bus, calls } = setUp();
  await start();
  // Without this the fake reports an open window, and the sign-out would raise it.
  windows.isOpened.mockReturnValue(false);
  bus.dispatchEvent(CommonEventBusKeys.SIGN_OUT);
  expect(calls.map(([name]) => name)).toEqual(['changeActiveWindowByGame', ON_NAVIGATE, 'setData']);
});

test("neither the watchdog's restart nor a sign-out brings a window over a game", async () => {
  const { start, app, games, bus, calls } = setUp();
  app.argv = ['corvantile.exe', '--restart-attempt=1'];
  const controller = await start();
  await controller.run();
  expect(calls.splice(0)).toEqual([['restoreUnasked', ACTIVE]]);

  // The window still counts as open here, so the running game alone has to hold it back.
  games.hasRunningGame.mockReturnValue(true);
  bus.dispatchEvent(CommonEventBusKeys.SIGN_OUT);
  expect(calls.map(([name]) => name)).toEqual(['changeActiveWindowByGame', ON_NAVIGATE, 'setData']);
});

describe('tray', () => {
  test('the end of the session ends the app in order', async () => {
    const { start, desktop, app } = setUp();
    await start();
    desktop.tray?.emit('session-end');
    // `emit` gives no promise to wait for, so the exit code is polled.
    await expect.poll(() => app.exitCode).toBe(0);
  });

  test('offers its entries, and each does what it says', async () => {
    const { start, desktop, stored, calls, app, analytics } = setUp();
    // Adds the last entry, `Open DevTools`; without this value the menu ends with `Exit`. It has
    // to be stored before the tray is made.
    stored.set('devtools-enabled-electron', true);
    // The exit must still succeed when saving the analytics throws, which the exit code 0 and the
    // logged text confirm at the end.
    analytics.onBeforeQuit.mockImplementation(() => {
      throw new Error('disk full');
    });
    await start();
    const labels = [
      'Show App',
      'Version 1.0.0',
      'Check for Updates...',
      'Create logs',
      'Provide Feedback',
      'Exit',
      'Open DevTools',
    ];
    expect(desktop.tray?.menu.flatMap((item) => (item === 'separator' ? [] : item.label))).toEqual(labels);

    // The click on the icon accounts for the first `bringToFront` below, `Show App` for the
    // second.
    desktop.tray?.emit('click');
    // Chosen one after the other, so the recorded order is that of the menu. The scripted app
    // merely notes its exit code, so the entry behind `Exit` can still be chosen.
    for (const label of labels) await desktop.tray?.choose(label);

    expect(calls).toEqual([
      ['bringToFront', ACTIVE, true],
      ['bringToFront', ACTIVE, true],
      ['restore', 'ABOUT_WINDOW', true],
      [OPEN_DEVTOOLS_ELECTRON],
    ]);
    // The fake update check answers `false`, which leads to this notification; the test with
    // `true` further down expects none.
    expect(desktop.notifications).toMatchObject([{ body: 'Update not available', silent: false }]);
    expect(desktop.openedUrls).toEqual(['https://support.example/hc/en-us/requests/new']);
    expect([app.exitCode, loggedText()]).toEqual([0, expect.stringContaining('Error during onBeforeQuit')]);
  });

  test('asks for no feedback without a support site', async () => {
    const { start, desktop, env } = setUp();
    // A configuration made without `SUPPORT_URL`, put in place before the tray builds its menu.
    vi.spyOn(env, 'getConfig').mockReturnValue(testEnv().getConfig());
    await start();
    expect(desktop.tray?.menu).not.toContainEqual(expect.objectContaining({ label: 'Provide Feedback' }));
  });

  test('an entry is disabled while its job runs, and comes back after a failure', async () => {
    const { start, desktop, logs, updates } = setUp();
    // Keeps the job open until the test rejects it, so the menu can be looked at in between.
    const archive = Promise.withResolvers<void>();
    logs.createLogs.mockReturnValue(archive.promise);
    updates.checkAndEmitPopupInfo.mockResolvedValue(true);
    await start();

    const job = desktop.tray?.choose('Create logs');
    await desktop.tray?.choose('Check for Updates...');
    // The scripted tray refuses an entry that is disabled. The update check just before went
    // through, so only the busy entry is blocked.
    expect(() => desktop.tray?.choose('Create logs')).toThrow('offers no');
    archive.reject(new Error('disk full'));
    // Resolves although the archive was rejected, because the failure is caught and logged within
    // the job.
    await job;

    expect(loggedText()).toContain('unable to create logs  Error: disk full');
    expect(desktop.tray?.menu).toContainEqual(
      expect.objectContaining({ label: 'Create logs', enabled: true }),
    );
    expect([desktop.tray?.menu.at(-1), desktop.notifications]).toMatchObject([{ label: 'Exit' }, []]);
  });

  // The tray may be refused by a return value or by an exception. Either way the constructor has
  // to reach `userDelivery.run`, which comes after the tray.
  test.each([
    ['the desktop has none', () => 'unsupported' as const],
    [
      'it fails',
      () => {
        throw new Error('no icon');
      },
    ],
  ])('notifications start although %s', async (_case, createTray) => {
    const { start, desktop, userDelivery } = setUp();
    desktop.createTray = createTray;
    await start();
    expect(userDelivery.run).toHaveBeenCalledOnce();
  });
});

describe('start at log-in', () => {
  test('is switched on at the first launch only; later the setting follows the system', async () => {
    const { start, app, stored } = setUp();
    // Without it the item would not be registered at all, as only a packaged app touches it.
    app.isPackaged = true;
    const first = await start();
    expect(app.loginItem).toEqual({
      name: 'Corvantile Desktop',
      path: app.paths.executable,
      args: ['--autostart'],
    });
    expect(stored.get('open-at-login')).toBe(true);

    // Ends the first controller's listeners before a second one is made on the same bus.
    first[Symbol.dispose]();
    // Plays a user who removed the item in the system's own list. The second start finds the
    // stored launch flag, registers nothing and takes over `false`.
    app.loginItem = undefined;
    await start();
    expect([app.loginItem, stored.get('open-at-login')]).toEqual([undefined, false]);
  });

  test.each(['damaged', 'held by another program'])(
    'stays off when the local store of an earlier launch is %s',
    async (state) => {
      const { start, app, runtime, clock, own, localStore } = setUp(new ScriptedRuntime(tempFolder()));
      app.isPackaged = true;
      mkdirSync(app.paths.userData);
      // Cut off in the middle of a key, so the file cannot be parsed as JSON.
      writeFileSync(join(app.paths.userData, 'settings'), '{"APPLICATION_INITIA');
      if (state !== 'damaged') holdFile('settings');
      const store = own(new StoreServiceImpl(runtime, clock));
      // The store shares the test's clock, so the clock has to move while `init` is running, or a
      // wait on it would not end.
      await Promise.all([store.init(), clock.advance(5000)]);
      // `settings` and `localStore` are the same object, so both now read from the real store,
      // while `set` still writes to the map. `bind` keeps `this` for the detached method.
      Object.assign(localStore, { get: store.get.bind(store) });
      await start();
      expect(app.loginItem).toBeUndefined();
    },
  );

  test('stays off when the earlier edition had it off', async () => {
    const { start, app, stored } = setUp();
    app.isPackaged = true;
    // The launch flag is missing, so this is a first launch, and the stored `false` is what keeps
    // the item off.
    stored.set('open-at-login', false);
    await start();
    expect([app.loginItem, stored.get('open-at-login')]).toEqual([undefined, false]);
  });

  test('follows the last choice made in the web app, which a reset of the settings leaves', async () => {
    const { start, app, bus, clock, stored } = setUp();
    app.isPackaged = true;
    await start();
    // Sent without waiting in between. The changes are queued and applied in turn, so the last
    // `false` wins, not whichever call finishes last.
    for (const enabled of [false, true, false])
      bus.dispatchEvent(CommonEventBusKeys.SET_OPEN_AT_LOGIN, enabled);
    await clock.advance(0);
    expect([app.loginItem, stored.get('open-at-login')]).toEqual([undefined, false]);

    // Removed so that only the reset can bring the value back, read from the system, where the
    // item is off.
    stored.delete('open-at-login');
    bus.dispatchEvent(CommonEventBusKeys.RESET_APP_SETTINGS);
    await clock.advance(0);
    expect(stored.get('open-at-login')).toBe(false);
  });

  // `isPackaged` is left as the scripted app has it. The first launch then skips the registration,
  // and the setting becomes `false`, as the system reports.
  test('is never registered by a development build', async () => {
    const { start, app, stored } = setUp();
    await start();
    expect([app.loginItem, stored.get('open-at-login')]).toEqual([undefined, false]);
  });
});

describe('link scheme', () => {
  // A backslash right before the closing quote would escape it on a Windows command line, so `D:\`
  // has its last one doubled. The backslash inside the first folder stays single, and `&`, `%` and
  // the space pass unchanged.
  test.each([
    ['C:\\R&D 100%', '"C:\\R&D 100%"'],
    ['D:\\', '"D:\\\\"'],
  ])('is registered with the working folder %s', async (workingFolder, quoted) => {
    const { start, app, system } = setUp();
    // The constructor starts the registration, so the paths have to be set before `start`.
    Object.assign(app.paths, { executable: 'D:\\Corvantile.exe', workingFolder });
    await start();
    const key = 'HKCU\\Software\\Classes\\corvantile-ow';
    expect(system.registry.entries()).toEqual([
      [key, '', 'URL:  Corvantile Protocol'],
      [key, 'URL Protocol', ''],
      [
        `${key}\\shell\\open\\command`,
        '',
        `"D:\\Corvantile.exe" -launchapp ${quoted} --origin=urlscheme --parameters="%1"`,
      ],
    ]);
  });

  // In the second case the write reports success but stores nothing, so the error can only come
  // from reading the value back.
  test.each([
    ['is refused', () => Promise.reject(new Error('Access is denied')), 'Access is denied'],
    ['does not take', async () => {}, "Corv protocol value doesn't set in register"],
  ])('a registration that %s is tracked', async (_case, write, text) => {
    const { start, system } = setUp();
    const events = trackedEvents();
    system.registry.setRegistryValue = write;
    await start();
    expect(events).toEqual([['Deeplinking error', { Error: text }]]);
  });
});

test('the makers in the system report are sent as one event, and never asked for beside a game', async () => {
  const { start, logs, games, clock } = setUp();
  const report = join(tempFolder(), 'sysinfo.xml');
  // Holds one monitor, one vendor number and the mark of a mouse. The vendor must therefore appear
  // among the mouse makers, while the keyboard list stays empty.
  writeFileSync(report, '<MonitorId>SAM01</MonitorId><VendorID>1133</VendorID>HID_DEVICE_SYSTEM_MOUSE');
  const events = trackedEvents();
  logs.getSystemInfo.mockResolvedValue(report);
  await start();
  // The platform needs a moment to report a game that ran before the app.
  await clock.advance(5000);
  games.hasRunningGame.mockReturnValue(true);
  // A full minute beside the game must not trigger the slow report; a minute after its end must do
  // so exactly once.
  await clock.advance(60_000);
  expect(logs.getSystemInfo).not.toHaveBeenCalled();
  games.hasRunningGame.mockReturnValue(false);
  await clock.advance(60_000);
  expect(logs.getSystemInfo).toHaveBeenCalledOnce();
  // The report is read and sent after the clock has moved on, so the event is polled for.
  await expect
    .poll(() => events)
    .toEqual([
      [
        'Peripheral devices',
        {
          'Mouse manufacturers': ['Logitech'],
          'Keyboard manufacturers': [],
          'Monitor manufacturers': ['Samsung'],
          'Monitor models': [],
        },
      ],
    ]);
});
