/*
 * Runs the whole of `mainApp` on a scripted platform, with a manual clock and temporary folders,
 * and checks how it handles web requests, lost pages, failed starts and quitting. `start` builds
 * the platform, opens a real bootstrap log and returns the handles that tests use to raise events
 * and read results. Failures of the platform must be planted in the runtime before `start` is
 * called, because `mainApp` uses it at once. Much of the outcome comes after `mainApp` has
 * returned, hence the polling.
 */
import { readFileSync, type StatsFs } from 'node:fs';
import fs from 'node:fs/promises';
import { join } from 'node:path';
import { setImmediate as settle } from 'node:timers/promises';
import type { Registry } from '@corvantile/common/core/registry/registry';
import { service } from '@corvantile/framework/keys';
import { ScriptedCapturePlatform } from '@corvantile/platform/capture/scripted-capture-platform';
import { ManualClock } from '@corvantile/platform/clock/manual-clock';
import { ScriptedOverlayPlatform } from '@corvantile/platform/overlay/scripted/scripted-overlay-platform';
import type { GoneReason } from '@corvantile/platform/runtime/page.types';
import { ScriptedRuntime } from '@corvantile/platform/runtime/scripted/scripted-runtime';
import { ScriptedNativeCalls } from '@corvantile/platform/system/scripted/scripted-native-calls';
import { ScriptedSystem } from '@corvantile/platform/system/scripted/scripted-system';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { TEST_ENV_TABLE } from '@corvantile/testing/test-env';
import { expect, onTestFinished, test, vi } from 'vitest';
import { mainApp } from './main-app';
import { openBootstrapLog } from './start-logs';
import { readRestartAttempt } from './start-options';

// Vitest moves this above the imports, so `mainApp` already gets the empty watchdog when it loads.
vi.mock('../supervision/start-watchdog', () => ({ startWatchdog: async () => {} }));

/**
 * `startServices` receives the registry, so a test can plant its own services there. Passing a
 * `runtime` lets a test break one of its steps beforehand.
 */
async function start(
  startServices: (registry: Registry) => unknown = () => {},
  runtime = new ScriptedRuntime(tempFolder()),
) {
  const clock = new ManualClock();
  const system = new ScriptedSystem();
  const platform = {
    runtime,
    clock,
    system,
    overlay: new ScriptedOverlayPlatform(runtime),
    capture: new ScriptedCapturePlatform(tempFolder()),
    control: undefined,
  };
  const { logs, log } = openBootstrapLog(runtime.app.paths.logs);
  onTestFinished(() => logs.closeAllLoggers());
  await mainApp({
    platform,
    logs,
    log,
    envTable: TEST_ENV_TABLE,
    flushReports: async () => {},
    loadServices: async () => ({ startServices: async (registry) => void startServices(registry) }),
  });
  // The log is read from the disk at each call, so a later call also sees lines written since.
  return { runtime, clock, system, logged: () => readFileSync(join(logs.path, 'bootstrap.log'), 'utf8') };
}

// The redirect applies to a GET of the bare root, whose query is dropped. Another path, another
// method or a host that merely begins with the app's passes unchanged, and an address that cannot
// be parsed is cancelled.
test.each([
  ['GET', 'https://app.example/?from=ad', { action: 'redirect', url: 'https://app.example/onboarding' }],
  ['POST', 'https://app.example/', { action: 'pass' }],
  ['GET', 'https://app.example/lol', { action: 'pass' }],
  ['GET', 'https://app.example.evil.example/', { action: 'pass' }],
  ['GET', 'https://www.youtube.com/embed/a?rel=0', { action: 'pass', referrer: 'https://app.example/' }],
  ['GET', 'no address', { action: 'cancel' }],
])('%s %s', async (method, url, decision) => {
  const { runtime } = await start();
  expect(runtime.web.requestHooks?.beforeRequest({ method, url })).toEqual(decision);
});

// The columns are the page's address, the reasons it goes, the pause after each and the outcome.
// The limit is inclusive: a second crash after 60,000 ms destroys the page, and one after 60,001
// ms earns another reload. A killed app page is destroyed without a reload, while a killed overlay
// page is left alone.
test.each<[string, GoneReason[], number, { reloads: number; destroyed: boolean }]>([
  ['https://app.example', ['oom', 'crashed'], 60_000, { reloads: 1, destroyed: true }],
  ['https://app.example', ['oom', 'crashed'], 60_001, { reloads: 2, destroyed: false }],
  ['https://app.example', ['killed'], 0, { reloads: 0, destroyed: true }],
  ['owepm://overlay', ['killed'], 0, { reloads: 0, destroyed: false }],
])('%s gone as %j, %d ms apart', async (url, reasons, pause, outcome) => {
  const { runtime, clock } = await start();
  const { page } = runtime.windows.create();
  await page.load(url);
  for (const reason of reasons) {
    page.emit('process-gone', { reason, exitCode: 1 });
    await clock.advance(pause);
  }
  expect(page).toMatchObject(outcome);
});

// A reload is held back in one case: a game is running and the crashed page's window is gone. If
// either is not so, the page reloads once.
test.each([
  [true, false, { reloads: 0 }],
  [false, false, { reloads: 1 }],
  [true, true, { reloads: 1 }],
])(
  'a crash while a game runs: %s, with the window still on the screen: %s, leads to %j',
  async (isInGame, hasWindow, outcome) => {
    const giveWayToGame = vi.fn(() => isInGame);
    const { runtime } = await start((registry) =>
      registry.addInstance(service('windows-manager-service'), { giveWayToGame }),
    );
    const { page } = runtime.windows.create();
    page.emit('process-gone', { reason: 'crashed', exitCode: -1, isWindowGone: !hasWindow });
    await settle();
    expect(page).toMatchObject(outcome);
  },
);

/**
 * Without the `s` flag a dot does not cross a line break, so this demands one line of text after
 * the colon, then an empty line, then the advice.
 */
const MAKE_ROOM = /disk .* is full:\n.*\n\nMake some room/;

// The columns are the failing step, its error, the arguments, the free bytes and the message boxes
// expected. `ENOSPC` blames the disk even with 1e9 bytes free, and with 0 bytes free any error in
// `start` does so too. A start that is already a restart shows no box, but still logs the error
// and exits with 0.
test.each<[string, Error, string[], number, RegExp[]]>([
  ['requestSingleInstanceLock', new Error('denied'), [], 1e9, [/denied/]],
  ['requestSingleInstanceLock', Object.assign(new Error('full'), { code: 'ENOSPC' }), [], 1e9, [MAKE_ROOM]],
  ['start', new Error('no browser'), [], 1e9, [/needs Microsoft Edge/]],
  ['start', new Error('no browser'), [], 0, [MAKE_ROOM]],
  ['start', new Error('no browser'), ['--restart-attempt=1'], 0, []],
])('when %s fails with %s, a start with %j and %d bytes left tells the player why', async (...scene) => {
  const [step, error, argv, bavail, words] = scene;
  const runtime = new ScriptedRuntime(tempFolder());
  runtime.app.argv = argv;
  vi.spyOn(runtime.app, step as 'start').mockRejectedValue(error);
  // With a block size of 1, `bavail` is the number of free bytes.
  spyOnNode(fs, 'statfs').mockResolvedValue({ bavail, bsize: 1 } as StatsFs);
  const { system, logged } = await start(undefined, runtime);
  expect(system.native.messageBoxes.map(({ text }) => text)).toEqual(
    words.map((word) => expect.stringMatching(word)),
  );
  await expect.poll(() => runtime.app.exitCode).toBe(0);
  expect(logged()).toContain(String(error));
});

test('a start in a folder that the app may not write to tells the player so', async () => {
  const runtime = new ScriptedRuntime(tempFolder());
  spyOnNode(fs, 'writeFile').mockRejectedValue(new Error('EPERM'));
  vi.spyOn(runtime.app, 'start').mockRejectedValue(new Error('no browser'));
  const { system } = await start(undefined, runtime);
  await expect.poll(() => system.native.messageBoxes).toMatchObject([{ text: /not allowed to write/ }]);
});

test('a Windows app whose library for native calls is gone counts as one that cannot load', async () => {
  // Performance marks belong to the whole process, so they are cleared for the tests that follow.
  // For the same reason the case that expects no mark has to run first below.
  onTestFinished(() => performance.clearMarks());
  const isBrokenBy = async (MessageBoxW: () => Promise<number>) => {
    const runtime = new ScriptedRuntime(tempFolder());
    vi.spyOn(runtime.app, 'start').mockRejectedValue(new Error('no browser'));
    // `start` creates its own `ScriptedSystem`, so the method is replaced on the prototype, where
    // the new instance finds it.
    vi.spyOn(ScriptedNativeCalls.prototype, 'MessageBoxW').mockImplementation(MessageBoxW);
    await start(undefined, runtime);
    await expect.poll(() => runtime.app.exitCode).toBe(0);
    // The executable replaces the app where it finds this.
    return performance.getEntriesByName('bootstrap:failed').length > 0;
  };
  expect(await isBrokenBy(async () => 1)).toBe(false);
  expect(await isBrokenBy(() => Promise.reject(new Error('Cannot find the native Koffi module')))).toBe(true);
});

test('a service that stalls or fails at quit costs the others nothing', async () => {
  const saved = vi.fn();
  // One service ends well, one rejects and one never settles.
  const endings = {
    store: saved,
    failing: () => Promise.reject(new Error('broken')),
    stalling: () => new Promise(() => {}),
  };
  const { runtime, clock, logged } = await start((registry) => {
    for (const [key, end] of Object.entries(endings)) {
      registry.addFactory(service(key), () => ({ [Symbol.asyncDispose]: end }));
      // Resolving creates the instance. A service that is merely registered would have nothing to
      // dispose of at quit.
      registry.resolve(service(key));
    }
  });
  runtime.app.quit();
  await settle();
  // The stalled service still holds the quit up here. Moving the clock by 3000 ms gives up on it,
  // and the log then has two failed steps, the rejection and the stall.
  expect(runtime.app.exitCode).toBeUndefined();
  await clock.advance(3000);
  await expect.poll(() => runtime.app.exitCode).toBe(0);
  expect(saved).toHaveBeenCalledOnce();
  expect(logged().match(/quit step failed/g)).toHaveLength(2);
});

// The first matching argument counts and its leading digits are read, so `2x` gives 2 and the
// later 5 is ignored. A negative number, a word or no argument gives 0.
test.each([
  [['--restart-attempt=2x', '--restart-attempt=5'], 2],
  [['--restart-attempt=-1'], 0],
  [['--restart-attempt=x'], 0],
  [[], 0],
])('%j is restart number %d', (argv, count) => {
  expect(readRestartAttempt(argv)).toBe(count);
});
