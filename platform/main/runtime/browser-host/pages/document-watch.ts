import { dispose } from '@corvantile/framework/disposable';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { Session } from '../devtools/session';
import { realTime } from '../real-time';

/** How long a document may take without a byte. The browser itself would wait for minutes. */
const STALL_LIMIT_MS = 30_000;
const ANSWER_LIMIT_MS = 1000;

export interface WatchedDocument {
  /** Also the id of its request. */
  readonly loaderId: string;
  readonly url: string;
}

interface Reports {
  onErrorStatus(status: number, url: string): void;
  onFailed(document: WatchedDocument, error: string): void;
}

/**
 * Follows the main frame's newest document from its request to its last byte, for the failures that the browser
 * has no error page for: a server that falls silent, a document that breaks off, and a server's error that a service
 * worker hands on, which never pauses for the host to refuse it.
 */
export class DocumentWatch {
  readonly #session: Session;
  readonly #reports: Reports;
  #document: (WatchedDocument & { method?: string; isAnswered?: boolean; isCommitted?: boolean }) | undefined;
  #timer: Disposable | undefined;

  constructor(session: Session, reports: Reports) {
    this.#session = session;
    this.#reports = reports;
    const isWatched = (requestId: string) => requestId === this.#document?.loaderId;

    session.on('Network.requestWillBeSent', ({ requestId, request }) => {
      if (isWatched(requestId)) this.#document!.method = request.method;
    });
    session.on('Network.responseReceived', ({ requestId, response: { status, url } }) => {
      if (!isWatched(requestId)) return;
      this.#document!.isAnswered = true;
      // What a form is answered is no missing page: it says what to write anew, and the player may be at it.
      if (status >= (this.#document!.method === 'POST' ? 500 : 400)) reports.onErrorStatus(status, url);
      if (status >= 500) this.#fail('Failed');
    });
    session.on('Network.dataReceived', ({ requestId }) => isWatched(requestId) && this.#renewLimit());
    session.on('Network.loadingFinished', ({ requestId }) => isWatched(requestId) && this.stop());
    session.on('Network.loadingFailed', ({ requestId, canceled, errorText }) => {
      if (!isWatched(requestId)) return;
      if (this.#document?.isCommitted && !canceled) this.#fail(errorText);
      else this.stop();
    });
    // A document that needed no request tells of no last byte.
    session.on('Page.loadEventFired', () => this.#document?.isCommitted && dispose(this.#timer));
    session.onClose(() => this.stop());
    // The browser would otherwise keep a copy of every answer for the host.
    session.post('Network.enable', { maxTotalBufferSize: 1, maxResourceBufferSize: 1, maxPostDataSize: 1 });
  }

  /** While this holds, the browser keeps the host's commands from the page. */
  get isUnderWay(): boolean {
    return this.#document !== undefined && !this.#document.isCommitted;
  }

  /** Before and after that, a document that is under way waits for the page that it replaces, which may hang. */
  get isAwaitingServer(): boolean {
    const { method, isAnswered } = this.#document ?? {};
    return method !== undefined && !isAnswered && this.isUnderWay;
  }

  begin({ loaderId, url }: WatchedDocument): void {
    this.#document = { loaderId, url };
    this.#renewLimit();
  }

  commit(loaderId: string): void {
    if (this.#document?.loaderId !== loaderId) return;
    this.#document.isCommitted = true;
    this.#renewLimit();
  }

  stop(): void {
    dispose(this.#timer);
    this.#document = this.#timer = undefined;
  }

  #renewLimit(): void {
    dispose(this.#timer);
    this.#timer = realTime.after(STALL_LIMIT_MS, () => void this.#onSilence());
  }

  async #onSilence(): Promise<void> {
    const timer = this.#timer;
    // Chromium 156 reports each navigation that comes to nothing. Should a browser not, its page takes commands again.
    const wasDropped = this.isUnderWay && (await this.#takesCommands());
    if (this.#timer !== timer) return;
    if (wasDropped) return this.stop();
    this.#session.post('Page.stopLoading');
    this.#fail('TimedOut');
  }

  #takesCommands(): Promise<boolean> {
    return withTimeLimit(realTime, ANSWER_LIMIT_MS, this.#session.evaluate('0')).then(
      () => true,
      () => false,
    );
  }

  #fail(error: string): void {
    const document = this.#document;
    this.stop();
    if (document) this.#reports.onFailed(document, error);
  }
}
