/*
 * Simulates an installed app on a player's computer: the app, its watchdog, the updater and
 * installers run as made-up processes, while the files on disk and the rules for updates are real.
 * A start of the program leads to `#runApp`, which asks for a pending update first and then starts
 * a watchdog; that one or a broken executable calls the updater, whose installer kills the rest
 * and starts the program again. The feed, the installed version and the running match are shared
 * state. Broken rules are reported through `fail`, so that no catch in the real code hides them.
 */
import { hash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { UpdateServiceImpl } from '@corvantile/common/services/update-service/update-service.impl';
import { BaseEventBus } from '@corvantile/framework/event-bus';
import { installArguments, INSTALLER_AT_WORK, UPDATED_ARG } from '@corvantile/installers/install-request';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import { ScriptedRegistry } from '@corvantile/platform/system/scripted/scripted-registry';
import { readRestartAttempt } from '../../src/start/start-options';
import { updateIfAvailable } from '../../src/supervision/pending-update';
import type { SupervisionContext } from '../../src/supervision/supervision-context';
import { updaterFiles } from '../update/files';
import { releaseLock } from '../update/lock';
import { serveRequest } from '../update/serve-request';
import { HB_CHECK_INTERVAL, Supervisor } from '../watch/supervisor';
import { type LifeProcess, ProcessTime } from './process-time.fixture';

const SECOND = 1000;
const HOUR = 3600 * SECOND;
/**
 * Strictly later than `now`: 18:30 gives 19:00, and 19:00 gives 20:00. Otherwise the loop in
 * `pass` would not move on.
 */
const nextHour = (now: number) => Math.floor(now / HOUR + 1) * HOUR;

/** What becomes of a version when it is started. */
export type Fate = 'works' | 'crashes' | 'leaves a dump' | 'hangs' | 'does not load';
/** What becomes of an installer. */
export type Work = 'installs' | 'fails' | 'stops half-way';

export interface Version {
  version: string;
  fate: Fate;
  work: Work;
}

interface Offer extends Version {
  /** What the server gives for the installer is something else. */
  isDamaged?: boolean;
}

/** How a maker mends a bad release. */
export type Mend = 'takes it back' | 'brings another' | 'replaces it under its name';

/** An installed app with its real files and rules, on a computer whose time and programs are made up. */
export class PlayersPc extends ProcessTime {
  /**
   * What the server offers. The same object is installed first and is the first `#lastGood`, so
   * changes are made on copies.
   */
  feed: Offer = { version: '1.0.0', fate: 'works', work: 'installs' };
  isOnline = true;
  isOn = true;
  gameEndsAt = 0;
  bootedAt = this.now - HOUR;
  /** When the last lock was taken. */
  lockedAt = 0;
  readonly story: string[] = [];
  readonly files;
  #releases = 0;
  #lastGood: Offer = this.feed;
  readonly #env;
  #app: LifeProcess | undefined;
  #fate: Fate | undefined;
  #updates: UpdateServiceImpl | undefined;
  /**
   * Set when the app gives way to an installer. Its watchdog then ends instead of taking the end
   * for a crash.
   */
  #hasCleanEnd = false;
  #installed: Version | undefined;
  /** How often each installer has run since the player did something. */
  readonly #starts = new Map<string, number>();

  constructor(root: string) {
    super();
    this.#env = {
      APPDATA: root,
      LOCALAPPDATA: root,
      XDG_CONFIG_HOME: root,
      XDG_CACHE_HOME: root,
      UPDATE_URL: 'https://updates.example',
    };
    this.files = updaterFiles(this.#env, join(root, 'Programs', 'Corvantile.exe'));
    mkdirSync(this.files.userData, { recursive: true });
    mkdirSync(dirname(this.files.packageDescription), { recursive: true });
    this.#install(this.feed);
  }

  get hasWorkingApp(): boolean {
    return Boolean(this.#app?.isAlive) && this.#fate === 'works';
  }

  publish({ fate, work }: Omit<Version, 'version'>): void {
    this.feed = { version: `1.${++this.#releases}.0`, fate, work };
    if (fate === 'works' && work === 'installs') this.#lastGood = this.feed;
  }

  /** Whatever was wrong with the latest release, there is a good one now. */
  mend(how: Mend = 'takes it back'): void {
    const good = { fate: 'works', work: 'installs' } as const;
    if (this.feed.fate === 'works' && this.feed.work === 'installs')
      this.feed = { ...this.feed, isDamaged: false };
    else if (how === 'takes it back') this.feed = this.#lastGood;
    else if (how === 'brings another') this.publish(good);
    else this.feed = { version: this.feed.version, ...good };
  }

  /** As a virus scanner does, or a disk. */
  breakApp(): void {
    // Only later starts are affected: a running app has its own fate already. After a
    // half-finished installation there is nothing to break.
    if (this.#installed) this.#installed = { ...this.#installed, fate: 'does not load' };
  }

  tell(what: string): void {
    this.story.push(
      `${new Date(this.now).toISOString().slice(5, 19)} ${this.working?.name ?? 'world'}: ${what}`,
    );
  }

  click(...args: string[]): void {
    this.isOn = true;
    // The limit on installer runs counts from the last click or accepted offer.
    this.#starts.clear();
    this.#startProgram(args);
  }

  /** A click on the offer, which there is outside games while the app runs. */
  acceptOffer(): void {
    if (!this.hasWorkingApp || this.#isGameRunning) return;
    this.#starts.clear();
    this.start('offer', async () => {
      await this.#updates?.applyUpdate();
    });
  }

  /**
   * An updater with arguments has a longer name, such as `updater --install failing`, so it goes
   * on, and so does an installer.
   */
  quit(): void {
    if (!this.#app?.isAlive) return;
    this.kill(this.#app);
    // With what it has started.
    for (const process of this.processes.values())
      if (/^(watchdog|updater)$/.test(process.name)) this.kill(process);
  }

  cutPower(): void {
    this.isOn = false;
    for (const process of this.processes.values()) this.kill(process);
    // The ids begin anew.
    this.processes.clear();
    // Uptime begins at 0 again, while files stay, locks included. An id noted before the cut may
    // soon belong to another process.
    this.bootedAt = this.now;
    this.gameEndsAt = 0;
  }

  get #isGameRunning(): boolean {
    return this.now < this.gameEndsAt;
  }

  /** With the hourly task, which outlives whatever ends a process. */
  override async pass(ms: number): Promise<void> {
    const end = this.now + ms;
    // Seven hours from 18:00 start the task seven times. The last start falls on the end itself,
    // and the closing pass of 0 ms still runs it.
    for (let hour = nextHour(this.now); hour <= end; hour = nextHour(hour)) {
      await super.pass(hour - this.now);
      if (this.isOn) this.#startProgram(['--updater']);
    }
    await super.pass(end - this.now);
  }

  #install(release: Version | undefined): void {
    this.#installed = release;
    if (release) writeFileSync(this.files.packageDescription, JSON.stringify({ version: release.version }));
    else rmSync(this.files.packageDescription, { force: true });
  }

  /** What the lines inside the executable do, and then the app. */
  #startProgram(args: readonly string[]): void {
    this.start(['app', ...args].join(' '), async () => {
      const installed = this.#installed;
      const isUpdateCheck = args.includes('--updater');
      // Comes before the look at what is installed, so that an app that can't load still gets its
      // updates.
      if (isUpdateCheck) return void this.#startUpdater([]);
      if (!installed || installed.fate === 'does not load') {
        await this.sleep(SECOND);
        this.tell('does not load');
        // The executable asks for a replacement itself, since without a loaded app there is no
        // watchdog. `--updated` is handed on if an installer started this.
        return void this.#startUpdater(installArguments('broken', args.includes(UPDATED_ARG)));
      }
      // A second instance gives way to the first, even while that one is still asking for its
      // update.
      if (this.#app?.isAlive) return;
      return this.#runApp(installed, args);
    });
  }

  async #runApp({ version, fate }: Version, args: readonly string[]): Promise<number | void> {
    const app = (this.#app = this.working!);
    this.#hasCleanEnd = false;
    const attempt = readRestartAttempt(args);
    const context = this.#contextOf(version, args);
    if (await updateIfAvailable(context, attempt)) {
      this.#hasCleanEnd = true;
      return;
    }
    this.tell(`${version} opens`);
    this.#fate = fate;
    const games = { hasRunningGame: () => this.#isGameRunning };
    const runtime = { app: context.app } as Runtime;
    this.#updates = new UpdateServiceImpl(games, new BaseEventBus(), runtime, context.system, context.clock);
    const signs = { hasDump: false, isHung: false };
    this.#startWatchdog(app, attempt, args, signs);
    // An endless sleep is never due, so the process lives until something kills it.
    if (fate === 'works') return this.sleep(Infinity);
    await this.sleep(fate === 'leaves a dump' ? 45 * SECOND : 4 * SECOND);
    this.tell(fate);
    if (fate === 'hangs') {
      signs.isHung = true;
      await this.sleep(Infinity);
    }
    signs.hasDump = fate === 'leaves a dump';
    // The code that `hasCrashed` looks for; a killed process ends with null instead.
    return 134;
  }

  #startWatchdog(
    app: LifeProcess,
    restartAttempt: number,
    appArgs: readonly string[],
    signs: { hasDump: boolean; isHung: boolean },
  ): void {
    const byInstaller = appArgs.filter((argument) => argument === UPDATED_ARG);
    this.start('watchdog', async () => {
      let hasExited = false;
      const supervisor = new Supervisor({
        app: {
          isAlive: () => app.isAlive,
          hasCrashed: async () => (await app.ended) === 134,
          kill: async () => this.kill(app),
          // The attempt travels as an argument, because the restarted app gets a new supervisor
          // that knows nothing of the last one.
          restart: async (attempt) => this.#startProgram([`--restart-attempt=${attempt}`, ...byInstaller]),
          replace: async (isRepeated) => {
            const isUnasked = isRepeated || byInstaller.length > 0;
            const updater = this.#startUpdater(installArguments('failing', isUnasked));
            // Waits for the updater's end: 3 means that an installer has taken over; another code,
            // or null after a kill, means that none has.
            return (await this.endOf(updater)) === INSTALLER_AT_WORK;
          },
        },
        restartAttempt,
        log: (...parts) => this.tell(parts.join(' ')),
        now: () => this.now,
        exit: () => (hasExited = true),
      });
      for (let checks = 0; !hasExited; checks++) {
        // Asks for updates at check 0, 360, 720 and so on.
        if (checks % 360 === 0) this.#startUpdater([]);
        await this.sleep(HB_CHECK_INTERVAL);
        if (!app.isAlive && this.#hasCleanEnd) return;
        if (app.isAlive && !signs.isHung) supervisor.onHeartbeat();
        if (!app.isAlive && signs.hasDump) supervisor.onCrashDump('a.dmp');
        await supervisor.check();
      }
    });
  }

  #contextOf(version: string, argv: readonly string[]): SupervisionContext {
    const log = (...parts: unknown[]) => this.tell(parts.join(' '));
    const system = {
      platform: 'win32',
      registry: new ScriptedRegistry(),
      native: { isGameRunning: () => this.#isGameRunning },
      programs: {
        isRunning: (pid: number) => this.#isInstallerRunning(pid),
        start: (path: string) => {
          const pid = this.#startInstaller(path);
          // `ended` stays open: a second after its start the installer kills the app, which could
          // not see the end.
          return { pid, started: Promise.resolve(true), ended: new Promise(() => {}) };
        },
        startScript: (_script: string, args: string[]) => {
          const updater = this.#startUpdater(args);
          return { kill() {}, ended: this.endOf(updater).then((exitCode) => ({ exitCode })) };
        },
      },
    };
    return {
      app: { version, argv, isPackaged: true, appFolder: '', paths: { userData: this.files.userData } },
      system,
      clock: { now: () => this.now, after: () => ({ [Symbol.dispose]() {} }) },
      log: { info: log, warn: log, error: log },
    } as unknown as SupervisionContext;
  }

  #startUpdater(args: readonly string[]): LifeProcess {
    return this.start(['updater', ...args].join(' '), async () => {
      const log = (...parts: unknown[]) => this.tell(parts.join(' '));
      const computer = {
        isGameRunning: () => this.#isGameRunning,
        isAppRunning: async () => {
          await this.sleep(300);
          return Boolean(this.#app?.isAlive);
        },
        isRunning: (pid: number) => this.#isInstallerRunning(pid),
        startInstaller: async (path: string) => this.#startInstaller(path),
      };
      const code = await serveRequest(args, { files: this.files, env: this.#env, log, computer });
      // A killed updater doesn't wake up to get here, so its locks stay behind on disk for the
      // next one to deal with.
      for (const lock of [this.files.lock, this.files.installLock]) releaseLock(lock, log);
      return code;
    });
  }

  /**
   * After a power cut the ids start at 100 again, so the name has to tell an installer from
   * another process with its number.
   */
  #isInstallerRunning(pid: number): boolean {
    const process = this.processes.get(pid);
    return Boolean(process?.isAlive && process.name.startsWith('installer'));
  }

  #startInstaller(path: string): number {
    // The installer is the JSON text of its release. A damaged one doesn't parse and throws to
    // whoever starts it.
    const content = readFileSync(path, 'utf8');
    const release = JSON.parse(content) as Version;
    if (this.#isGameRunning) this.fail(`${release.version} is installed over a match`);
    // Counted by content, so an installer replaced under the same version begins anew. The fourth
    // run without a new click is a fault.
    const runs = (this.#starts.get(content) ?? 0) + 1;
    this.#starts.set(content, runs);
    if (runs > 3) this.fail(`the installer of ${release.version} runs without end`);
    const running = [...this.processes.values()].filter(({ name }) => name.startsWith('installer'));
    if (running.some(({ isAlive }) => isAlive)) this.fail('two installers run at once');

    return this.start(`installer ${release.version}`, async () => {
      const self = this.working;
      await this.sleep(SECOND);
      this.#hasCleanEnd = true;
      for (const process of this.processes.values()) if (process !== self) this.kill(process);
      if (release.work !== 'fails') {
        // For ten seconds nothing is installed: a click in that time finds an app that doesn't
        // load, and a power cut leaves it so.
        this.#install(undefined);
        await this.sleep(10 * SECOND);
        this.tell(release.work);
        // The app stays missing and nothing starts it again; what comes next begins with a click
        // or the hourly task.
        if (release.work === 'stops half-way') return 1;
        this.#install(release);
      }
      this.#startProgram([UPDATED_ARG]);
    }).pid;
  }

  /** What the updater's requests get. */
  async answer(address: string): Promise<unknown> {
    // Taken once, so that a release published during the download doesn't mix with this one.
    const { feed, isOnline } = this;
    await this.sleep(isOnline ? 200 : 3 * SECOND);
    if (!isOnline) throw new TypeError('fetch failed');
    // Leaves out `isDamaged`, so the digest is that of the sound installer and a damaged download
    // fails to match it.
    const installer = JSON.stringify({ version: feed.version, fate: feed.fate, work: feed.work });
    const ok = { ok: true, status: 200, headers: new Headers() };
    if (address.endsWith('.yml')) {
      const sha512 = hash('sha512', installer, 'base64');
      const lines = [`version: ${feed.version}`, `path: Setup-${feed.version}.exe`, `sha512: ${sha512}`];
      return { ...ok, text: async () => lines.join('\n') };
    }
    const pause = () => this.sleep(20 * SECOND);
    // Comes in two pieces, 20 seconds apart, so that a kill or a power cut can fall in the midst
    // of a download.
    async function* body() {
      yield Buffer.from(installer.slice(0, 10));
      await pause();
      yield Buffer.from(feed.isDamaged ? '…' : installer.slice(10));
    }
    return { ...ok, body: body() };
  }

  damageInstaller(): void {
    const path = this.#preparedInstaller();
    if (path) writeFileSync(path, 'damaged');
  }

  takeInstaller(): void {
    const path = this.#preparedInstaller();
    if (path) rmSync(path);
  }

  #preparedInstaller(): string | undefined {
    const { path } = existsSync(this.files.pending)
      ? (JSON.parse(readFileSync(this.files.pending, 'utf8')) as { path: string })
      : { path: '' };
    return existsSync(path) ? path : undefined;
  }
}
