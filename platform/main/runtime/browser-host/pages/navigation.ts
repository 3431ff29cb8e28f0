import type { Emitter } from '@corvantile/framework/emitter';
import { isSameOrigin, originOf } from '@corvantile/framework/text/origins';
import type { Protocol } from 'devtools-protocol';
import { type BridgeScope, isInScope } from '../../bridge-scope';
import { ERR_ABORTED, type LoadFailure, type PageEvents } from '../../page.types';
import type { Target } from '../browser/browser';
import type { Session } from '../devtools/session';
import { DocumentWatch, type WatchedDocument } from './document-watch';
import { addressOf } from './frame-tree';
import { loadError, mainFrameFailure } from './load-errors';

interface Load extends PromiseWithResolvers<void> {
  url: string;
  loaderId?: string;
  isCommitted?: boolean;
}

/** Addresses whose request the host gets to see, and can refuse without touching the current document. */
const INTERCEPTED = /^(https?|file):/;
/** Those of documents that need no request. All others open another program. */
const WITHOUT_REQUEST = /^(blob|data):/;

/**
 * Where the main frame is and where it goes. It alone knows whether a whole page of the app's is there or on its way:
 * where neither is so, a load has failed. It outlives the browser's page, should that be replaced.
 */
export class Navigation {
  /** Empty until the first document. */
  url = '';
  readonly #events: Emitter<PageEvents>;
  /** Where the app's pages are. Without it, all are. */
  readonly #scope: BridgeScope | undefined;
  #watch: DocumentWatch | undefined;
  #load: Load | undefined;
  /** Addresses that `load` has sent to the browser and that it has not begun yet. */
  #asked: Load[] = [];
  /** Whether the page itself began the newest navigation. */
  #isGuarded = false;
  /** Whether the document is the app's, and not a stranger's or the browser's error page. */
  #isOwnDocument = false;
  /** Whether all of it has arrived, but for pictures and frames. */
  #isWhole = false;
  /** Whether anything has begun whose end has not been told yet. */
  #isAwaited = false;
  /** Whether "Back" leads to the blank page of a new window, or to what has stood in for a missing one. */
  #hasFalsePast = false;
  /**
   * Whether the page has been missing. The browser may have kept the reason, also over its restart: a permanent
   * redirect, or an error for as long as its server said.
   */
  #distrustsCache = false;
  #refusedUrl: string | undefined;
  /** Whether somebody has tried to send this document to a `blob:` or `data:` address, and was refused. */
  #hasRefusedWithoutRequest = false;
  /** Why the newest navigation fails, where the browser doesn't say it. */
  #reason: LoadFailure | undefined;
  #errorStatus: number | undefined;

  constructor(events: Emitter<PageEvents>, scope?: BridgeScope) {
    this.#events = events;
    this.#scope = scope;
  }

  follow({ id, session }: Target): void {
    this.#isOwnDocument = this.#isWhole = false;
    this.#hasFalsePast = true;
    this.#watch = new DocumentWatch(session, {
      onErrorStatus: (status, url) => this.noteErrorStatus(status, url),
      onFailed: (document, error) => this.#failDocument(document, error),
    });
    session.on('Page.frameStartedNavigating', (event) => event.frameId === id && this.#begin(session, event));
    session.on('Page.frameNavigated', ({ frame }) => frame.id === id && this.#commit(session, frame));
    session.on('Page.navigatedWithinDocument', ({ frameId, url }) => frameId === id && (this.url = url));
    session.on('Page.domContentEventFired', () => this.#isOwnDocument && this.#welcome(session));
    session.on('Page.loadEventFired', () => {
      if (this.#isOwnDocument) this.#events.emit('load-finished');
      this.#settle();
    });
    session.on('Page.frameStoppedLoading', ({ frameId }) => frameId === id && this.#settle());
  }

  /** While this holds, the browser keeps the host's commands from the page. */
  get isUnderWay(): boolean {
    return this.#watch?.isUnderWay ?? false;
  }

  get isAwaitingServer(): boolean {
    return this.#watch?.isAwaitingServer ?? false;
  }

  get pendingUrl(): string | undefined {
    return this.#load?.isCommitted ? undefined : this.#load?.url;
  }

  /** The address that a reload should show. */
  get destination(): string {
    return this.pendingUrl ?? this.url;
  }

  load(url: string, open: () => Promise<Session>): Promise<void> {
    // The browser ignores a second order for what it is loading already, and calls that aborted.
    if (this.#load && this.pendingUrl === url) return this.#load.promise;
    const replaced = this.#load;
    const load: Load = (this.#load = { ...Promise.withResolvers<void>(), url });
    this.#isAwaited = true;
    replaced?.reject(loadError(mainFrameFailure('Aborted', replaced.url)));
    this.#navigate(load, open).catch(() => this.#fail(load, 'Aborted'));
    return load.promise;
  }

  /** The page has crashed or closed: its load will never finish. */
  abandon(): void {
    this.#watch?.stop();
    this.url ||= this.destination;
    this.#load?.reject(loadError(mainFrameFailure('Aborted', this.#load.url)));
    this.#load = undefined;
    this.#isAwaited = false;
  }

  /** Whether the request for this document belongs to a navigation that must not go on. */
  refuses({ request: { url }, redirectedRequestId }: Protocol.Fetch.RequestPausedEvent): boolean {
    if (!redirectedRequestId) return this.#refusedUrl?.split('#')[0] === url;
    if (this.#isGuarded) return this.#isPrevented(url);
    if (this.#isOwn(url)) return false;
    this.#reason = ledTo(url);
    return true;
  }

  /**
   * Whether a download of the main frame may stem from a prevented navigation, which any frame can have begun:
   * Chromium pauses no request for `blob:` and `data:`, and the order to stop can come too late.
   */
  mayHaveRefused(downloadUrl: string): boolean {
    return (
      this.#hasRefusedWithoutRequest && !INTERCEPTED.test(downloadUrl) && !isSameOrigin(downloadUrl, this.url)
    );
  }

  noteRequestError(reason: string, url: string): void {
    this.#reason = mainFrameFailure(reason, url);
  }

  noteErrorStatus(status: number, url: string): void {
    this.#errorStatus = status;
    this.#events.emit('error-status', status, url);
  }

  async #navigate(load: Load, open: () => Promise<Session>): Promise<void> {
    const session = await open();
    if (this.#load !== load) return;
    allowLoopback(session, load.url);
    if (this.#distrustsCache) session.post('Network.setCacheDisabled', { cacheDisabled: true });
    this.#asked.push(load);
    try {
      const { errorText, loaderId } = await session.send('Page.navigate', { url: load.url });
      if (errorText) this.#fail(load, errorText);
      else if (!loaderId) this.#arriveWithinDocument(load);
    } finally {
      this.#asked = this.#asked.filter((other) => other !== load);
    }
  }

  #begin(
    session: Session,
    { url, loaderId, navigationType }: Protocol.Page.FrameStartedNavigatingEvent,
  ): void {
    this.#refusedUrl = this.#reason = this.#errorStatus = undefined;
    if (!/sameDocument/i.test(navigationType)) {
      this.#isAwaited = true;
      this.#watch?.begin({ loaderId, url });
    }
    const asked = this.#asked.find(
      (load) => !load.loaderId && URL.parse(load.url)?.href === URL.parse(url)?.href,
    );
    if (asked) asked.loaderId = loaderId;
    this.#isGuarded = !asked && this.url !== '' && navigationType === 'differentDocument';
    if (!this.#isGuarded || !this.#isPrevented(url)) return;
    this.#refusedUrl = url;
    if (!WITHOUT_REQUEST.test(url)) return;
    this.#hasRefusedWithoutRequest = true;
    session.post('Page.stopLoading');
  }

  #isPrevented(url: string): boolean {
    let isPrevented = false;
    this.#events.emit('will-navigate', url, { preventDefault: () => (isPrevented = true) });
    return isPrevented;
  }

  #isOwn(url: string): boolean {
    return !this.#scope || isInScope(url, this.#scope);
  }

  #commit(session: Session, frame: Protocol.Page.Frame): void {
    this.#watch?.commit(frame.loaderId);
    const isAsked = this.#load?.loaderId === frame.loaderId;
    const url = addressOf(frame);
    if (!this.url && !isAsked && !INTERCEPTED.test(url)) return;

    this.url = url;
    this.#hasRefusedWithoutRequest = this.#isWhole = false;
    this.#isOwnDocument = !frame.unreachableUrl && this.#isOwn(url);
    if (this.#load && isAsked) this.#load.isCommitted = true;
    session.post('Network.setCacheDisabled', { cacheDisabled: false });
    this.#events.emit('navigated', url);
    if (this.#isOwnDocument) return;
    // Chromium (156) lets the host refuse no request that a prefetch or a service worker has answered.
    this.#settle(frame.unreachableUrl ? (this.#reason ?? mainFrameFailure('Failed', url)) : ledTo(url));
  }

  #welcome(session: Session): void {
    this.#isWhole = true;
    this.#events.emit('dom-ready', this.#errorStatus);
    if (this.#errorStatus) this.#hasFalsePast = this.#distrustsCache = true;
    if (!this.#hasFalsePast) return;
    const isRecovered = /^http/.test(this.url) && !this.#errorStatus;
    session.send('Page.resetNavigationHistory').then(
      () => isRecovered && (this.#hasFalsePast = this.#distrustsCache = false),
      () => {},
    );
  }

  #arriveWithinDocument(load: Load): void {
    if (this.#load !== load) return;
    this.#load = undefined;
    load.resolve();
  }

  #failDocument({ loaderId, url }: WatchedDocument, error: string): void {
    if (this.#load?.loaderId === loaderId) this.#fail(this.#load, error);
    else this.#settle(mainFrameFailure(error, url));
  }

  #fail(load: Load, error: string): void {
    if (this.#load !== load) return;
    this.#load = undefined;
    const failure = mainFrameFailure(error, load.url);
    const told = failure.code === ERR_ABORTED ? (this.#reason ?? failure) : failure;
    load.reject(loadError(told));
    this.#settle(told);
  }

  /** Call it whenever something has come to its end. */
  #settle(failure = this.#reason ?? mainFrameFailure('Aborted', this.url)): void {
    if (!this.#isAwaited || this.pendingUrl !== undefined || this.isUnderWay) return;
    this.#isAwaited = false;
    const load = this.#load;
    this.#load = undefined;
    // What was only aborted leaves the page that is there.
    if (this.#isWhole && failure.code === ERR_ABORTED) return load?.resolve();
    this.#isWhole = false;
    load?.reject(loadError(failure));
    this.#hasFalsePast = this.#distrustsCache = true;
    this.#events.emit('load-failed', { ...failure, status: this.#errorStatus });
  }
}

/** Only the origin: the address of a sign-in portal may hold a session. */
function ledTo(elsewhere: string): LoadFailure {
  return mainFrameFailure('UnsafeRedirect', originOf(elsewhere) ?? '');
}

/** The app's pages talk to servers on this machine, which a browser lets a public site do only when asked. */
function allowLoopback(session: Session, url: string): void {
  const origin = originOf(url);
  if (!origin) return;
  session.root.post('Browser.setPermission', {
    permission: { name: 'loopback-network' },
    setting: 'granted',
    origin,
  });
}
