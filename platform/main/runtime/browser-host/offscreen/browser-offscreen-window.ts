/*
 * Presents a page of the second browser as a window with bounds, visibility and a lifetime. Size
 * and background go to the page through one `PageView`, while the position and the shown state are
 * just kept here, and a change of visibility is passed on as the view's 'changed' event. The first
 * browser is held from construction until `#end`, and it supplies the cookies before a load and
 * the place for developer tools. `close` and `destroy` differ in the 'close' event and in how they
 * end the page, then share `#end`.
 */
import { dispose } from '@corvantile/framework/disposable';
import { type Rect, roundRect } from '@corvantile/framework/geometry';
import type { OffscreenWindow } from '../../offscreen.types';
import type { Outcome } from '../../outcome';
import type { WindowEvents, WindowOptions } from '../../window.types';
import type { BrowserSupervisor } from '../browser/browser-supervisor';
import { HostEmitter } from '../host-emitter';
import type { BridgeHost, BridgeScript } from '../pages/bridge-line';
import { BrowserPage } from '../pages/browser-page';
import { PageView } from '../pages/page-view';
import { copyCookies } from '../web/browser-cookies';
import { BrowserOffscreenView } from './browser-offscreen-view';
import { showRelayedDevTools } from './relayed-dev-tools';

/** The page's size is emulated. A real window of that size would be drawn as well, for nobody. */
const REAL_BOUNDS: Rect = { x: 0, y: 0, width: 100, height: 100 };

export interface OffscreenHost extends BridgeHost {
  /** Runs the first browser, whose windows the user sees. */
  readonly supervisor: BrowserSupervisor;
  /**
   * Runs the browser that the page lives in. It takes the place of `supervisor` in the host given
   * to `BrowserPage`.
   */
  readonly offscreenSupervisor: BrowserSupervisor;
}

/** A page of the second browser on a transparent ground. It is either shown or hidden; there is nothing else to be. */
export class BrowserOffscreenWindow extends HostEmitter<WindowEvents> implements OffscreenWindow {
  readonly page: BrowserPage;
  readonly view: BrowserOffscreenView;
  readonly #layout = new PageView();
  /** Only the first browser tells of displays. */
  readonly #firstBrowser: Disposable;
  #bounds: Rect;
  #isShown = false;

  constructor(options: WindowOptions, bridgeScript: BridgeScript | undefined, host: OffscreenHost) {
    super();
    const { supervisor: first, offscreenSupervisor } = host;
    this.#firstBrowser = first.hold();
    this.#bounds = { x: 0, y: 0, ...options.position, ...options.size };
    this.#layout.update({ background: '#00000000', size: options.size, isOffscreen: true });
    this.page = new BrowserPage(
      { ...host, supervisor: offscreenSupervisor },
      {
        view: this.#layout,
        bridgeScript,
        getBounds: () => REAL_BOUNDS,
        // Reads `this.view` when called, not when defined. The view needs the page and is assigned
        // after it, so a target must not be reported while the page is being constructed.
        onTarget: (target) => this.view.follow(target?.session),
        prepare: async () => {},
        beforeLoad: ({ browser }, url) => copyCookies(url, first, browser),
        showDevTools: async (target) =>
          // A session that leaves takes every session's background colour along.
          showRelayedDevTools(target, await first.browser()).finally(() => this.#layout.redraw()),
        onClosedByUser: () => this.close(),
      },
    );
    this.view = new BrowserOffscreenView(this.page);
    this.page.on('unresponsive', () => this.emit('unresponsive'));
  }

  show(): void {
    this.#setShown(true);
  }

  showInactive(): void {
    this.#setShown(true);
  }

  hide(): void {
    this.#setShown(false);
  }

  minimize(): void {
    this.#setShown(false);
  }

  /**
   * Throws on a window that has ended, where `destroy` does nothing. If a listener of 'close'
   * destroys the window, `#end` returns early and 'closed' is not emitted twice.
   */
  close(): void {
    this.#alive().emit('close');
    this.#end(() => this.page.close());
  }

  destroy(): void {
    this.#end(() => this.page.destroy());
  }

  isDestroyed(): boolean {
    return this.page.isDestroyed();
  }

  isVisible(): boolean {
    return this.#alive().#isShown;
  }

  getBounds(): Rect {
    return { ...this.#alive().#bounds };
  }

  getNormalBounds(): Rect {
    return this.getBounds();
  }

  /**
   * Fields left out keep their value. With bounds of 300 by 150, a width of 0 is reported by
   * `getBounds` as 0, but the page is laid out 1 by 150.
   */
  setBounds(bounds: Partial<Rect>): void {
    const { width, height } = (this.#bounds = roundRect({ ...this.getBounds(), ...bounds }));
    this.#layout.update({ size: { width: Math.max(width, 1), height: Math.max(height, 1) } });
  }

  setBackgroundColor(color: string): void {
    this.#alive().#layout.update({ background: color });
  }

  // What only a window on a desktop can do or be.

  isMinimized = () => false;
  isMaximized = () => false;
  isAlwaysOnTop = () => true;
  getNativeHandle = () => new Uint8Array();
  blur = (): Outcome => 'done';
  /**
   * The window counts as on top and not focusable, so asking for that is 'done' and asking for the
   * opposite is 'unsupported'.
   */
  setAlwaysOnTop = (onTop: boolean): Outcome => (onTop ? 'done' : 'unsupported');
  setFocusable = (focusable: boolean): Outcome => (focusable ? 'unsupported' : 'done');
  maximize(): void {}
  unmaximize(): void {}
  restore(): void {}
  setMinimumSize(): void {}

  #setShown(isShown: boolean): void {
    this.#alive().#isShown = isShown;
    this.view.emit('changed');
  }

  #end(endPage: () => void): void {
    if (this.isDestroyed()) return;
    endPage();
    dispose(this.#firstBrowser);
    this.emit('closed');
    // Must follow the emit above, or nobody would hear 'closed'.
    this.removeAllListeners();
  }

  #alive(): this {
    if (this.isDestroyed()) throw new Error('Object has been destroyed');
    return this;
  }
}
