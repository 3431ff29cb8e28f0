import { type ChildProcess, spawn } from 'node:child_process';
import { closeSync, existsSync, openSync, readdirSync, readFileSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import type { EnvTable } from '@corvantile/common/utils/env';
import { dispose } from '@corvantile/framework/disposable';
import { BROWSER_VARIABLE } from '@corvantile/platform/runtime/browser-host/browser/find-browser';
import { SCRIPT_MODE_ENV } from '@corvantile/platform/system/programs/script-mode';
import { type StandIns, startStandIns } from '@corvantile/stand-ins/deployment';
import type { Desk } from '@corvantile/stand-ins/desk/desk';
import { writePercentileFiles } from '@corvantile/stand-ins/lol/data-set/percentiles';
import { PRODUCT } from '@corvantile/tools/build/build-info';
import type { WineScreen } from '@corvantile/tools/wine/wine-screen';
import { BUILT_STAND_INS, saveScreenshot } from './built';
import { type Computer, openComputer } from './computer';
import { GameViewer } from './game-viewer';
import { type Installation, install } from './install';
import { PageDriver } from './page-driver';
import { type FoundProcess, killIfAlive, processesMentioning } from './processes';
import { Stage } from './stage';
import { until } from './until';
import { type User, userAt } from './user';

export interface StoryOptions {
  /** Laid out and flagged as an installed build, with its own executable. The Windows program always is. */
  isPackaged?: boolean;
  /** A packaged form to install, in place of the stories' build. It is a Windows program. */
  release?: string;
  /** Where the Windows program shows what it draws. It ends with the story. */
  screen?: WineScreen;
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

/** `npm run e2e -- --mode windows NAME` runs a story on the Windows program, under Wine if need be. */
const RUNS_ON_WINDOWS = process.env.STORIES_MODE === 'windows';
const STARTED_LINE = /› App started /g;

/** A machine of its own for one story: an installed app, an empty user profile and the stand-ins. */
export class Story extends Stage implements AsyncDisposable {
  readonly desk: Desk;
  readonly user: User;
  readonly userData: string;
  readonly #console: string;
  readonly #children: ChildProcess[] = [];
  #gameViewer: Promise<GameViewer> | undefined;

  private constructor(
    readonly root: string,
    readonly computer: Computer,
    readonly installation: Installation,
    standIns: StandIns,
    private readonly options: StoryOptions,
  ) {
    super(standIns);
    this.desk = standIns.desk;
    this.user = userAt(this.desk);
    this.userData = join(computer.roaming, PRODUCT.productName);
    this.#console = join(root, 'console.txt');
  }

  static async create(options: StoryOptions = {}): Promise<Story> {
    const { screen, release } = options;
    const root = screen?.folder ?? (await mkdtemp(join(tmpdir(), 'corvantile-')));
    const computer = await openComputer(screen ?? root, RUNS_ON_WINDOWS || release !== undefined);
    const standIns = await startStandIns(BUILT_STAND_INS);
    const changes = typeof options.envTable === 'function' ? options.envTable(standIns) : options.envTable;
    const envTable = { ...standIns.env, ...(await changes) };
    const folder = join(computer.local, 'Programs', PRODUCT.productName);
    const installation = await install(computer, folder, { ...options, envTable });
    await writePercentileFiles(join(folder, 'resources'));
    return new Story(root, computer, installation, standIns, options);
  }

  get appFolder(): string {
    return this.installation.appFolder;
  }

  /** What the app's processes wrote to their console. */
  get output(): string {
    return existsSync(this.#console) ? readFileSync(this.#console, 'utf8') : '';
  }

  /** Points every process at this story's profile, and away from any screen. */
  get processEnv(): NodeJS.ProcessEnv {
    return {
      ...this.computer.env,
      UPDATE_URL: this.standIns.updateFeed.url,
      NODE_OPTIONS: '',
      CORVANTILE_HEADLESS: '1',
      // A page that a busy machine starves must not pass for hung: the game would get its keys and its mouse.
      CORVANTILE_OVERLAY_HUNG_AFTER_MS: '30000',
      ...this.options.processEnv,
    };
  }

  /** Starts the app and waits for nothing. As a shortcut does, it starts in the program's own folder. */
  launch(...args: string[]): AppProcess {
    const cwd = join(this.computer.local, 'Programs', PRODUCT.productName);
    return this.run([...this.installation.command, ...args], {}, cwd);
  }

  /** Has the app's executable run a script in place of the app. */
  runScript(script: string, env: NodeJS.ProcessEnv = {}): AppProcess {
    const { computer, installation } = this;
    return this.run([installation.command[0], computer.nameOf(script)], { ...SCRIPT_MODE_ENV, ...env });
  }

  /** Starts any program on the story's computer, by this system's name for it. */
  run(
    [file, ...args]: readonly [string, ...string[]],
    env: NodeJS.ProcessEnv = {},
    cwd = this.root,
  ): AppProcess {
    // A file, since Windows programs under Wine cannot write to a pipe.
    const output = openSync(this.#console, 'a');
    const [program = '', ...words] = [...this.computer.starter, this.computer.nameOf(file), ...args];
    const child = spawn(program, words, {
      cwd,
      env: { ...this.processEnv, ...env },
      stdio: ['ignore', output, output],
    });
    closeSync(output);
    this.#children.push(child);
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
    await this.desk.call('app.quit');
    await until('the end of the app', () => !this.desk.isConnected);
  }

  /** Without their extensions: the app's logs, and one of each window. */
  logNames(): string[] {
    const folder = join(this.userData, 'logs');
    return existsSync(folder) ? readdirSync(folder).map((file) => basename(file, '.log')) : [];
  }

  /** Empty while there is no such file. */
  log(name: string): string {
    const file = join(this.userData, 'logs', `${name}.log`);
    return existsSync(file) ? readFileSync(file, 'utf8') : '';
  }

  /** The stand-in game's window, opened at the first call. Its browser ends with the story's other processes. */
  gameViewer(): Promise<GameViewer> {
    return (this.#gameViewer ??= GameViewer.open(
      this.standIns,
      join(this.root, 'game-window'),
      // The game is no Windows program, and takes this system's own browser.
      { ...this.processEnv, [BROWSER_VARIABLE]: process.env[BROWSER_VARIABLE] },
    ));
  }

  /** Saves what the player sees: the game's scene under all that the overlays' pages have drawn so far. Gives the path. */
  async screenshotGame(name: string): Promise<string> {
    const viewer = await this.gameViewer();
    await viewer.catchUp();
    return saveScreenshot(name, await viewer.capture());
  }

  /**
   * The app's time leaps ahead as in a sleep, and each overdue timer fires once. The app gives up on whatever was under
   * way for too long by then; a story that does not want that takes `hurry`.
   */
  jump(ms: number): Promise<void> {
    return this.desk.call('clock.jump', ms);
  }

  /**
   * A leap that costs nothing its time limit, however slow the machine is: requests, starts and clips under way keep
   * theirs, and every page has answered its ping before the next leap, or one that is busy for a moment would be
   * closed as hung.
   */
  async hurry(ms: number): Promise<void> {
    await this.desk.call('clock.hurry', ms);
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
    dispose(this.computer);
    await this.standIns[Symbol.asyncDispose]();
    await rm(this.root, { recursive: true, force: true, maxRetries: 10 });
  }
}
