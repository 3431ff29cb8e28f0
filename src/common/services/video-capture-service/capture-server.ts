import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import { limitsOf } from '@corvantile/framework/time/waits';
import type { CapturePlatform } from '@corvantile/platform/capture/capture-platform.types';
import type { WindowHandle } from '@corvantile/platform/system/native/native-calls.types';
import type { RunningProgram } from '@corvantile/platform/system/programs/programs.types';
import { parseHelperOutput } from '../../core/corvcap/helper-output';
import { logger } from './capture-log';
import {
  type CaptureServerState,
  type Command,
  commandText,
  HEARTBEAT,
  SERVER_WINDOW,
  STOP_COMMAND,
  STOP_CORV_CAP,
} from './capture-protocol';

/** How long a server may run without a window before another is tried. */
export const SERVER_START_LIMIT_MS = 30_000;

/** How long a server may take to end by itself. Shorter than the time that a quit gives a service. */
export const SERVER_END_LIMIT_MS = 2000;

const MOST_MISSED_HEARTBEATS = 2;

interface OwnServer {
  readonly program: RunningProgram;
  readonly launchedAt: number;
  missedHeartbeats: number;
}

/** The helper's server: commands go to its window, status lines come from its process. */
export class CaptureServer {
  readonly #helpers: CapturePlatform;
  readonly #clock: Clock;
  readonly #onStatus: (status: CaptureServerState) => void;
  /** A server may write a whole clip before it answers. */
  readonly #messages = new SerialQueue();
  #unanswered = 0;
  /** The ends of the servers that were told to go. */
  readonly #endings = new Set<Promise<unknown>>();
  /** The only one whose lines count. */
  #own: OwnServer | undefined;
  #askedLeftover: WindowHandle = 0;

  constructor(helpers: CapturePlatform, clock: Clock, onStatus: (status: CaptureServerState) => void) {
    this.#helpers = helpers;
    this.#clock = clock;
    this.#onStatus = onStatus;
  }

  /** It has not answered its last message yet. */
  get isBusy(): boolean {
    return this.#unanswered > 0;
  }

  get isRunning(): boolean {
    return this.#findWindow() !== 0;
  }

  /** True when a server that we can hear takes commands; otherwise takes one step towards that. */
  ensureRunning(path: string): boolean {
    if (!this.#own) this.endLeftover();
    if (this.isRunning) return this.#own !== undefined;
    if (this.#own && this.#clock.monotonic() - this.#own.launchedAt < SERVER_START_LIMIT_MS) return false;
    this.#kill();
    this.#launch(path);
    return false;
  }

  /** A server that has survived an earlier run of the app writes to nobody, and would never be told to start. */
  endLeftover(): void {
    const window = this.#findWindow();
    if (!window) return;
    logger.warn('ending a corv-cap that was left over');
    const wasAsked = window === this.#askedLeftover;
    this.#askedLeftover = window;
    void this.#endLeftover(window, wasAsked);
  }

  /** Tells whether the server took the command. */
  send(command: Command, timeoutMs?: number): Promise<boolean> {
    return this.#sendText(commandText(command), 'sendDATAMsg', timeoutMs);
  }

  /** A server that keeps missing it is ended, to be replaced; but not while it `mayBeWriting`. */
  async sendHeartbeat(mayBeWriting: () => boolean): Promise<boolean> {
    const own = this.#own;
    const wasWriting = mayBeWriting();
    const isTaken = await this.#sendText(HEARTBEAT, 'sendHBToCorvCap');
    if (!own || this.#own !== own) return false;
    if (isTaken) own.missedHeartbeats = 0;
    else if (!wasWriting && !mayBeWriting()) own.missedHeartbeats++;
    if (own.missedHeartbeats >= MOST_MISSED_HEARTBEATS) this.#kill();
    return isTaken;
  }

  /** Stops the recording, asks the server to end, and sees to it that it does. */
  stop(): void {
    const program = this.#own?.program;
    this.#own = undefined;
    const window = this.#findWindow();
    if (!window) {
      logger.warn('unable to find window for stop corv-cap');
      return program?.kill();
    }
    const ending = this.#end(window, program).finally(() => this.#endings.delete(ending));
    this.#endings.add(ending);
  }

  /** Settles when the stopped servers are gone. */
  async ended(): Promise<void> {
    await Promise.all(this.#endings);
  }

  #kill(): void {
    this.#own?.program.kill();
    this.#own = undefined;
  }

  #launch(path: string): void {
    const program = this.#helpers.programs.start(path, [], {
      onLine: (line) => {
        const status = this.#own === own && parseHelperOutput<CaptureServerState>(line);
        if (status) this.#onStatus(status);
      },
    });
    const own: OwnServer = (this.#own = {
      program,
      launchedAt: this.#clock.monotonic(),
      missedHeartbeats: 0,
    });
    void program.ended.then(({ error, exitCode }) => {
      if (this.#own !== own) return;
      this.#own = undefined;
      if (error) logger.error('unable start corv-cap', error);
      else logger.warn('corv-cap ended unasked, code', exitCode);
    });
  }

  async #end(window: WindowHandle, program: RunningProgram | undefined): Promise<void> {
    const limit = program && limitsOf(this.#clock).after(SERVER_END_LIMIT_MS, () => program.kill());
    const isListening = await this.#deliver(() =>
      this.#helpers.native.sendDataMessage(window, commandText(STOP_COMMAND)),
    );
    if (!isListening || !(await this.#sendStop(window))) program?.kill();
    await program?.ended;
    dispose(limit);
  }

  async #endLeftover(window: WindowHandle, wasAsked: boolean): Promise<void> {
    try {
      if (wasAsked || !(await this.#sendStop(window))) this.#helpers.native.killWindowProcess(window);
    } catch (error) {
      logger.error('unable to end the left-over corv-cap', error);
    }
  }

  #sendStop(window: WindowHandle): Promise<boolean> {
    return this.#deliver(() => this.#helpers.native.sendMessageA(window, STOP_CORV_CAP));
  }

  async #sendText(text: string, nameInLog: string, timeoutMs?: number): Promise<boolean> {
    const window = this.#findWindow();
    if (window) return this.#deliver(() => this.#helpers.native.sendDataMessage(window, text, timeoutMs));
    logger.error(`unable to find window for ${nameInLog}`);
    return false;
  }

  /** One after the other, so that they arrive in their order. */
  async #deliver(send: () => Promise<unknown>): Promise<boolean> {
    this.#unanswered++;
    try {
      await this.#messages.add(send);
      return true;
    } catch (error) {
      logger.error('corv-cap did not take a message', error);
      return false;
    } finally {
      this.#unanswered--;
    }
  }

  #findWindow(): WindowHandle {
    return this.#helpers.native.findWindowA(SERVER_WINDOW.className, SERVER_WINDOW.title);
  }
}
