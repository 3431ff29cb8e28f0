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
  #stackWanted: PromiseWithResolvers<CallFrames> | undefined;
  #probe: Promise<unknown> | undefined;
  #silentPeriods = 0;
  #isHeldByUser = false;

  constructor(session: Session, page: WatchedPage) {
    this.#session = session;
    this.#page = page;

    session.on('Debugger.scriptParsed', ({ scriptId, url }) => this.#scriptUrls.set(scriptId, url));
    session.on('Runtime.executionContextsCleared', () => this.#scriptUrls.clear());
    session.on('Debugger.paused', ({ callFrames }) => this.#onPaused(callFrames));
    session.on('Page.javascriptDialogOpening', () => (this.#isHeldByUser = true));
    session.on('Page.javascriptDialogClosed', () => (this.#isHeldByUser = false));
    // The browser turns pauses off for a navigation, and leaves them off when that comes to nothing.
    session.on('Page.frameStartedNavigating', () =>
      session.post('Debugger.setSkipAllPauses', { skip: false }),
    );
    // A page that already hangs can be paused only by a debugger that was there before.
    session.post('Debugger.enable', { maxScriptsCacheSize: 0 });

    const timer = realTime.every(PROBE_PERIOD_MS, () => this.#check());
    session.onClose(() => dispose(timer));
  }

  async collectCallStack(): Promise<string | null> {
    const answers = await withTimeLimit(realTime, BUSY_AFTER_MS, this.#ask()).then(
      () => true,
      () => false,
    );
    if (answers) return null;

    if (!this.#stackWanted) this.#session.post('Debugger.pause');
    const wanted = (this.#stackWanted ??= Promise.withResolvers());
    try {
      const frames = await withTimeLimit(realTime, PAUSE_LIMIT_MS, wanted.promise);
      return frames.map((frame) => this.#describe(frame)).join('\n');
    } catch {
      return null;
    }
  }

  #ask(): Promise<unknown> {
    // Also lets go of what the page has logged, which the browser would keep alive for the host.
    return (this.#probe ??= this.#session
      .send('Runtime.releaseObjectGroup', { objectGroup: 'console' })
      .catch(() => {})
      .finally(() => {
        this.#probe = undefined;
        this.#silentPeriods = 0;
      }));
  }

  #check(): void {
    if (this.#isHeldByUser || this.#page.isExcused()) return;
    if (!this.#probe) void this.#ask();
    else if (++this.#silentPeriods === UNANSWERED_PERIODS) this.#page.onUnresponsive();
  }

  #onPaused(frames: CallFrames): void {
    const wanted = this.#stackWanted;
    this.#stackWanted = undefined;
    wanted?.resolve(frames);
    if (this.#page.answerPause(frames) || wanted || !this.#page.isDevToolsOpen())
      this.#session.post('Debugger.resume');
  }

  #describe({ functionName, location }: Protocol.Debugger.CallFrame): string {
    const url = this.#scriptUrls.get(location.scriptId) ?? '<anonymous>';
    return `    at ${functionName || '<anonymous>'} (${url}:${location.lineNumber + 1}:${(location.columnNumber ?? 0) + 1})`;
  }
}
