/*
 * Ties the browser processes, the windows, the displays and the instance lock together into the
 * app's life cycle. The constructor wires up the notices, `start` configures both supervisors and
 * launches the main browser, and `#quit` takes everything down in a fixed order. A normal quit and
 * the loss of the main browser both end in `#quit`, with different exit codes. `#isQuitting` is
 * set there for good; it makes later quits do nothing and silences what the teardown itself
 * causes.
 */
import { join } from 'node:path';
import { dispose } from '@corvantile/framework/disposable';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { quoteWindowsArgument } from '../../../system/native/quote-windows-argument';
import type { System } from '../../../system/system.types';
import type {
  App,
  AppEvents,
  AppPaths,
  BuildFacts,
  LoginItem,
  ProcessMetric,
  StartOptions,
} from '../../app.types';
import type { Outcome } from '../../outcome';
import type { BrowserDisplays } from '../browser-displays';
import type { BrowserSupervisor } from '../browser/browser-supervisor';
import { findBrowsers } from '../browser/find-browser';
import { HostEmitter } from '../host-emitter';
import { isolated } from '../isolated';
import { offscreenSettings } from '../offscreen/offscreen-settings';
import { realTime } from '../real-time';
import { trustCertificatesOf } from '../web/trusted-certificates';
import type { BrowserWindows } from '../windows/browser-windows';
import { dumpOnFatalError, writeDump } from './crash-dumps';
import { setLoginItem, willLaunchAtLogin } from './login-item';
import { collectProcessMetrics } from './process-metrics';
import { SingleInstance } from './single-instance';

/** The part of `process` that a test puts something else in place of. */
export interface OwnProcess {
  readonly argv: readonly string[];
  readonly env: NodeJS.ProcessEnv;
  exit(code: number): void;
  on(signal: NodeJS.Signals, listener: () => void): unknown;
}

/**
 * What the app is put together from; two supervisors, because offscreen pages have one of their
 * own.
 */
export interface AppParts {
  build: BuildFacts;
  paths: AppPaths;
  system: System;
  ownProcess: OwnProcess;
  headlessScreens: string | undefined;
  supervisor: BrowserSupervisor;
  offscreenSupervisor: BrowserSupervisor;
  windows: BrowserWindows;
  displays: BrowserDisplays;
}

/** Longer than a page that hangs is given. */
const LAST_WORDS_LIMIT_MS = 2000;
const QUIT_SIGNALS = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const;

export class BrowserApp extends HostEmitter<AppEvents> implements App {
  readonly name: string;
  readonly version: string;
  readonly isPackaged: boolean;
  readonly appFolder: string;
  readonly paths: AppPaths;
  readonly argv: readonly string[];
  readonly launchArgs: readonly string[];
  readonly host = { name: 'Chromium', version: '' };
  readonly #parts: AppParts;
  readonly #lock: SingleInstance;
  readonly #forbiddenBrowsers = new Set<string>();
  #displayWatch: Disposable | undefined;
  #isQuitting = false;

  constructor(parts: AppParts) {
    super();
    const { build, paths, system, ownProcess, supervisor, windows } = parts;
    ({
      name: this.name,
      version: this.version,
      isPackaged: this.isPackaged,
      appFolder: this.appFolder,
    } = build);
    this.paths = paths;
    // From `node build --dev` this makes the executable and `--dev`. The entry between them,
    // `build`, goes into `launchArgs` instead, and there only when the app is not packaged.
    this.argv = [paths.executable, ...ownProcess.argv.slice(2)];
    this.launchArgs = build.isPackaged ? [] : ownProcess.argv.slice(1, 2);
    this.#parts = parts;
    this.#lock = new SingleInstance(paths.userData, system.native, (argv) =>
      this.emit('second-instance', argv),
    );

    // During a quit the windows close because the app closes them, so that is not announced.
    windows.on('all-closed', () => this.#isQuitting || this.emit('window-all-closed'));
    for (const each of this.#supervisors) {
      each.on('died', ({ exitCode, signal }) => {
        // The exit code is looked at first. A process ended by a signal may have none, and is then
        // reported with -1.
        const reason = exitCode === 0 ? 'clean-exit' : signal === 'SIGKILL' ? 'killed' : 'crashed';
        this.emit('child-process-gone', { type: 'Browser', reason, exitCode: exitCode ?? -1 });
      });
      each.on('unusable', (reason) =>
        this.emit('child-process-gone', { type: 'Browser', reason, exitCode: -1 }),
      );
    }
    // Listens to the main supervisor alone: the app goes on when the offscreen one gives up.
    supervisor.on('given-up', (reason) => this.#crash(reason));
  }

  requestSingleInstanceLock(): Promise<boolean> {
    return this.#lock.request(this.argv);
  }

  async releaseSingleInstanceLock(): Promise<void> {
    this.#lock.release();
  }

  async start(options: StartOptions): Promise<void> {
    const { supervisor, offscreenSupervisor, windows, displays, system, ownProcess, headlessScreens } =
      this.#parts;
    // Each part is quoted by itself, so a path with a space, such as one below `Program Files`,
    // stays one argument.
    windows.identifyAs({
      appId: options.appUserModelId,
      name: this.name,
      command: [this.paths.executable, ...this.launchArgs].map(quoteWindowsArgument).join(' '),
    });
    // These listeners must be there before the first launch below, or that browser would not
    // accept the certificates.
    for (const each of this.#supervisors)
      each.on('launched', ({ root }) => trustCertificatesOf(root, options.trustedCertificateOrigins));
    const profileFolder = join(this.paths.userData, 'Browser');
    // `forbidden` is the very set that `canOpenWindows` reads, so whatever is added to it while a
    // browser is sought counts there at once.
    const settings = {
      ...options,
      env: ownProcess.env,
      downloadsFolder: () => system.native.downloadsFolder(),
      profileFolder,
      headlessScreens,
      broken: new Set<string>(),
      forbidden: this.#forbiddenBrowsers,
    };
    // Displays may have come and gone while no browser was there to tell.
    supervisor.configure(settings, ({ root }) => displays.refresh(root));
    // Configured but not launched here, unlike the main one in the next line.
    offscreenSupervisor.configure(offscreenSettings(settings));
    // The launch is awaited only at the end, so that signals and fatal errors are already handled
    // while the browser starts.
    const launch = supervisor.browser();
    this.#displayWatch = displays.follow(supervisor);
    for (const signal of QUIT_SIGNALS) ownProcess.on(signal, () => this.quit());
    dumpOnFatalError(this.paths.crashDumps);

    // A product of `Chrome/1.2.3` gives `1.2.3`, and one without a slash gives an empty version.
    // If the launch fails, `start` rejects here.
    this.host.version = (await launch).product.split('/')[1] ?? '';
  }

  quit(): void {
    void this.#quit(0);
  }

  exit(code: number): void {
    // The lock goes first, since nothing after the exit could release it. No notice is sent and no
    // window closed on this path.
    this.#lock.release();
    this.#parts.ownProcess.exit(code);
  }

  canOpenWindows(): boolean {
    // One browser that is not forbidden is enough; finding none at all gives false. Whether it
    // would start is not tested.
    return findBrowsers(this.#parts.ownProcess.env).some(
      (executable) => !this.#forbiddenBrowsers.has(executable),
    );
  }

  uptimeSeconds(): number {
    return process.uptime();
  }

  processMetrics(): Promise<ProcessMetric[]> {
    return collectProcessMetrics(
      this.#parts.system,
      this.#supervisors.map(({ running }) => running),
    );
  }

  willLaunchAtLogin(item: LoginItem): Promise<boolean> {
    return willLaunchAtLogin(this.#parts.system, item);
  }

  setLoginItem(item: LoginItem, openAtLogin: boolean): Promise<Outcome> {
    return setLoginItem(this.#parts.system, item, openAtLogin);
  }

  get #supervisors(): BrowserSupervisor[] {
    return [this.#parts.supervisor, this.#parts.offscreenSupervisor];
  }

  /**
   * The order counts: the notice while windows are open, then the windows, then the browsers, then
   * the last notice, when no browser is left running.
   */
  async #quit(exitCode: number): Promise<void> {
    if (this.#isQuitting) return;
    // Set before any notice goes out, so a listener that calls `quit` again changes nothing, and
    // the first exit code stands.
    this.#isQuitting = true;
    this.#lock.stopAnswering();
    dispose(this.#displayWatch);
    const { windows } = this.#parts;
    this.emit('before-quit', exitCode);
    // Collected before the first window closes, while the list still holds them all.
    const pagesGone = windows.all().map(({ page }) => page.gone());
    for (const window of windows.all()) if (!window.isDestroyed()) window.close();
    // A page that takes longer than the limit, or fails, holds up nothing: the error is dropped
    // and the browsers are stopped regardless.
    await withTimeLimit(realTime, LAST_WORDS_LIMIT_MS, Promise.all(pagesGone)).catch(() => {});
    await Promise.all(this.#supervisors.map((each) => each.stop()));
    let isPrevented = false;
    // The flag is read right after the listeners return, so one that calls `preventDefault` after
    // an `await` is too late.
    this.emit('will-quit', { preventDefault: () => (isPrevented = true) }, exitCode);
    if (!isPrevented) this.exit(exitCode);
  }

  /** Without a browser the app is of no use; the dump has the watchdog start it afresh. */
  #crash(reason: string): void {
    // Once a quit has begun, a lost browser needs neither a dump nor another exit code.
    if (this.#isQuitting) return;
    isolated(() => writeDump(this.paths.crashDumps, reason));
    // The code 1 reaches `before-quit` and `will-quit`, where listeners can tell this end from an
    // ordinary one.
    void this.#quit(1);
  }
}
