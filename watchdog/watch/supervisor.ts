import type { Log } from '../common/line-log';

export const HB_CHECK_INTERVAL = 5000;
const HANG_TIMEOUT = 20_000;
const START_GRACE = 10_000;
const TIME_GAP_LIMIT = 2 * HB_CHECK_INTERVAL;
const MAX_RESTARTS = 2;
const ATTEMPTS_RESET_AFTER = 600_000;

export interface SupervisedApp {
  isAlive(): boolean;
  /** Once it has ended: whether by a fault of its own, not by a kill or a normal exit. */
  hasCrashed(): Promise<boolean>;
  kill(): Promise<void>;
  restart(attempt: number): Promise<void>;
  /** Has another version installed, if there is one. False when nothing was started. */
  replace(isRepeated: boolean): Promise<boolean>;
}

export interface SupervisorSetup {
  app: SupervisedApp;
  /** How many restarts in a row led to this start of the app. */
  restartAttempt: number;
  log: Log;
  now: () => number;
  exit: () => void;
}

/** Decides when the app is hung or has crashed, and whether it gets another start. */
export class Supervisor {
  readonly #setup: SupervisorSetup;
  readonly #startedAt: number;
  #lastBeat: number;
  #lastCheck: number;
  #parentGone = false;
  #needToRestartTheApp = false;
  #hasQuit = false;
  #checking = false;

  constructor(setup: SupervisorSetup) {
    this.#setup = setup;
    this.#startedAt = this.#lastBeat = this.#lastCheck = setup.now();
  }

  onHeartbeat(): void {
    this.#lastBeat = this.#setup.now();
  }

  onChannelClosed(reason: string): void {
    if (this.#parentGone) return;
    this.#parentGone = true;
    this.#setup.log(`heartbeat channel closed (${reason})`);
  }

  /** The user has ended the app: whatever goes wrong on its way out, it stays closed. */
  onQuit(): void {
    this.#setup.log('the app quits');
    this.#hasQuit = true;
  }

  onCrashDump(name: string): void {
    this.#setup.log(`dump file was ${name} created, need to restart the app`);
    this.#needToRestartTheApp = true;
  }

  /** To be called every `HB_CHECK_INTERVAL`. What fails, a restart included, the next one retries. */
  async check(): Promise<void> {
    if (this.#checking) return;
    this.#checking = true;
    try {
      if (this.#parentGone || !this.#setup.app.isAlive()) await this.#onAppEnded();
      else await this.#checkHeartbeat();
    } catch (error) {
      this.#setup.log('error', error);
    } finally {
      this.#checking = false;
    }
  }

  async #onAppEnded(): Promise<void> {
    const { app, log, exit } = this.#setup;
    log('main process dead, exit');
    const hasFailed = !this.#hasQuit && (this.#needToRestartTheApp || (await app.hasCrashed()));
    if (!hasFailed || (await this.#replaceHopelessApp())) exit();
    else if (this.#needToRestartTheApp || this.#currentAttempt() < MAX_RESTARTS) await this.#restartMainApp();
    else {
      // A crash without a dump may come from the player's drivers, and then again at each start.
      log(`crashed after ${this.#currentAttempt()} restarts, giving up`);
      exit();
    }
  }

  /** One that has failed so often in a row will most likely do so at every start. */
  async #replaceHopelessApp(): Promise<boolean> {
    const restarts = this.#currentAttempt();
    return restarts >= MAX_RESTARTS && this.#setup.app.replace(restarts > MAX_RESTARTS);
  }

  async #checkHeartbeat(): Promise<void> {
    const now = this.#setup.now();
    const gap = now - this.#lastCheck;
    this.#lastCheck = now;
    if (gap > TIME_GAP_LIMIT) {
      // The app slept as long as we did, and could not send anything.
      this.#lastBeat = now;
      this.#setup.log(`time gap ${gap}ms (sleep or stall), heartbeat window reset`);
      return;
    }
    if (now - this.#startedAt < START_GRACE) return;
    const silence = now - this.#lastBeat;
    if (silence > HANG_TIMEOUT) await this.#onHang(silence);
  }

  async #onHang(silence: number): Promise<void> {
    const { app, log, exit } = this.#setup;
    const restarts = this.#currentAttempt();
    if (this.#hasQuit || restarts >= MAX_RESTARTS) {
      const reason = this.#hasQuit ? 'while it quits' : `after ${restarts} restarts, giving up`;
      log(`no heartbeat for ${silence}ms ${reason} - kill without restart`);
      await app.kill();
      if (!this.#hasQuit) await this.#replaceHopelessApp();
      exit();
      return;
    }
    log(`no heartbeat for ${silence}ms, main process is stuck,restart it`);
    await app.kill();
    this.#needToRestartTheApp = true;
    if (!app.isAlive()) await this.#restartMainApp();
  }

  async #restartMainApp(): Promise<void> {
    await this.#setup.app.restart(this.#currentAttempt() + 1);
    this.#setup.exit();
  }

  #currentAttempt(): number {
    const runTime = this.#setup.now() - this.#startedAt;
    return runTime > ATTEMPTS_RESET_AFTER ? 0 : this.#setup.restartAttempt;
  }
}
