/*
 * Models one visible window of the app between three parties: the app's calls, the page inside and
 * the browser's real window. Calls change private fields and end in `#update`, which informs the
 * view and nudges the driver; the driver then reads the wanted placement through `wish`. What the
 * driver sees comes back through `#adopt` and takes the same path through `#change`, which emits
 * the events. There is a driver only while the page has a target, so before that the state is
 * merely kept, and `#drive` applies it later.
 */
import { centerIn, type Rect, type Size } from '@corvantile/framework/geometry';
import type { TaskbarIdentity } from '../../../system/native/native-calls.types';
import { hwndFromNativeWindowHandle } from '../../../system/native/window-handle';
import type { System } from '../../../system/system.types';
import type { Displays } from '../../displays.types';
import type { Outcome } from '../../outcome';
import type { AppWindow, WindowEvents, WindowOptions } from '../../window.types';
import type { BrowserDisplays } from '../browser-displays';
import { HostEmitter } from '../host-emitter';
import type { BridgeScript } from '../pages/bridge-line';
import { BrowserPage, type PageHost } from '../pages/browser-page';
import type { PageTarget } from '../pages/page-target';
import { PageView } from '../pages/page-view';
import { findNativeHandle } from './native-handle';
import { type Placement, WindowDriver } from './window-driver';

const TRANSPARENT = '#00000000';

export interface WindowHost extends PageHost {
  readonly displays: Displays & Pick<BrowserDisplays, 'refresh'>;
  readonly hasScreen: boolean;
  readonly system: System;
  /**
   * Can be set after the host was made; a window reads it once, when its page is prepared.
   */
  taskbarIdentity?: TaskbarIdentity;
}

/** Keeps the state that the app has asked for and answers from it; what the browser reports back corrects it. */
export class BrowserWindow extends HostEmitter<WindowEvents> implements AppWindow {
  readonly page: BrowserPage;
  readonly #host: WindowHost;
  readonly #options: WindowOptions;
  readonly #view = new PageView();
  #driver: WindowDriver | undefined;
  /**
   * The bounds outside of maximising. They are kept while the window is maximised, so that
   * `unmaximize` can return to them.
   */
  #normal: Rect;
  /** Present while maximised. */
  #maximized: Rect | undefined;
  #minSize: Size | undefined;
  #nativeHandle: Uint8Array = new Uint8Array();
  #isShown = false;
  #isMinimized = false;
  /**
   * A wish for one time: `#update` clears it once a driver has got it, and until there is one it
   * waits.
   */
  #wantsFocus = false;

  constructor(options: WindowOptions, bridgeScript: BridgeScript | undefined, host: WindowHost) {
    super();
    this.#host = host;
    this.#options = options;
    // Must be set before `#limited` runs below, which reads it.
    this.#minSize = options.minSize;
    this.#normal = this.#limited({
      ...(options.position ?? centerIn(host.displays.primary().workArea, options.size)),
      ...options.size,
    });
    this.#view.update({ background: options.transparent ? TRANSPARENT : options.backgroundColor });
    this.page = new BrowserPage(host, {
      view: this.#view,
      bridgeScript,
      getBounds: () => this.#normal,
      onTarget: (target) => this.#drive(target),
      prepare: async ({ session }) => {
        // The handle has to be stored first, as `#identify` reads it from the field.
        this.#nativeHandle = await findNativeHandle(host.system, session);
        this.#identify();
      },
      onClosedByUser: () => this.close(),
    });
    this.page.on('unresponsive', () => this.emit('unresponsive'));
  }

  show(): void {
    this.showInactive();
    // Set after `showInactive`, which asks for no focus itself; the second `#update` carries the
    // wish to the driver.
    this.#wantsFocus = true;
    this.#update();
  }

  showInactive(): void {
    this.#alive().#isShown = true;
    this.#update();
    this.#unminimize();
  }

  hide(): void {
    this.#alive().#isShown = false;
    this.#update();
  }

  minimize(): void {
    this.#alive().#isMinimized = true;
    this.#update();
  }

  restore(): void {
    // Only a window that was minimised takes the focus, and a wish still waiting is kept.
    this.#wantsFocus ||= this.isMinimized();
    this.#unminimize();
  }

  maximize(): void {
    if (!this.isMaximized()) this.#change(this.#normal, this.#workArea(this.#normal));
  }

  unmaximize(): void {
    if (this.isMaximized()) this.#change(this.#normal, undefined);
  }

  close(): void {
    // A listener may destroy the window here; `#end` then finds it destroyed and does nothing.
    this.#alive().emit('close');
    this.#end(() => this.page.close());
  }

  destroy(): void {
    // Emits no `close` and, unlike `close`, does not throw on a window already destroyed.
    this.#end(() => this.page.destroy());
  }

  isDestroyed(): boolean {
    return this.page.isDestroyed();
  }

  isVisible(): boolean {
    return this.#alive().#isShown && !this.#isMinimized;
  }

  isMinimized(): boolean {
    return this.#alive().#isMinimized;
  }

  isMaximized(): boolean {
    return this.#alive().#maximized !== undefined;
  }

  getBounds(): Rect {
    // A copy, so that a caller who changes it leaves the window's state alone.
    return { ...(this.#alive().#maximized ?? this.#normal) };
  }

  getNormalBounds(): Rect {
    return { ...this.#alive().#normal };
  }

  setBounds(bounds: Partial<Rect>): void {
    const { x, y, width, height } = this.getNormalBounds();
    const normal = this.#limited({
      x: bounds.x ?? x,
      y: bounds.y ?? y,
      width: bounds.width ?? width,
      height: bounds.height ?? height,
    });
    // A maximised window stays so, but its new normal bounds may lie on another display, whose
    // work area it then fills.
    this.#change(normal, this.#maximized && this.#workArea(normal));
  }

  setMinimumSize(size: Size): void {
    // Holds from the next change of bounds on; the present size is not touched.
    this.#alive().#minSize = size;
  }

  setBackgroundColor(color: string): void {
    this.#alive().#view.update({ background: color });
  }

  // A browser gives no say over focus and stacking.

  isAlwaysOnTop(): boolean {
    return false;
  }

  setAlwaysOnTop(onTop: boolean): Outcome {
    return onTop ? 'unsupported' : 'done';
  }

  setFocusable(focusable: boolean): Outcome {
    return focusable ? 'done' : 'unsupported';
  }

  /** Known once the browser has opened its window. */
  getNativeHandle(): Uint8Array {
    return this.#alive().#nativeHandle;
  }

  /** For stories: the user drags the window or its edge. */
  async playDrag(bounds: Partial<Rect>): Promise<void> {
    if (!this.#driver) throw new Error('the window is not open yet');
    await this.#driver.playDrag({ ...this.#normal, ...bounds });
  }

  /** A browser cannot hide a window, so a hidden one is minimised wherever somebody could see it. */
  get #isPutAway(): boolean {
    return this.#isMinimized || (!this.#isShown && this.#host.hasScreen);
  }

  #unminimize(): void {
    if (!this.isMinimized()) return;
    // Cleared before `#update`, since the driver's wish is computed from it.
    this.#isMinimized = false;
    this.#update();
    this.emit('restore');
  }

  /** Tells the taskbar whose window this is, or it would pass for the browser's. A failure must not keep it closed. */
  #identify(): void {
    const handle = hwndFromNativeWindowHandle(this.#nativeHandle);
    const { system, taskbarIdentity } = this.#host;
    if (!handle || !taskbarIdentity) return;
    const { icon } = this.#options;
    system.native.setTaskbarIdentity(handle, { ...taskbarIdentity, icon }).catch(() => {});
  }

  #showWithoutFocus(): boolean {
    const handle = hwndFromNativeWindowHandle(this.#nativeHandle);
    if (handle) this.#host.system.native.showWithoutFocus(handle);
    return handle !== 0;
  }

  #drive(target: PageTarget | undefined): void {
    this.#driver =
      target &&
      new WindowDriver(target, {
        // A function, so the driver gets the state as it is when it asks. Being put away outranks
        // being maximised, and the bounds are the normal ones in either case.
        wish: () => ({
          bounds: this.#normal,
          state: this.#isPutAway ? 'minimized' : this.#maximized ? 'maximized' : 'normal',
        }),
        // A report that comes after the end is dropped, because the getters used in `#adopt` would
        // throw.
        onSeen: (seen, isByUser) => this.isDestroyed() || this.#adopt(seen, isByUser),
        refreshDisplays: () => this.#host.displays.refresh(target.session.root),
        showWithoutFocus: () => this.#showWithoutFocus(),
      });
    this.#update();
  }

  #update(): void {
    const bounds = this.#maximized ?? this.#normal;
    const { scaleFactor } = this.#host.displays.matching(bounds);
    this.#view.update({ scaleFactor, size: this.#isPutAway ? bounds : undefined });
    // Leaves before the focus wish is cleared, so `show` on a window not yet open is not
    // forgotten.
    if (!this.#driver) return;
    this.#driver.update({ focus: this.#wantsFocus });
    this.#wantsFocus = false;
  }

  #adopt({ bounds, state }: Placement, isByUser: boolean): void {
    if (state === 'minimized') {
      // Counts as minimised by the user only if the window was not put away already. A hidden
      // window is minimised by this class itself, and must come back from `show` without a
      // `restore` event.
      this.#isMinimized ||= !this.#isPutAway;
    } else if (this.#isPutAway) {
      // The window is seen open though it should be away, so somebody has brought it back: it now
      // counts as shown and, if it was minimised, `restore` is emitted.
      this.showInactive();
    } else if (state === 'maximized') {
      // Equal bounds are merely the echo of the last wish; passing over them keeps reports and
      // updates from chasing each other.
      if (!isSame(bounds, this.#maximized)) this.#change(this.#normal, bounds);
    } else if (this.#maximized) {
      this.#change(bounds, undefined);
    } else if (!isSame(bounds, this.#normal)) {
      if (isByUser) this.#adoptDrag(bounds);
      else this.#change(bounds, undefined);
    }
  }

  #adoptDrag(bounds: Rect): void {
    // With `resizable` false the dragged size is ignored. Normal bounds of 800 by 600 at 0, 0 seen
    // as 900 by 600 at 50, 50 become 800 by 600 at 50, 50: `will-move` is emitted and
    // `will-resize` is not.
    const { width, height } = this.#options.resizable === false ? this.#normal : bounds;
    const allowed = this.#limited({ ...bounds, width, height });
    if (hasMoved(allowed, this.#normal)) this.emit('will-move');
    if (hasResized(allowed, this.#normal)) this.emit('will-resize');
    // A listener of the two events may have destroyed the window.
    if (!this.isDestroyed()) this.#change(allowed, undefined);
  }

  /**
   * Sets both bounds at once and emits only after the update, so listeners find the new state. The
   * comparison uses the bounds in force: new normal bounds under a maximised window on the same
   * display emit neither `move` nor `resize`.
   */
  #change(normal: Rect, maximized: Rect | undefined): void {
    const before = this.getBounds();
    const wasMaximized = this.isMaximized();
    this.#normal = normal;
    this.#maximized = maximized;
    this.#update();
    const after = this.getBounds();
    if (wasMaximized !== this.isMaximized()) this.emit(wasMaximized ? 'unmaximize' : 'maximize');
    if (hasMoved(before, after)) this.emit('move');
    if (hasResized(before, after)) this.emit('resize');
  }

  #limited({ x, y, width, height }: Rect): Rect {
    const { maxSize } = this.#options;
    // An absent limit falls back to 1 or infinity. The minimum is applied last and wins a
    // conflict: 350 with a minimum of 400 and a maximum of 300 gives 400.
    const within = (value: number, min = 1, max = Infinity) =>
      Math.round(Math.max(min, Math.min(value, max)));
    return {
      x: Math.round(x),
      y: Math.round(y),
      width: within(width, this.#minSize?.width, maxSize?.width),
      height: within(height, this.#minSize?.height, maxSize?.height),
    };
  }

  #workArea(bounds: Rect): Rect {
    return this.#host.displays.matching(bounds).workArea;
  }

  #end(endPage: () => void): void {
    if (this.isDestroyed()) return;
    // Dropped first, so that no later update reaches the driver of a page that is ending.
    this.#driver = undefined;
    endPage();
    this.emit('closed');
    // Only after `closed`, or nobody would hear it.
    this.removeAllListeners();
  }

  /**
   * Returns the window itself, so that a method can check and go on to a private field in one
   * expression.
   */
  #alive(): this {
    if (this.isDestroyed()) throw new Error('Object has been destroyed');
    return this;
  }
}

const hasMoved = (a: Rect, b: Rect) => a.x !== b.x || a.y !== b.y;
const hasResized = (a: Rect, b: Rect) => a.width !== b.width || a.height !== b.height;
const isSame = (a: Rect, b: Rect | undefined) => b !== undefined && !hasMoved(a, b) && !hasResized(a, b);
