/*
 * Checks on Linux, with a real browser on a screen, that the app's idea of a window and the
 * browser's agree. Tests start a host with the environment of a fresh screen, act through the
 * window or behind its back through the debugger, and then poll, because the driver needs several
 * rounds with the browser to get a window where it belongs. Later tests swap the browser for shell
 * scripts that refuse, drop their pipes, carry a policy or move, and check that windows still open
 * or that the app survives without them.
 */
import { spawnSync } from 'node:child_process';
import { mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { describe, expect, test, vi } from 'vitest';
import { createSystem } from '../../../system/create-system';
import { ScriptedNativeCalls } from '../../../system/scripted/scripted-native-calls';
import type { Page } from '../../page.types';
import { findBrowser } from '../browser/find-browser';
import { next, record, startHost } from '../testing/host.fixture';
import { startScreen } from '../testing/screen.fixture';

/** Else no policy can be set for one browser alone. */
const MAY_MOUNT = spawnSync('unshare', ['-m', 'mount', '--bind', '/tmp', '/etc/chromium']).status === 0;

/** What the browser says of its window, asked past the host. */
async function browserWindow(page: Page, bounds?: object) {
  // The debugger talks to the browser directly, so a change made here is one that the window
  // driver has to find out by polling.
  await page.debugger.attach();
  const found = await page.debugger.send<{ windowId: number; bounds: object }>('Browser.getWindowForTarget');
  // The answer was read before this change, so a caller that passes bounds gets the old ones and
  // has to ask again for the new.
  if (bounds) await page.debugger.send('Browser.setWindowBounds', { windowId: found.windowId, bounds });
  return found.bounds;
}

describe.runIf(process.platform === 'linux')('on a screen', () => {
  test('a window is all page, and a hidden one is put away but laid out at its size', async () => {
    const { site, create } = await startHost({ env: await startScreen() });
    const window = create({ position: { x: 200, y: 100 } });
    const { page } = window;
    // Stays empty to the end: changes that the app asks for must not be reported as the user's.
    const byUser = record(window, 'will-move', 'will-resize');
    const size = () => page.evaluate('[innerWidth, innerHeight]');
    await page.load(site.origin);

    // A window that was never shown is minimised in the browser, yet isMinimized() is false, since
    // that tells only of a window that was minimised as such, not of one the app keeps hidden.
    await expect.poll(() => browserWindow(page)).toMatchObject({ windowState: 'minimized' });
    expect([await size(), window.isVisible(), window.isMinimized()]).toEqual([[600, 400], false, false]);

    // Only the width is given, so the height stays 400. Both calls fall in one turn, and the
    // driver takes them as one update: it brings the window to normal first, because the browser
    // moves only a normal window.
    window.setBounds({ width: 700 });
    window.show();
    await expect
      .poll(() => browserWindow(page))
      .toEqual({ left: 200, top: 100, width: 700, height: 400, windowState: 'normal' });
    await expect.poll(size).toEqual([700, 400]);
    expect([window.getBounds(), byUser]).toEqual([{ x: 200, y: 100, width: 700, height: 400 }, []]);
  });

  test('on Windows the system brings back a window that is to leave the focus alone', async () => {
    const native = new ScriptedNativeCalls();
    // Any handle but zero ends the search for the title at its first attempt, so 77 is what the
    // window goes by from here on.
    vi.spyOn(native, 'findWindowByTitleExact').mockReturnValue(77);
    const system = { ...createSystem(), platform: 'win32' as const, native };
    const { site, create } = await startHost({ env: await startScreen(), system });
    const window = create({ position: { x: 200, y: 100 } });
    // Plays the system's part by setting the window to normal through the debugger. Nothing waits
    // for that, as the driver itself looks again every 40 ms, up to 12 times, until the window is
    // no longer minimised.
    const quietly = vi
      .spyOn(native, 'showWithoutFocus')
      .mockImplementation(() => void browserWindow(window.page, { windowState: 'normal' }));
    const reaches = (state: object) => expect.poll(() => browserWindow(window.page)).toMatchObject(state);
    await window.page.load(site.origin);
    await reaches({ windowState: 'minimized' });

    // Without a wish for focus the driver tries the system's quiet way first. The left edge and
    // width show that the window also comes back to its place.
    window.showInactive();
    await reaches({ windowState: 'normal', left: 200, width: 600 });
    window.hide();
    await reaches({ windowState: 'minimized' });
    window.show();
    await reaches({ windowState: 'normal' });

    // One call for two showings: it comes from showInactive(), while show() wants the focus and
    // leaves the work to the browser.
    expect(quietly.mock.calls).toEqual([[77]]);
  });

  test('what is done to a window behind the back of the app is found out', async () => {
    const { open } = await startHost({ env: await startScreen() });
    const { window, page } = await open('/page', { position: { x: 200, y: 100 } });
    const size = { width: 600, height: 400 };
    await expect.poll(() => browserWindow(page)).toMatchObject({ left: 200, top: 100, ...size });
    const moves = record(window, 'will-move');
    // Grows by 10 with each try and ends as the x that the later checks expect, for example 210 if
    // the first move already counts as the user's.
    let left = 200;
    // A move right after the app's own counts as the window manager's correction.
    while (moves.length === 0)
      await Promise.all([next(window, 'move'), browserWindow(page, { left: (left += 10) })]);

    // The listener is in place before the browser is told, so the event can't slip by. It may take
    // a second to come, as the driver polls.
    await Promise.all([next(window, 'maximize'), browserWindow(page, { windowState: 'maximized' })]);
    // While maximised, the window still remembers the place to which the user moved it.
    expect(window.getNormalBounds()).toEqual({ x: left, y: 100, ...size });
    await Promise.all([next(window, 'unmaximize'), browserWindow(page, { windowState: 'normal' })]);
    // The state may come first.
    await expect.poll(() => window.getBounds()).toEqual({ x: left, y: 100, ...size });
    await browserWindow(page, { windowState: 'minimized' });
    await expect.poll(() => window.isMinimized()).toBe(true);
    await Promise.all([next(window, 'restore'), browserWindow(page, { windowState: 'normal' })]);

    // Coming back from a minimising that the app never asked for leaves the window visible and its
    // bounds unchanged.
    expect([window.isVisible(), window.getBounds()]).toEqual([true, { x: left, y: 100, ...size }]);
  });

  test('a page that asks the user something may be silent until he answers', async () => {
    const { open } = await startHost({ env: await startScreen() });
    const { page } = await open();
    await page.debugger.attach();
    // A debugger session is told of dialogs only once its Page domain is enabled.
    await page.debugger.send('Page.enable');
    // Not awaited here: confirm() holds up the page's script until it is answered, so waiting now
    // would never end.
    const answer = page.evaluate(`confirm('Leave the queue?')`);
    await expect.poll(() => page.mayBeSilent()).toBe(true);
    await page.debugger.send('Page.handleJavaScriptDialog', { accept: true });
    // The array is filled from left to right, so mayBeSilent() is asked only after the page has
    // its answer.
    expect([await answer, page.mayBeSilent()]).toEqual([true, false]);
  });

  test('a browser that starts itself anew wherever it may, as on Windows, and refuses for a moment, opens windows too', async () => {
    const browser = join(tempFolder(), 'browser');
    // With --app= the script fails until a folder beside it exists, which a background job makes
    // 0.2 seconds after a refusal. Unless both switches are there, in this order, it closes
    // descriptors 3 and 4, over which Chromium speaks when debugged through a pipe, as if a
    // relaunch had lost them.
    const script = `#!/bin/sh
      case "$*" in *--app=*) [ -d "$0.willing" ] || { (sleep 0.2; mkdir "$0.willing") & exit 1; } ;; esac
      case "$*" in
        *--do-not-de-elevate*--edge-skip-compat-layer-relaunch*) ;;
        *) exec 3<&- 4>&- ;;
      esac
      exec "${findBrowser()}" "$@"`;
    writeFileSync(browser, script, { mode: 0o755 });
    const env = { ...(await startScreen()), CORVANTILE_BROWSER: browser };
    const { open } = await startHost({ env });
    expect(await (await open()).page.evaluate('host.greeting')).toBe('welcome');
  });

  /** Gives the folder of a browser for which work or school has set the policy, under each of the names. */
  function managedBrowser(policy: string, ...names: string[]): string {
    // One folder serves twice: it holds the scripts that the search path finds, and it is mounted
    // over /etc/chromium, where Chromium looks for policies/managed.
    const managed = tempFolder();
    const policies = join(managed, 'policies', 'managed');
    mkdirSync(policies, { recursive: true });
    writeFileSync(join(policies, 'school.json'), `{ ${policy} }`);
    // The mount lives in a namespace of its own, so other browsers on the machine don't see the
    // policy. PATH is written in because the caller may pass one that holds nothing but this
    // folder, and the script still needs unshare and mount. The real browser goes in as $0 of the
    // inner shell.
    const script = `#!/bin/sh
      PATH='${process.env.PATH}'
      exec unshare -m sh -c 'mount --bind "${managed}" /etc/chromium && exec "$0" "$@"' "${findBrowser()}" "$@"`;
    for (const name of names) writeFileSync(join(managed, name), script, { mode: 0o755 });
    return managed;
  }

  test.runIf(MAY_MOUNT).each(['"DeveloperToolsAvailability": 2', '"RemoteDebuggingAllowed": false'])(
    'where work or school sets %s for a browser, another takes its place',
    async (policy) => {
      // The managed folder comes first, so its chromium is found before the browsers that the
      // machine has.
      const PATH = `${managedBrowser(policy, 'chromium')}:${process.env.PATH}`;
      const { app, open } = await startHost({
        env: { ...(await startScreen()), CORVANTILE_BROWSER: '', PATH },
      });

      // The app opens a window anew whose browser has gone.
      const { page } = await open().catch(() => open());
      expect([await page.evaluate('host.greeting'), app.canOpenWindows()]).toEqual(['welcome', true]);
    },
  );

  test.runIf(MAY_MOUNT)('where it forbids every browser, the app lives on without windows', async () => {
    const names = ['chromium', 'google-chrome', 'microsoft-edge'];
    // Nothing is added to this path, so the three managed names are all there is to find.
    const PATH = managedBrowser('"DeveloperToolsAvailability": 2', ...names);
    const host = await startHost({ env: { ...(await startScreen()), CORVANTILE_BROWSER: '', PATH } });
    const gone = record(host.app, 'child-process-gone');
    const quits = record(host.app, 'before-quit');
    // Each failed opening uses up one browser, so three names take three attempts.
    for (const _each of names) await expect(host.open()).rejects.toThrow();
    await expect.poll(() => gone).toHaveLength(names.length);
    expect([host.app.canOpenWindows(), quits]).toEqual([false, []]);
  });

  test('a window opens though the browser has moved since the start', async () => {
    // Both paths end in the same name, but only the first gets a file. Both folders are on the
    // search path, so the browser can be found again after the move.
    const [before, after] = [tempFolder(), tempFolder()].map((folder) => join(folder, 'chromium'));
    writeFileSync(before!, `#!/bin/sh\nexec "${findBrowser()}" "$@"\n`, { mode: 0o755 });
    const PATH = [before!, after!].map(dirname).join(':');
    const env = { ...(await startScreen()), CORVANTILE_BROWSER: '', PATH: `${PATH}:${process.env.PATH}` };
    const { open } = await startHost({ env });
    (await open()).window.close();

    // The path that served for the first window is now gone, and the second opens only if the
    // browser is looked for anew.
    renameSync(before!, after!);
    expect(await (await open()).page.evaluate('host.greeting')).toBe('welcome');
  });

  test('the app lives on without a window, and can use the clipboard and open the next', async () => {
    const { app, desktop, open } = await startHost({ env: await startScreen() });
    // Has to stay empty, since closing the last window is no crash.
    const gone = record(app, 'child-process-gone');
    await desktop.writeClipboard('runes');
    (await open()).window.close();

    const { page } = await open();
    page.openDevTools();

    expect([await desktop.readClipboard(), await page.evaluate('host.greeting'), gone]).toEqual([
      'runes',
      'welcome',
      [],
    ]);
    // Open DevTools are enough for a page to count as possibly silent, with no dialog showing.
    expect([page.isDevToolsOpen(), page.mayBeSilent()]).toEqual([true, true]);
  });
});
