/*
 * Plays a browser page and its debugger in memory. Loads, reloads and the page's own navigations
 * end in `#arrive`, which replaces the document and emits the events of a finished load. `connect`
 * gives a bridge script its side of the channels, bound to the document of that moment, so it has
 * to be called again after a navigation. Messages are cloned and, apart from `sendSync`, cross in
 * a later microtask, so neither side shares objects with the other or hears a message within the
 * sending call.
 */
import { dispose } from '@corvantile/framework/disposable';
import { Emitter } from '@corvantile/framework/emitter';
import type { PageError, PageRuntime } from '@corvantile/platform-page/page-runtime.types';
import type { Outcome } from '../outcome';
import { PageDocument } from '../page-document';
import type { Frame, LoadFailure, Page, PageDebugger, PageEvents } from '../page.types';
import type { ScriptedMessages } from './scripted-messages';

class ScriptedDebugger extends Emitter<{ detached: [] }> implements PageDebugger {
  readonly commands: { method: string; params: object | undefined }[] = [];
  answer: (method: string, params?: object) => unknown = () => ({});
  #attached = false;

  isAttached = () => this.#attached;

  async attach(): Promise<void> {
    this.#attached = true;
  }

  detach(): void {
    // Cleared before the event, so a listener that asks `isAttached` gets false.
    this.#attached = false;
    this.emit('detached');
  }

  async send<Result>(method: string, params?: object): Promise<Result> {
    // Being async, this rejects instead of throwing. The refused command is not recorded.
    if (!this.#attached) throw new Error('the debugger is not attached');
    this.commands.push({ method, params });
    return (await this.answer(method, params)) as Result;
  }
}

/** Tests read its fields, replace its answers and `emit` its events. */
export class ScriptedPage extends Emitter<PageEvents> implements Page {
  readonly debugger = new ScriptedDebugger();
  readonly loads: string[] = [];
  readonly received: { channel: string; args: unknown[] }[] = [];
  readonly insertedCss: string[] = [];
  /** What a bridge script has exposed. */
  readonly globals: Record<string, unknown> = {};
  readonly failures = new Emitter<{ error: [PageError]; rejection: [unknown] }>();
  document = new PageDocument(this);
  url = 'about:blank';
  zoomFactor = 1;
  reloads = 0;
  repaints = 0;
  devToolsOpen = false;
  destroyed = false;
  navigating = false;
  silent = false;
  callStack: string | null = null;
  subFrames: Frame[] = [];
  answerScript: (expression: string) => unknown = () => undefined;
  readonly #incoming = new Emitter<Record<string, unknown[]>>();
  #pending: { url: string } | undefined;

  constructor(
    readonly id: number,
    private readonly messages: ScriptedMessages,
    private readonly failureOf: (url: string) => Pick<LoadFailure, 'code' | 'desc'> | undefined,
  ) {
    super();
  }

  override emit<Name extends keyof PageEvents>(name: Name, ...args: PageEvents[Name]): boolean {
    // Ends the document before listeners hear of it, so they already find `hasEnded` true. A test
    // therefore only has to emit the event to have what the document owned released. The ended
    // document stays in place until the next one arrives.
    if (name === 'process-gone' || name === 'destroyed') this.document.end();
    return super.emit(name, ...args);
  }

  isDestroyed = () => this.destroyed;
  isNavigating = () => this.navigating;
  mayBeSilent = () => this.silent;
  getUrl = () => this.url;
  getPendingUrl = () => this.#pending?.url;
  getZoomFactor = () => this.zoomFactor;
  isDevToolsOpen = () => this.devToolsOpen;
  collectCallStack = async () => this.callStack;
  /**
   * Made up from the page's id: page 1 has process 1001, whichever frame is asked for.
   */
  processId = async (_frameId?: string): Promise<number | null> => 1000 + this.id;
  frames = (): Frame[] => [{ id: 'main', parentId: null, name: '', url: this.url }, ...this.subFrames];

  async load(url: string): Promise<void> {
    this.loads.push(url);
    // A fresh object for each load, compared by identity below. If a second load starts before the
    // first resumes, the first leaves the second's pending address alone, even when both addresses
    // are equal.
    const load = (this.#pending = { url });
    // Gives callers a moment in which `getPendingUrl` answers with the address, as it would during
    // a real load.
    await Promise.resolve();
    if (this.#pending === load) this.#pending = undefined;
    const failure = this.failureOf(url);
    if (!failure) return this.#arrive(url);
    // A failed load keeps the old address and document. The event goes out before the promise
    // rejects.
    this.emit('load-failed', { ...failure, url, isMainFrame: true });
    throw new Error(`${failure.desc} loading ${url}`);
  }

  /** The page itself leaves for an address; tells whether it was let. */
  navigateItself(url: string): boolean {
    let allowed = true;
    // The decision is read as soon as `emit` returns, so a listener must call `preventDefault`
    // synchronously; a later call changes nothing.
    this.emit('will-navigate', url, { preventDefault: () => (allowed = false) });
    if (allowed) this.#arrive(url);
    return allowed;
  }

  reload(): void {
    this.reloads++;
    this.#arrive(this.url);
  }

  setZoomFactor(factor: number): void {
    this.zoomFactor = factor;
  }

  repaint(): void {
    this.repaints++;
  }

  async insertCss(css: string): Promise<void> {
    this.insertedCss.push(css);
  }

  openDevTools(): Outcome {
    this.devToolsOpen = true;
    return 'done';
  }

  async evaluate<Result>(expression: string): Promise<Result> {
    return (await this.answerScript(expression)) as Result;
  }

  receive(channel: string, args: unknown[]): void {
    this.received.push({ channel, args });
    // Cloned again for the page, so a listener that edits its arguments does not alter the entry
    // in `received`.
    queueMicrotask(() => this.#incoming.emit(channel, ...structuredClone(args)));
  }

  /** The page's half of the runtime, to run a bridge script on. */
  connect(argv: string[] = []): PageRuntime {
    // Captured once: what this script sends after a navigation still names the old document as its
    // sender.
    const { document } = this;
    return {
      argv,
      send: (channel, ...args) => {
        // Copied at the call, so changes that the page makes to its arguments before delivery do
        // not show.
        const copy = structuredClone(args);
        queueMicrotask(() => this.messages.deliver(document, channel, ...copy));
      },
      sendSync: (channel, ...args) =>
        structuredClone(this.messages.answer(document, channel, ...structuredClone(args))),
      // The arguments are cloned within the call, so uncloneable ones throw at once. A missing or
      // failing handler, or an uncloneable result, rejects the promise.
      invoke: (channel, ...args) =>
        Promise.resolve(structuredClone(args))
          .then((copy) => this.messages.answer(document, channel, ...copy))
          .then((result) => structuredClone(result)),
      on: (channel, listener) => {
        const subscription = this.#incoming.on(channel, listener);
        return () => dispose(subscription);
      },
      exposeGlobal: (name, value) => (this.globals[name] = value),
      setZoomFactor: (factor) => this.setZoomFactor(factor),
      raiseInPage: (error) =>
        void this.failures.emit('error', {
          message: String(error),
          stack: '',
          filename: '',
          lineno: 0,
          colno: 0,
        }),
      onPageError: (listener) => this.failures.on('error', listener),
      onUnhandledRejection: (listener) => this.failures.on('rejection', listener),
    };
  }

  #arrive(url: string): void {
    if (this.destroyed) return;
    this.url = url;
    // The callbacks of the old document run here, while `document` still points to it but `url` is
    // already the new one. Ending it again after a crash does nothing.
    this.document.end();
    this.document = new PageDocument(this);
    // Cuts off the old document's bridge script. It must come before `navigated`, whose listeners
    // may connect a script for the new document.
    this.#incoming.removeAllListeners();
    this.emit('navigated', url);
    this.emit('dom-ready');
    this.emit('load-finished');
  }
}
