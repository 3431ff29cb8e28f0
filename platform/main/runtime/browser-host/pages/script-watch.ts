import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { Protocol } from 'devtools-protocol';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

type CallFrames = Protocol.Debugger.CallFrame[];

const PROBE_PERIOD_MS = 5000;
/** Counted in probes rather than in time, so that a sleep of the machine is no hang. */
const UNANSWERED_PERIODS = 2;
/** A page that answers this quickly has no call stack worth telling. */
const BUSY_AFTER_MS = 200;
const PAUSE_LIMIT_MS = 1500;

export interface WatchedPage {
  /** Whether the page is expected to keep quiet, for a navigation or after a crash. */
  isExcused(): boolean;
  /** Whether a person may be stepping through it. */
  isDevToolsOpen(): boolean;
  /** True when the pause was a synchronous question, now answered. */
  answerPause(frames: CallFrames): boolean;
  onUnresponsive(): void;
}

/** Notices when a page's script stops yielding, and tells where it is. */
export class ScriptWatch {
  readonly #session: Session;
  readonly #page: WatchedPage;
  readonly #scriptUrls = new Map<string, string>();
  readonly #interruptions = new SerialQueue();
  #takePause: ((frames: CallFrames) => void) | undefined;
  #onResumed: (() => void) | undefined;
  #isPaused = false;
  #probe: Promise<unknown> | undefined;
  #silentPeriods = 0;
  #isHeldByUser = false;

  constructor(session: Session, page: WatchedPage) {
    this.#session = session;
    this.#page = page;

    session.on('Debugger.scriptParsed', ({ scriptId, url }) => this.#scriptUrls.set(scriptId, url));
    session.on('Runtime.executionContextsCleared', () => {
      this.#scriptUrls.clear();
      this.#isPaused = false;
    });
    session.on('Debugger.paused', ({ callFrames }) => this.#onPaused(callFrames));
    session.on('Debugger.resumed', () => {
      this.#isPaused = false;
      this.#onResumed?.();
    });
    session.on('Page.javascriptDialogOpening', () => (this.#isHeldByUser = true));
    session.on('Page.javascriptDialogClosed', () => (this.#isHeldByUser = false));

    // A page that already hangs can be paused only by a debugger that was there before.
    session.post('Debugger.enable', { maxScriptsCacheSize: 0 });

    const timer = realTime.every(PROBE_PERIOD_MS, () => this.#check());
    session.onClose(() => dispose(timer));
  }

  /** Whether the page waits for the user's answer to a question that it has asked. */
  get isHeldByUser(): boolean {
    return this.#isHeldByUser;
  }

  collectCallStack(): Promise<string | null> {
    return this.interrupt((frames) => frames?.map((frame) => this.#describe(frame)).join('\n') ?? null);
  }

  /** Pauses a script that does not yield for the time of the work, which gets its call frames. */
  interrupt<T>(work: (frames: CallFrames | undefined) => T | Promise<T>): Promise<T> {
    return this.#interruptions.add(async () => {
      const frames = (await this.#isBusy()) ? await this.#pause() : undefined;
      try {
        return await work(frames);
      } finally {
        if (frames) await this.#resume();
      }
    });
  }

  #isBusy(): Promise<boolean> {
    return withTimeLimit(realTime, BUSY_AFTER_MS, this.#ask()).then(
      () => false,
      () => true,
    );
  }

  #pause(): Promise<CallFrames | undefined> {
    const paused = new Promise<CallFrames>((resolve) => (this.#takePause = resolve));
    this.#session.post('Debugger.pause');
    return withTimeLimit(realTime, PAUSE_LIMIT_MS, paused).catch(() => (this.#takePause = undefined));
  }

  async #resume(): Promise<void> {
    const resumed = new Promise<void>((resolve) => (this.#onResumed = resolve));
    this.#session.post('Debugger.resume');
    await withTimeLimit(realTime, PAUSE_LIMIT_MS, resumed).catch(() => {});
    void this.#ask();
  }

  #ask(): Promise<unknown> {
    // Also lets go of what the page has logged, which the browser would keep alive for the host.
    return (this.#probe ??= this.#session
      .send('Runtime.releaseObjectGroup', { objectGroup: 'console' })
      .catch(() => {})
      .finally(() => {
        this.#probe = undefined;
        // A paused page answers, however hung it is.
        if (!this.#isPaused) this.#silentPeriods = 0;
      }));
  }

  #check(): void {
    if (this.#isHeldByUser || this.#page.isExcused()) return;
    if (!this.#probe) void this.#ask();
    else if (++this.#silentPeriods === UNANSWERED_PERIODS) this.#page.onUnresponsive();
  }

  #onPaused(frames: CallFrames): void {
    const takePause = this.#takePause;
    this.#takePause = undefined;
    this.#isPaused = true;
    const isAnswered = this.#page.answerPause(frames);
    if (takePause) takePause(frames);
    else if (isAnswered || !this.#page.isDevToolsOpen()) this.#session.post('Debugger.resume');
  }

  #describe({ functionName, location }: Protocol.Debugger.CallFrame): string {
    const url = this.#scriptUrls.get(location.scriptId) ?? '<anonymous>';
    return `    at ${functionName || '<anonymous>'} (${url}:${location.lineNumber + 1}:${(location.columnNumber ?? 0) + 1})`;
  }
}
