import { dispose } from '@corvantile/framework/disposable';
import type { Rect } from '@corvantile/framework/geometry';
import type { Outcome } from '../../outcome';
import type { PageDocument } from '../../page-document';
import type { Frame, GoneDetails, Page, PageEvents } from '../../page.types';
import type { BrowserSupervisor } from '../browser/browser-supervisor';
import { HostEmitter } from '../host-emitter';
import type { BridgeHost, BridgeScript } from './bridge-line';
import { Navigation } from './navigation';
import { BrowserPageDebugger } from './page-debugger';
import { PageTarget } from './page-target';
import type { PageView } from './page-view';

export interface PageHost extends BridgeHost {
  readonly supervisor: BrowserSupervisor;
}

/** What a page needs of the window around it. */
export interface PageFrame {
  readonly view: PageView;
  readonly bridgeScript: BridgeScript | undefined;
  getBounds(): Rect;
  /** The browser has opened its window; `undefined` when it has died with it. */
  onTarget(target: PageTarget | undefined): void;
  /** What must be done while the page is still blank. */
  prepare(target: PageTarget): Promise<void>;
  /** What must be done before each `load`. */
  beforeLoad?(target: PageTarget, url: string): Promise<void>;
  /** For a page whose own browser cannot show them. */
  readonly showDevTools?: (target: PageTarget) => Promise<void>;
  onClosedByUser(): void;
}

let lastPageId = 0;

export class BrowserPage extends HostEmitter<PageEvents> implements Page {
  readonly id = ++lastPageId;
  readonly debugger = new BrowserPageDebugger(async () => {
    const target = await this.#open();
    const session = await target.browser.attach(target.id);
    // A session that leaves takes every session's background colour along.
    session.onClose(() => this.#frame.view.redraw());
    return session;
  });
  readonly navigation: Navigation;
  readonly #host: PageHost;
  readonly #frame: PageFrame;
  readonly #browserHold: Disposable;
  #opening: Promise<PageTarget> | undefined;
  #target: PageTarget | undefined;
  #isDestroyed = false;

  constructor(host: PageHost, frame: PageFrame) {
    super();
    this.#host = host;
    this.#frame = frame;
    this.navigation = new Navigation(this, frame.bridgeScript?.scope);
    this.#browserHold = host.supervisor.hold();
    // A failure is told as `process-gone`.
    this.#open().catch(() => {});
  }

  /** Also the id of its main frame. */
  get targetId(): string | undefined {
    return this.#target?.id;
  }

  get document(): PageDocument | undefined {
    return this.#target?.bridge?.document;
  }

  isDestroyed(): boolean {
    return this.#isDestroyed;
  }

  getUrl(): string {
    return this.navigation.url;
  }

  getPendingUrl(): string | undefined {
    return this.navigation.pendingUrl;
  }

  isNavigating(): boolean {
    return this.navigation.isUnderWay;
  }

  mayBeSilent(): boolean {
    const isHeldByUser = this.#target?.scripts.isHeldByUser ?? false;
    return isHeldByUser || this.isDevToolsOpen() || this.navigation.isAwaitingServer;
  }

  load(url: string): Promise<void> {
    return this.navigation.load(url, async () => {
      const target = await this.#open();
      await this.#frame.beforeLoad?.(target, url);
      return target.session;
    });
  }

  reload(): void {
    const { url, destination } = this.navigation;
    if (this.#target && url && url === destination) this.#target.session.post('Page.reload');
    else if (destination) this.load(destination).catch(() => {});
  }

  getZoomFactor(): number {
    return this.#frame.view.zoomFactor;
  }

  setZoomFactor(zoomFactor: number): void {
    if (Number.isFinite(zoomFactor) && zoomFactor > 0) this.#frame.view.update({ zoomFactor });
  }

  /** The browser repaints a window that comes back by itself. */
  repaint(): void {}

  async insertCss(css: string): Promise<void> {
    // An adopted sheet comes after the page's own, and no content security policy forbids it.
    await this.evaluate(`{
      const sheet = new CSSStyleSheet();
      sheet.replaceSync(${JSON.stringify(css)});
      void document.adoptedStyleSheets.push(sheet);
    }`);
  }

  openDevTools(): Outcome {
    this.#open().then(
      (target) => target.openDevTools(this.#frame.showDevTools),
      () => {},
    );
    return 'done';
  }

  isDevToolsOpen(): boolean {
    return this.#target?.isDevToolsOpen ?? false;
  }

  async evaluate<Result = unknown>(expression: string): Promise<Result> {
    const target = await this.#open();
    if (target.isCrashed) throw new Error('the page has crashed');
    return target.session.evaluate<Result>(expression);
  }

  async collectCallStack(): Promise<string | null> {
    return (await this.#target?.scripts.collectCallStack()) ?? null;
  }

  frames(): Frame[] {
    return this.#target?.frames.all() ?? [];
  }

  async processId(frameId?: string): Promise<number | null> {
    return (await this.#target?.processId(frameId)) ?? null;
  }

  /** Like `destroy`, but its document hears of it first and cannot object. */
  close(): void {
    this.#end((target) => target.dismiss());
  }

  /** Settles when the browser has let go of the page, and so has passed on its last words. */
  gone(): Promise<void> {
    const session = this.#target?.session;
    return session ? new Promise((resolve) => session.onClose(resolve)) : Promise.resolve();
  }

  destroy(): void {
    this.#end((target) => target.close());
  }

  #end(endTarget: (target: PageTarget) => void): void {
    this.#isDestroyed = true;
    this.navigation.abandon();
    this.debugger.detach();
    if (this.#target) endTarget(this.#target);
    this.#target = undefined;
    dispose(this.#browserHold);
    this.emit('destroyed');
    this.removeAllListeners();
  }

  #open(): Promise<PageTarget> {
    if (this.#isDestroyed) return Promise.reject(new Error('Object has been destroyed'));
    return (this.#opening ??= this.#openTarget().catch((error: unknown) => {
      this.#opening = undefined;
      this.#onGone({ reason: 'launch-failed', exitCode: -1, error: String(error), isWindowGone: true });
      throw error;
    }));
  }

  async #openTarget(): Promise<PageTarget> {
    const browser = await this.#host.supervisor.browser();
    const target = new PageTarget(browser, await browser.openWindow(this.#frame.getBounds()), {
      page: this,
      navigation: this.navigation,
      bridgeScript: this.#frame.bridgeScript,
      host: this.#host,
      onGone: (details) => this.#onGone(details),
    });
    this.#frame.view.follow(target.session);
    const running = target.run();
    if (this.#isDestroyed) {
      target.close();
    } else {
      this.#target = target;
      target.session.onClose(() => this.#onTargetClosed(target));
      this.#frame.onTarget(target);
    }
    await running;
    await this.#frame.prepare(target);
    return target;
  }

  #onTargetClosed({ browser }: PageTarget): void {
    if (this.#isDestroyed) return;
    if (!browser.root.isClosed) return this.#frame.onClosedByUser();
    // To the app, a browser that dies is a crash of every page; a reload brings the window back.
    this.#target = this.#opening = undefined;
    this.#frame.onTarget(undefined);
    this.#onGone({ reason: 'crashed', exitCode: -1, isWindowGone: true });
  }

  #onGone(details: GoneDetails): void {
    this.navigation.abandon();
    this.debugger.detach();
    this.emit('process-gone', details);
  }
}
