/*
 * Starts the app's host with real browsers, or with shell scripts that fail, stall or start late
 * in their place. The scripts leave folders or log lines behind, from which a test sees how often
 * and when they ran. Together the tests cover the lock, the order of a quit, the choice and
 * restart of browsers, and the repair of an old profile.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { findBrowser } from '../browser/find-browser';
import { realTime } from '../real-time';
import { createHost, next, record, start, startHost } from '../testing/host.fixture';

/**
 * `exec` puts the browser in the place of the shell, so the process that was started is the
 * browser itself and its exit code and signals are not hidden by a shell.
 */
const RUN_BROWSER = `exec '${findBrowser()}' "$@"`;

/** A shell script in place of a browser. */
function writeBrowser(path: string, ...lines: string[]): void {
  // The mode makes the script executable, but it applies only when the file is created, not when
  // an existing one is overwritten.
  writeFileSync(path, ['#!/bin/sh', ...lines].join('\n'), { mode: 0o755 });
}

test('a second start hands its arguments to the holder of the lock, until that lets go', async () => {
  const first = createHost();
  // The accented letter and the line break show that an argument crosses to the other instance
  // unchanged.
  const second = createHost({ appData: first.appData, args: ['corvantile-ow://open?to=é\n'] });
  expect(await first.app.requestSingleInstanceLock()).toBe(true);
  expect(existsSync(join(first.app.paths.userData, 'lockfile'))).toBe(true);
  // A host with its own data folder gets the lock although the first still holds one: the lock
  // belongs to the folder, not to the machine.
  expect(await createHost().app.requestSingleInstanceLock()).toBe(true);

  // The listener is in place before the request is made, so the event cannot come too early for
  // it.
  const [handed, gotLock] = await Promise.all([
    next(first.app, 'second-instance'),
    second.app.requestSingleInstanceLock(),
  ]);
  expect([handed, gotLock]).toEqual([[[process.execPath, 'corvantile-ow://open?to=é\n']], false]);

  await first.app.releaseSingleInstanceLock();
  expect(await second.app.requestSingleInstanceLock()).toBe(true);
});

test('a quit closes the windows and the browser, even past an objecting page, before its last notice', async () => {
  const { app, site, open, exited } = await startHost();
  site.routes['/page'] = '<script>onbeforeunload = (event) => event.preventDefault()</script>';
  const { window } = await open();
  // The first entry is the app's own process; the browser's comes second.
  const [, browser] = await app.processMetrics();
  const steps = record(app, 'before-quit', 'window-all-closed', 'child-process-gone', 'will-quit');
  const closing = record(window, 'close', 'closed');
  // Preventing the exit leaves time to look at the browser's process, and leaves the exit code to
  // the test.
  app.on('will-quit', (event) => event.preventDefault());

  app.quit();
  // The second call finds the quit under way and does nothing, so `before-quit` is recorded once.
  app.quit();
  await next(app, 'will-quit');
  // Signal 0 sends nothing and merely asks whether the process exists; `ESRCH` means that it is
  // gone.
  expect(() => process.kill(browser!.pid, 0)).toThrow('ESRCH');
  app.exit(7);

  // Neither `window-all-closed` nor `child-process-gone` may appear, since both would report as
  // news what the quit itself brought about.
  expect([steps, closing, await exited]).toEqual([['before-quit', 'will-quit'], ['close', 'closed'], 7]);
});

test('a start waits for the browser of the run before to leave the profile', async () => {
  const first = await startHost();
  await first.open();
  const second = startHost({ appData: first.appData });
  // The quit comes after the second start has begun, so the two runs compete for the same profile.
  first.app.quit();

  expect(await (await (await second).open()).page.evaluate('host.greeting')).toBe('welcome');
});

test.each([
  ['fails at once', 'once more', 'mkdir tried && exit 3'],
  ['starts itself anew', 'until it stays', 'mkdir a && exit; mkdir b && exit; mkdir c && exit'],
])('the only browser, when it %s, is started %s', async (_, _more, script) => {
  // `mkdir` succeeds once per name, which makes each folder a mark of one run. With `a`, `b` and
  // `c` the script exits three times, and the fourth run gets past the line to the real browser.
  const folder = tempFolder();
  const browser = join(folder, 'browser');
  writeBrowser(browser, `cd '${folder}'`, script, RUN_BROWSER);
  const { app } = await startHost({ env: { CORVANTILE_BROWSER: browser } });
  // The script itself is one entry, so a second proves that at least one run ended early.
  expect(readdirSync(folder).length).toBeGreaterThan(1);
  expect(app.host.version).not.toBe('');
});

test('a browser that takes minutes to start is waited for, and a sleep of the machine meanwhile is no minute', async () => {
  const folder = tempFolder();
  const browser = join(folder, 'browser');
  writeBrowser(browser, `mkdir -p '${folder}/begun'`, 'sleep 2', RUN_BROWSER);
  const host = startHost({ env: { CORVANTILE_BROWSER: browser } });
  // The clock may jump only once the browser is starting; before that there would be no wait to
  // disturb.
  await expect.poll(() => existsSync(join(folder, 'begun'))).toBe(true);
  // Five single minutes stand for a slow start, the eight hours after them for a sleep. The script
  // really takes about two seconds.
  for (let minute = 0; minute < 5; minute++) realTime.jump(60_000);
  realTime.jump(8 * 3_600_000);
  expect((await host).app.host.version).not.toBe('');
});

test('a quit waits for no browser that is still starting', async () => {
  const folder = tempFolder();
  const browser = join(folder, 'browser');
  writeBrowser(browser, `mkdir '${folder}/begun'`, 'exec sleep 600');
  const host = createHost({ env: { CORVANTILE_BROWSER: browser } });
  // The rejection is caught at once, because it may come while the test still awaits something
  // else.
  const outcome = start(host).catch(() => 'no browser');
  await expect.poll(() => existsSync(join(folder, 'begun'))).toBe(true);
  host.app.quit();
  expect([await host.exited, await outcome]).toEqual([0, 'no browser']);
});

test.each([
  ['fails', 'exit 3'],
  ['hands over to nobody', 'exit 0'],
])(
  'the next browser takes the place of one that %s, which is not tried again while that starts',
  async (_, end) => {
    const [broken, sound] = [tempFolder(), tempFolder()];
    writeBrowser(join(broken, 'chromium'), `echo tried >> '${broken}/log'`, end);
    writeBrowser(join(sound, 'chromium'), RUN_BROWSER);
    // The broken browser comes first in the search path, so it is tried before the sound one.
    const PATH = [broken, sound, process.env.PATH].join(':');
    const { createOffscreen, site } = await startHost({ env: { CORVANTILE_BROWSER: '', PATH } });
    await createOffscreen().page.load(site.origin);
    // Two tries are logged in total, though by now an offscreen page has been loaded as well.
    expect(readFileSync(join(broken, 'log'), 'utf8')).toBe('tried\ntried\n');
  },
);

test('an old profile no longer offers to translate the app or save passwords, keeps all else, and may be damaged', async () => {
  const appData = tempFolder();
  const profile = join(appData, 'Corvantile', 'Browser', 'Default');
  const file = join(profile, 'Preferences');
  mkdirSync(profile, { recursive: true });
  for (const [before, after] of [
    [
      '{"translate":{"enabled":true,"other":1},"kept":2}',
      { translate: { enabled: false, other: 1 }, credentials_enable_service: false, kept: 2 },
    ],
    ['{"translate":', {}],
  ] as const) {
    // The second content is cut off in the middle. For it the empty expectation asks no more than
    // that the file holds a readable object again.
    writeFileSync(file, before);
    const { app, exited } = await startHost({ appData });
    app.quit();
    // The file is read after the exit, when no browser is left that could still write to it.
    await exited;
    expect(JSON.parse(readFileSync(file, 'utf8'))).toMatchObject(after);
  }
});

test('a disk without room for temporary files keeps no browser from starting', async () => {
  const { app } = await startHost({ env: { TMPDIR: '/no/such/folder' } });
  expect(app.host.version).not.toBe('');
});

test.each([
  ['is missing', false],
  ['does not start', true],
])('the app outlasts a time in which the browser that it needs next %s', async (_, isThere) => {
  // Each path lies in a temporary folder of its own, so moving the browser to `away` takes it off
  // the path the app knows.
  const [browser, away] = ['browser', 'away'].map((name) => join(tempFolder(), name)) as [string, string];
  writeBrowser(browser, RUN_BROWSER);
  const { app, open } = await startHost({ env: { CORVANTILE_BROWSER: browser } });
  const [, main] = await app.processMetrics();
  const endings = record(app, 'before-quit');
  renameSync(browser, away);
  if (isThere) writeBrowser(browser, 'exit 3');
  process.kill(main!.pid, 'SIGKILL');
  await next(app, 'child-process-gone');

  // Several failures in a row must not make the app give up, or `before-quit` would be recorded.
  for (let click = 0; click < 3; click++) await expect(open()).rejects.toThrow('ERR_ABORTED');
  // `canOpenWindows` looks for an executable and does not try it, so it is true for the one that
  // exits with 3.
  expect([app.canOpenWindows(), endings]).toEqual([isThere, []]);
  // The rename also replaces the failing script, if there is one.
  renameSync(away, browser);
  expect(await (await open()).page.evaluate('host.greeting')).toBe('welcome');
});

// The second case is an executable that exists and runs but is no browser, so it fails later than
// the missing one.
test.each([
  ['/no/such/browser', 'no Edge, Chrome or Chromium found'],
  [process.execPath, 'did not start'],
])('a start with %s for a browser fails with a reason', async (browser, reason) => {
  await expect(startHost({ env: { CORVANTILE_BROWSER: browser } })).rejects.toThrow(reason);
});
