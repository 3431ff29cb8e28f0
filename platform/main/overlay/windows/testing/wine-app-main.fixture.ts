// An app with the real browser and the real overlay rules, whose watch and presenter run under Wine. `WineApp` starts it.
import { EventEmitter, once } from 'node:events';
import { join } from 'node:path';
import type { Rect } from '@corvantile/framework/geometry';
import { provideWindowsNode } from '@corvantile/tools/wine/wine';
import { winePrograms } from '@corvantile/tools/wine/wine-programs';
import { SystemClock } from '../../../clock/system-clock';
import { createBrowserRuntime } from '../../../runtime/browser-host/browser-runtime';
import { createSystem } from '../../../system/create-system';
import { LocalOverlayPlatform } from '../../local-overlay-platform';
import type { PassthroughMode, PlatformHotkey } from '../../overlay-package.types';
import { writeDown } from '../windows-games';
import { WindowsPresenter } from '../windows-presenter';

const [scripts = ''] = process.argv.slice(2);
const clock = new SystemClock();
/**
 * Passing on this process's environment matters: `WineApp` puts its home folder there and later
 * finds the processes to signal or kill by it.
 */
const programs = winePrograms({ command: provideWindowsNode().command, env: process.env });
const runtime = createBrowserRuntime({
  build: { name: 'WineApp', version: '1.0.0', isPackaged: false, appFolder: scripts },
  system: createSystem(),
});
await runtime.app.start({
  appUserModelId: '',
  hardwareAcceleration: false,
  switches: {},
  userAgentSuffix: '',
  trustedCertificateOrigins: [],
});

const presenterLines = new EventEmitter();
/**
 * Listens in on the presenter's output. The kind of each line becomes an event, which `settle`
 * waits for, and the line then goes on to its real reader.
 */
const overheard: typeof programs = {
  startScript: (script, args, options) =>
    programs.startScript(script, args, {
      onLine: (line) => (presenterLines.emit(JSON.parse(line).kind), options?.onLine?.(line)),
    }),
};
const openPresenter = () =>
  new WindowsPresenter(overheard, join(scripts, 'presenter.windows.fixture.mjs'), clock);

/** While it is held, nothing that has died comes back, so that a test can look at the screen without it. */
let recovery: PromiseWithResolvers<void> | undefined;
/**
 * Without a hold the promise is undefined and the work runs almost at once. Otherwise it waits
 * until the hold is released.
 */
const recover = (work: () => unknown) => Promise.resolve(recovery?.promise).then(work);
/**
 * A restart waits for its usual delay first and then for the hold, so a delay that ends during a
 * hold starts nothing.
 */
const restartClock = { after: (ms: number, run: () => unknown) => clock.after(ms, () => recover(run)) };

/**
 * Opens the stack's pointer rules to the commands `roleOf` and `settle`. The field is set after
 * the base constructor has run, so it can read what that has built.
 */
class OpenPlatform extends LocalOverlayPlatform {
  readonly pointer = this.stack.pointer;
}
const platform = new OpenPlatform(runtime, openPresenter, restartClock).makeReady();
const overlays = platform.overlay!;
overlays.on('game-launched', (launch) => launch.inject());
await overlays.registerGames({ gamesIds: [5426] });
// The watch runs under Wine while this app runs on Linux, so its news comes as lines and is
// written into the platform's own list of games.
programs.startScript(join(scripts, 'game-news.windows.fixture.mjs'), [], {
  onLine: (line) => writeDown(JSON.parse(line), platform.games),
});

const hotkeyReports: string[] = [];
let frames = 0;
/**
 * An unknown name gives undefined, and the command that uses it fails with an error that goes back
 * to the caller.
 */
const named = (name: string) => overlays.getAllWindows().find((overlay) => overlay.name === name)!;

const commands = {
  async open(name: string, html: string, bounds: Rect, mode: PassthroughMode) {
    const overlay = await overlays.createWindow({ name, gameIds: [5426], size: bounds });
    const { page, view } = overlay.window;
    const load = () => page.load(`data:text/html,${encodeURIComponent(html)}`);
    // A page whose process was killed loads the same document again, once no hold is on. A failure
    // is dropped, because the page may be killed again while it loads.
    page.on('process-gone', () => recover(load).catch(() => {}));
    view.on('frame', () => frames++);
    await load();
    overlay.setBounds(bounds);
    overlay.overlayOptions.passthrough = mode;
    overlay.window.showInactive();
  },
  close: (name: string) => named(name).window.close(),
  setMode: (name: string, mode: PassthroughMode) => void (named(name).overlayOptions.passthrough = mode),
  roleOf: (name: string) => platform.pointer.roleOf(named(name)),
  evaluate: (name: string, source: string) => named(name).window.page.evaluate(source),
  register: (hotkey: PlatformHotkey) =>
    overlays.hotkeys.register(hotkey, ({ name }, state) => hotkeyReports.push(`${name} ${state}`), [5426]),
  // Empties the list too, so each call returns just the reports since the one before.
  takeHotkeyReports: () => hotkeyReports.splice(0),
  games: () => platform.games.all().map(({ classId }) => classId),
  /**
   * Waits until the pages have answered and the presenter has obeyed. The first pong may have been on its way already.
   */
  async settle() {
    await platform.pointer.settled();
    for (let pongs = 0; pongs < 2; pongs++) await once(presenterLines, 'pong');
  },
  holdRecovery(isHeld: boolean) {
    // The old hold is released first, or work that waits on it would be stuck once the variable is
    // overwritten. Holding twice in a row therefore lets the earlier waiters through.
    recovery?.resolve();
    recovery = isHeld ? Promise.withResolvers() : undefined;
  },
  frames: () => frames,
};
export type WineAppCommands = typeof commands;

// The channel closes when the test's process ends, so the app does not outlive it.
process.on('disconnect', () => runtime.app.quit());
process.on('message', ([id, name, args]: [number, keyof WineAppCommands, unknown[]]) => {
  // `Promise.try` turns a synchronous throw into a rejection as well, so a failing command is
  // answered like any other. The id leads the caller back to its promise.
  Promise.try(commands[name] as (...args: unknown[]) => unknown, ...args).then(
    (result) => process.send?.([id, { result }]),
    (error) => process.send?.([id, { error: String(error) }]),
  );
});
// Sent after the listener above is in place, and it has to be the first message, since
// `WineApp.start` takes that as the sign to go on.
process.send?.('ready');
