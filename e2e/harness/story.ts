import { type ChildProcess, spawn } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { cp, mkdtemp, rm, symlink } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { EnvTable } from '@corvantile/common/utils/env';
import { type StandIns, startStandIns } from '@corvantile/stand-ins/deployment';
import type { Desk } from '@corvantile/stand-ins/desk/desk';
import { writePercentileFiles } from '@corvantile/stand-ins/lol/data-set/percentiles';
import { type BuildSettings, PRODUCT, writeBuildInfo } from '@corvantile/tools/build/build-info';
import { layOutApp } from '@corvantile/tools/build/lay-out-app';
import { EXECUTABLE_NAME } from '@corvantile/tools/package/executable';
import { fromRoot } from '@corvantile/tools/project';
import { isPidAlive } from '../../watchdog/common/is-pid-alive';
import { BUILT_APP, BUILT_STAND_INS, saveScreenshot } from './built';
import { GameViewer } from './game-viewer';
import { PageDriver } from './page-driver';
import { type FoundProcess, killIfAlive, processesMentioning } from './processes';
import { Stage } from './stage';
import { until } from './until';
import { type User, userAt } from './user';

export interface StoryOptions {
  /** Laid out and flagged as an installed build, with its own executable. */
  isPackaged?: boolean;
  /** With `isPackaged`: a packaged form to install, in place of the stories' build. */
  release?: string;
  version?: string;
  /** Laid over the stand-ins' environment table; `undefined` removes a key. */
  envTable?: EnvTable | ((standIns: StandIns) => Promise<EnvTable>);
  /** Added to the environment of every process that the story starts. */
  processEnv?: Record<string, string>;
}

export interface AppProcess {
  readonly pid: number;
  /** The exit code; null when a signal ended it. */
  readonly exited: Promise<number | null>;
}

const STARTED_LINE = /› App started /g;

/** Gives the app folder. */
async function install(
  folder: string,
  settings: BuildSettings & Pick<StoryOptions, 'release'>,
): Promise<string> {
  if (!settings.release) {
    const appFolder = await layOutApp(BUILT_APP, folder, settings);
    await symlink(fromRoot('node_modules'), join(appFolder, '..', 'node_modules'), 'junction');
    return appFolder;
  }
  const appFolder = join(folder, 'resources/app/build');
  await cp(settings.release, folder, { recursive: true });
  await writeBuildInfo(appFolder, settings);
  return appFolder;
}

/** A machine of its own for one story: an installed app, an empty user profile and the stand-ins. */
export class Story extends Stage implements AsyncDisposable {
  readonly desk: Desk;
  readonly user: User;
  readonly userData: string;
  /** What the app's processes wrote to their console. */
  output = '';
  readonly #children: ChildProcess[] = [];
  #gameViewer: Promise<GameViewer> | undefined;

  private constructor(
    readonly root: string,
    readonly appFolder: string,
    standIns: StandIns,
    private readonly options: StoryOptions,
  ) {
    super(standIns);
    this.desk = standIns.desk;
    this.user = userAt(this.desk);
    this.userData = join(root, 'roaming', PRODUCT.productName);
  }

  static async create(options: StoryOptions = {}): Promise<Story> {
    const root = await mkdtemp(join(tmpdir(), 'corvantile-'));
    const standIns = await startStandIns(BUILT_STAND_INS);
    const changes = typeof options.envTable === 'function' ? options.envTable(standIns) : options.envTable;
    const envTable = { ...standIns.env, ...(await changes) };
    const appFolder = await install(join(root, 'install'), { ...options, envTable });
    await writePercentileFiles(join(root, 'install', 'resources'));
    return new Story(root, appFolder, standIns, options);
  }

  get executable(): string {
    return this.options.isPackaged ? join(this.root, 'install', EXECUTABLE_NAME) : process.execPath;
  }

  /** Points every process at this story's profile, and away from any screen. */
  get processEnv(): NodeJS.ProcessEnv {
    const [roaming, local] = [join(this.root, 'roaming'), join(this.root, 'local')];
    const folders = {
      APPDATA: roaming,
      XDG_CONFIG_HOME: roaming,
      LOCALAPPDATA: local,
      XDG_CACHE_HOME: local,
    };
    return {
      ...process.env,
      ...folders,
      UPDATE_URL: this.standIns.updateFeed.url,
      NODE_OPTIONS: '',
      DISPLAY: '',
      WAYLAND_DISPLAY: '',
      CORVANTILE_HEADLESS: '1',
      ...this.options.processEnv,
    };
  }

  /** Starts the executable and waits for nothing. */
  launch(...args: string[]): AppProcess {
    const entry = this.options.isPackaged ? [] : [join(this.appFolder, 'bootstrap.js')];
    const child = spawn(this.executable, [...entry, ...args], {
      cwd: this.root,
      env: this.processEnv,
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    this.#children.push(child);
    for (const stream of [child.stdout, child.stderr])
      stream.on('data', (text: Buffer) => (this.output += String(text)));
    return { pid: child.pid!, exited: new Promise((resolve) => child.once('exit', resolve)) };
  }

  /** Starts the app and waits for its "App started". */
  async start(...args: string[]): Promise<AppProcess> {
    const before = this.startCount();
    const app = this.launch(...args);
    await until('"App started"', () => this.startCount() > before && this.desk.isConnected);
    return app;
  }

  /** How often the app has come up in this story, by whomever it was started. */
  startCount(): number {
    return this.log('common').match(STARTED_LINE)?.length ?? 0;
  }

  /** Quits the running app as its tray would, and waits for its process to end. */
  async quit(): Promise<void> {
    const pid = await this.desk.call<number>('app.pid');
    await this.desk.call('app.quit');
    await until('the end of the app', () => !isPidAlive(pid));
  }

  /** A log file without its extension; empty while there is none. */
  log(name: string): string {
    const file = join(this.userData, 'logs', `${name}.log`);
    return existsSync(file) ? readFileSync(file, 'utf8') : '';
  }

  /** The stand-in game's window, opened at the first call. Its browser ends with the story's other processes. */
  gameViewer(): Promise<GameViewer> {
    return (this.#gameViewer ??= GameViewer.open(
      this.standIns,
      join(this.root, 'game-window'),
      this.processEnv,
    ));
  }

  /** Saves what the player sees: the game's scene under all that the overlays' pages have drawn so far. Gives the path. */
  async screenshotGame(name: string): Promise<string> {
    const viewer = await this.gameViewer();
    await viewer.catchUp();
    return saveScreenshot(name, await viewer.capture());
  }

  /** The app's time leaps ahead, and each overdue timer fires once. */
  jump(ms: number): Promise<void> {
    return this.desk.call('clock.jump', ms);
  }

  /**
   * A leap after which every page has answered its ping. Leaps in quick succession need it: a page that is busy
   * for a moment would be silent for half a minute of the app's time, and closed as hung.
   */
  async hurry(ms: number): Promise<void> {
    await this.jump(ms);
    const pages = (await this.windows()).map(({ pageId }) => new PageDriver(this.desk, pageId));
    await Promise.allSettled(pages.map((page) => page.evaluate('null')));
  }

  /** What the app would take away after `ms` stays from now on, however slow the machine is. */
  holdTimers(ms: number): Promise<void> {
    return this.desk.call('clock.hold', ms);
  }

  /** Everything that runs because of this story: the app, its browser, the watchdog, helpers. */
  processes(): FoundProcess[] {
    return processesMentioning(this.root);
  }

  async [Symbol.asyncDispose](): Promise<void> {
    for (const child of this.#children) child.kill('SIGKILL');
    // Again and again, since a watchdog may be bringing the app back.
    await until(
      'the end of all processes',
      () => this.processes().map(({ pid }) => killIfAlive(pid)).length === 0,
    );
    await this.standIns[Symbol.asyncDispose]();
    await rm(this.root, { recursive: true, force: true, maxRetries: 10 });
  }
}
