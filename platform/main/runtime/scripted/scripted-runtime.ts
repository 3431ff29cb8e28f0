/*
 * Puts the scripted parts together into one runtime that lives in memory. The runtime builds the
 * channels and the display list first and shares them with each window it creates; the app gets
 * the window list so that `quit` can close what is open. Tests steer it by setting public fields,
 * such as `lockIsFree` or `loadFailure`, and read results such as `exitCode` from others. Paths
 * are joined from a root but never touched on disk.
 */
import { join } from 'node:path';
import { toDisposable } from '@corvantile/framework/disposable';
import { Emitter } from '@corvantile/framework/emitter';
import type { App, AppEvents, AppPaths, LoginItem, ProcessMetric, StartOptions } from '../app.types';
import { describeDisplay, DisplayList } from '../display-list';
import type { Outcome } from '../outcome';
import type { LoadFailure } from '../page.types';
import type { Runtime } from '../runtime.types';
import type { Cookie, Cookies, RequestHooks, SchemeHandler, Web } from '../web.types';
import type { AppWindow, WindowOptions, Windows } from '../window.types';
import { ScriptedDesktop, ScriptedEncryption } from './scripted-desktop';
import { ScriptedMessages } from './scripted-messages';
import { ScriptedOffscreenWindow } from './scripted-offscreen-window';
import { ScriptedPage } from './scripted-page';
import { ScriptedWindow } from './scripted-window';

export class ScriptedApp extends Emitter<AppEvents> implements App {
  readonly name = 'Corvantile';
  readonly host = { name: 'scripted', version: '1.0' };
  readonly appFolder: string;
  readonly paths: AppPaths;
  version = '1.0.0';
  isPackaged = false;
  argv: string[];
  launchArgs: string[] = [];
  lockIsFree = true;
  holdsLock = false;
  startOptions: StartOptions | undefined;
  /**
   * Stays undefined until `exit` runs, which tells a prevented quit from a finished one.
   */
  exitCode: number | undefined;
  metrics: ProcessMetric[] = [];
  loginItem: LoginItem | undefined;

  constructor(
    root: string,
    private readonly windows: Windows,
  ) {
    super();
    const userData = join(root, this.name);
    this.appFolder = join(root, 'resources', 'app', 'build');
    this.paths = {
      appData: root,
      userData,
      logs: join(userData, 'logs'),
      crashDumps: join(userData, 'Crashpad'),
      resources: join(root, 'resources'),
      executable: join(root, 'Corvantile.exe'),
      workingFolder: root,
    };
    // Set here because it needs the executable's path, which depends on `root`.
    this.argv = [this.paths.executable];
  }

  /**
   * Stores the result as well as returning it: `holdsLock` becomes whatever `lockIsFree` is at the
   * call.
   */
  requestSingleInstanceLock = async () => (this.holdsLock = this.lockIsFree);
  canOpenWindows = () => true;
  uptimeSeconds = () => 60;
  processMetrics = async () => this.metrics;
  willLaunchAtLogin = async () => this.loginItem !== undefined;

  async releaseSingleInstanceLock(): Promise<void> {
    this.holdsLock = false;
  }

  async start(options: StartOptions): Promise<void> {
    this.startOptions = options;
  }

  /**
   * Runs in a fixed order: `before-quit`, closing the windows, `will-quit`, then the exit. A
   * listener can stop it at `will-quit` by calling `preventDefault` synchronously; the windows
   * have been asked to close by then, and `exitCode` stays as it was.
   */
  quit(): void {
    let prevented = false;
    this.emit('before-quit', 0);
    for (const window of this.windows.all()) window.close();
    this.emit('will-quit', { preventDefault: () => (prevented = true) }, 0);
    if (!prevented) this.exit(0);
  }

  exit(code: number): void {
    // Only records the code; the test's own process runs on.
    this.exitCode = code;
  }

  async setLoginItem(item: LoginItem, openAtLogin: boolean): Promise<Outcome> {
    // Keeps the item only while it is to open at login, and `willLaunchAtLogin` derives its answer
    // from that.
    this.loginItem = openAtLogin ? item : undefined;
    return 'done';
  }
}

class ScriptedWindows extends Emitter<{ created: [window: AppWindow] }> implements Windows {
  /** Every window ever made, in order. */
  readonly created: ScriptedWindow[] = [];
  /** Decides which loads fail. */
  loadFailure: (url: string) => Pick<LoadFailure, 'code' | 'desc'> | undefined = () => undefined;

  constructor(
    private readonly messages: ScriptedMessages,
    private readonly displays: DisplayList,
  ) {
    super();
  }

  create(options: WindowOptions = { size: { width: 800, height: 600 } }): ScriptedWindow {
    return this.#add((page) => new ScriptedWindow(options, page, this.displays));
  }

  createOffscreen(options: WindowOptions): ScriptedOffscreenWindow {
    return this.#add((page) => new ScriptedOffscreenWindow(options, page, this.displays));
  }

  async makeReady(): Promise<void> {}

  all(): ScriptedWindow[] {
    // Destroyed windows stay in `created` and are filtered out here. The result is a new array, so
    // closing windows while looping over it is no problem.
    return this.created.filter((window) => !window.isDestroyed());
  }

  fromPageId(pageId: number): ScriptedWindow | undefined {
    return this.all().find(({ page }) => page.id === pageId);
  }

  /**
   * Shared by both kinds of window; the type parameter lets each caller get its own kind back.
   */
  #add<Window extends ScriptedWindow>(make: (page: ScriptedPage) => Window): Window {
    const window = make(
      new ScriptedPage(this.created.length + 1, this.messages, (url) => this.loadFailure(url)),
    );
    // Stored before the event, so a listener of `created` already finds the window through `all`
    // or `fromPageId`.
    this.created.push(window);
    this.emit('created', window);
    return window;
  }
}

class ScriptedCookies extends Emitter<{ changed: [name: string] }> implements Cookies {
  readonly #values = new Map<string, string>();

  async get({ name }: { name: string }): Promise<Cookie[]> {
    const value = this.#values.get(name);
    // Gives a list with one cookie at most, since the map holds one value a name.
    return value === undefined ? [] : [{ name, value }];
  }

  /** Without a value, removes the cookie. */
  set(name: string, value?: string): void {
    if (value === undefined) this.#values.delete(name);
    else this.#values.set(name, value);
    // Sent on each call, even if the value is the same or there was no cookie to remove.
    this.emit('changed', name);
  }
}

class ScriptedWeb implements Web {
  readonly cookies = new ScriptedCookies();
  requestHooks: RequestHooks | undefined;
  appSchemeHandler: SchemeHandler | undefined;

  setRequestHooks(hooks: RequestHooks): void {
    this.requestHooks = hooks;
  }

  handleAppScheme(handler: SchemeHandler): Disposable {
    this.appSchemeHandler = handler;
    // Disposing empties the field, so a test can see that the handler was taken back.
    return toDisposable(() => (this.appSchemeHandler = undefined));
  }
}

/** The runtime's double for unit tests: everything in memory, everything open to be read and scripted. */
export class ScriptedRuntime implements Runtime {
  readonly messages = new ScriptedMessages();
  /**
   * One display at scale 1, whose work area is 40 pixels shorter than its bounds. Tests that need
   * others call `replace`.
   */
  readonly displays = new DisplayList([
    describeDisplay({
      id: 1,
      bounds: { x: 0, y: 0, width: 1920, height: 1080 },
      workArea: { x: 0, y: 0, width: 1920, height: 1040 },
    }),
  ]);
  /**
   * Field initializers run from top to bottom, so `messages` and `displays` have to stay above
   * this line.
   */
  readonly windows = new ScriptedWindows(this.messages, this.displays);
  readonly web = new ScriptedWeb();
  readonly desktop = new ScriptedDesktop();
  readonly encryption = new ScriptedEncryption();
  readonly app: ScriptedApp;

  /** All of the app's folders lie below `root`; none is made. */
  constructor(root = '/no-such-folder') {
    // Made in the constructor because it needs `root`; `windows` exists by now, as fields are set
    // before this body runs.
    this.app = new ScriptedApp(root, this.windows);
  }
}
