import { dispose } from '@corvantile/framework/disposable';
import type { Emitter } from '@corvantile/framework/emitter';
import { isSameOrigin, originOf } from '@corvantile/framework/text/origins';
import type { Protocol } from 'devtools-protocol';
import type { LoadFailure, PageEvents } from '../../page.types';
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

/** Where the main frame is and where it goes. It outlives the browser's page, should that be replaced. */
export class Navigation {
  /** Empty until the first document. */
  url = '';
  readonly #events: Emitter<PageEvents>;
  #watch: DocumentWatch | undefined;
  #load: Load | undefined;
  /** Addresses that `load` has sent to the browser and that it has not begun yet. */
  #asked: Load[] = [];
  /** The loader id of the newest navigation, unless `load` began that. */
  #unaskedLoaderId: string | undefined;
  /** Whether the page itself began the newest navigation. */
  #isGuarded = false;
  #showsDocument = false;
  #refusedUrl: string | undefined;
  /** Whether somebody has tried to send this document to a `blob:` or `data:` address, and was refused. */
  #hasRefusedWithoutRequest = false;
  #requestError: string | undefined;
  #errorStatus: number | undefined;

  constructor(events: Emitter<PageEvents>) {
    this.#events = events;
  }

  follow({ id, session }: Target): void {
    this.#showsDocument = false;
    this.#watch = new DocumentWatch(session, (...failure) => this.#failDocument(...failure));
    session.on('Page.frameStartedNavigating', (event) => event.frameId === id && this.#begin(session, event));
    session.on('Page.frameNavigated', ({ frame }) => frame.id === id && this.#commit(frame));
    session.on('Page.navigatedWithinDocument', ({ frameId, url }) => frameId === id && (this.url = url));
    session.on('Page.domContentEventFired', () => this.#showsDocument && this.#events.emit('dom-ready'));
    // "Back" must not lead to the blank page that the window began with.
    const firstDocument = session.on('Page.domContentEventFired', () => {
      if (!this.#showsDocument) return;
      session.send('Page.resetNavigationHistory').then(
        () => dispose(firstDocument),
        () => {},
      );
    });
    session.on('Page.loadEventFired', () => {
      if (this.#showsDocument) this.#events.emit('load-finished');
      this.#finish();
    });
    session.on('Page.frameStoppedLoading', ({ frameId }) => frameId === id && this.#finish());
  }

  /** While this holds, the browser keeps the host's commands from the page. */
  get isUnderWay(): boolean {
    return this.#watch?.isAwaitingServer ?? false;
  }

  get pendingUrl(): string | undefined {
    return this.#load?.isCommitted ? undefined : this.#load?.url;
  }

  /** The address that a reload should show. */
  get destination(): string {
    return this.#load?.url ?? this.url;
  }

  load(url: string, open: () => Promise<Session>): Promise<void> {
    const replaced = this.#load;
    const load: Load = (this.#load = { ...Promise.withResolvers<void>(), url });
    if (replaced) this.#report(replaced, 'Aborted');
    this.#navigate(load, open).catch(() => this.#fail(load, 'Aborted'));
    return load.promise;
  }

  /** The page has crashed or closed: its load will never finish. */
  abandon(): void {
    this.#watch?.stop();
    this.url ||= this.destination;
    this.#load?.reject(loadError(mainFrameFailure('Aborted', this.#load.url)));
    this.#load = undefined;
  }

  /** Whether the request for this document belongs to a navigation that a listener has prevented. */
  refuses({ request: { url }, redirectedRequestId }: Protocol.Fetch.RequestPausedEvent): boolean {
    if (redirectedRequestId)
      return this.#isPrevented(this.#isGuarded ? 'will-navigate' : 'will-redirect', url);
    return this.#refusedUrl?.split('#')[0] === url;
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

  noteRequestError(reason: string): void {
    this.#requestError = reason;
  }

  noteErrorStatus(status: number, url: string): void {
    this.#errorStatus = status;
    this.#events.emit('error-status', status, url);
  }

  async #navigate(load: Load, open: () => Promise<Session>): Promise<void> {
    const session = await open();
    if (this.#load !== load) return;
    allowLoopback(session, load.url);
    this.#asked.push(load);
    try {
      const { errorText, loaderId } = await session.send('Page.navigate', { url: load.url });
      if (errorText) this.#fail(load, errorText);
      else if (!loaderId) this.#finish(Object.assign(load, { isCommitted: true }));
    } finally {
      this.#asked = this.#asked.filter((other) => other !== load);
    }
  }

  #begin(
    session: Session,
    { url, loaderId, navigationType }: Protocol.Page.FrameStartedNavigatingEvent,
  ): void {
    this.#refusedUrl = this.#requestError = this.#errorStatus = undefined;
    if (!/sameDocument/i.test(navigationType)) this.#watch?.begin({ loaderId, url });
    const asked = this.#asked.find(
      (load) => !load.loaderId && URL.parse(load.url)?.href === URL.parse(url)?.href,
    );
    if (asked) asked.loaderId = loaderId;
    this.#unaskedLoaderId = asked ? undefined : loaderId;
    this.#isGuarded = !asked && this.url !== '' && navigationType === 'differentDocument';
    if (!this.#isGuarded || !this.#isPrevented('will-navigate', url)) return;
    this.#refusedUrl = url;
    if (INTERCEPTED.test(url)) return;
    this.#hasRefusedWithoutRequest ||= /^(blob|data):/.test(url);
    session.post('Page.stopLoading');
  }

  #isPrevented(question: 'will-navigate' | 'will-redirect', url: string): boolean {
    let isPrevented = false;
    this.#events.emit(question, url, { preventDefault: () => (isPrevented = true) });
    return isPrevented;
  }

  #commit(frame: Protocol.Page.Frame): void {
    this.#watch?.commit(frame.loaderId);
    const isAwaited = this.#load?.loaderId === frame.loaderId;
    if (!this.url && !isAwaited && !INTERCEPTED.test(addressOf(frame))) return;

    this.url = addressOf(frame);
    this.#hasRefusedWithoutRequest = false;
    this.#showsDocument = !frame.unreachableUrl;
    if (this.#showsDocument && this.#load && isAwaited) this.#load.isCommitted = true;

    this.#events.emit('navigated', this.url);
    // `load` learns of its own failure from the browser's answer.
    if (!this.#showsDocument && frame.loaderId === this.#unaskedLoaderId) {
      this.#tellFailure(mainFrameFailure(this.#requestError ?? 'Failed', this.url));
    }
  }

  #finish(load = this.#load): void {
    if (!load?.isCommitted || load !== this.#load) return;
    this.#load = undefined;
    load.resolve();
  }

  #failDocument({ loaderId, url }: WatchedDocument, error: string, status?: number): void {
    if (status) this.noteErrorStatus(status, url);
    if (this.#load?.loaderId === loaderId) this.#fail(this.#load, error);
    else this.#tellFailure(mainFrameFailure(error, url));
  }

  #fail(load: Load, error: string): void {
    if (this.#load !== load) return;
    this.#load = undefined;
    this.#report(load, error);
  }

  #report(load: Load, error: string): void {
    const failure = mainFrameFailure(error, load.url);
    load.reject(loadError(failure));
    this.#tellFailure(failure);
  }

  #tellFailure(failure: LoadFailure): void {
    this.#events.emit('load-failed', { ...failure, status: this.#errorStatus });
  }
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
