/*
 * Sizes, moves and fits open windows, which it looks up by key in the shared context; a key
 * without a window ends the call early. When a display comes or goes, the web app's windows get a
 * new minimum size and each window is handed to the context's `displaced`, a maximised one only
 * after it has left that state. A move to another display runs through changePositionByAnchor,
 * which sets the position and then the size again. A maximised window repeats those steps on a
 * timer, and dispose ends both the timers and the display watches.
 */
import { DesktopWindowTypeElectron } from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import type { DisplayInfo } from '@corvantile/corv-shared/desktop/types/display';
import { dispose } from '@corvantile/framework/disposable';
import { centerOf, overlapArea, type Rect, type Size } from '@corvantile/framework/geometry';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { hwndFromNativeWindowHandle } from '@corvantile/platform/system/native/window-handle';
import { getDisplayByRect } from '../../utils/displays';
import { getMinWindowSize, getOptimalWindowSize } from '../../utils/window';
import { convertDisplay } from '../displays-service/displays-service.utils';
import { MAIN_WINDOW_PLACED_BY_USER_STORE_KEY } from './stored-bounds';
import type { WindowsContext } from './windows-context';
import { attempt, logger } from './windows-log';
import type { Anchor, WindowPlacement } from './windows-manager-service.types';
import {
  clampInto,
  isSizeWithinDpiRoundingTolerance,
  positionAtAnchor,
  smallestWorkArea,
} from './windows-manager-service.utils';

/**
 * The first attempt runs at once, so five attempts mean four waits of 50 ms: a move is settled
 * after 200 ms at the latest.
 */
const MOVE_ATTEMPTS = 5;
const MOVE_RETRY_MS = 50;

/** The half of the windows manager that sizes and moves windows. */
export abstract class WindowPlacementImpl implements WindowPlacement, Disposable {
  readonly #context: WindowsContext;
  /**
   * Holds at most one waiting retry for a key. A new move disposes the old retry first, or two
   * targets would pull at the same window.
   */
  readonly #moveRetries = new Map<string, Disposable>();
  readonly #displayWatches: Disposable[];

  constructor(context: WindowsContext) {
    this.#context = context;
    this.#displayWatches = (['added', 'removed'] as const).map((change) =>
      context.runtime.displays.on(change, () => this.#fitOpenWindows()),
    );
  }

  /**
   * Gives adjustWindowSizeToDefaultSize its window when the caller names none; null makes that
   * call do nothing.
   */
  abstract findVisibleWEBWindow(): string | null;

  /**
   * Measured against the full bounds, taskbar included. Any overlap is enough, but a rectangle
   * that merely touches an edge has an area of 0 and does not count.
   */
  isVisibleOnAnyDisplay(rect: Rect): boolean {
    return this.#context.runtime.displays.all().some(({ bounds }) => overlapArea(bounds, rect) > 0);
  }

  isMainWindowPlacedByUser(): boolean {
    return this.#context.store.get(MAIN_WINDOW_PLACED_BY_USER_STORE_KEY) === true;
  }

  /**
   * The minimum follows the smallest work area of all displays, so that it fits on whichever one
   * the window is moved to. With two displays of 1920 by 1080 it is 1540 by 720; if one of them is
   * 1366 by 768 instead, it drops to 1366 by 720.
   */
  applyWindowMinSize(key: string): void {
    const window = this.#context.windows.get(key);
    if (!window) return logger.warn(`there are no window for ${key}`);
    attempt(`Unable to set minimum window size ${key}`, () => {
      const minimum = getMinWindowSize(smallestWorkArea(this.#context.runtime.displays));
      logger.info('set minimum window size', key, minimum);
      window.setMinimumSize(minimum);
      // A window below the new minimum is enlarged here: 1400 by 700 becomes 1540 by 720. A
      // maximised one gets the limit but no new bounds.
      const grown = !window.isMaximized() && grownTo(window.getBounds(), minimum);
      if (grown) window.setBounds(grown);
    });
  }

  ensureMinSize(key: string): void {
    const window = this.#context.windows.get(key);
    if (!window || !this.#showsWebApp(key)) return;
    // Has to be read before the minimum is applied, since the comparison below tells by it whether
    // the window has grown. One that was large enough is not moved, even if it is partly off the
    // screen.
    const before = window.getBounds();
    this.applyWindowMinSize(key);
    if (isNormal(window) && grownTo(before, window.getBounds())) this.#keepInWorkArea(window);
  }

  adjustWindowSizeToDefaultSize(key = this.findVisibleWEBWindow()): void {
    const window = key && this.#context.windows.get(key);
    if (!window) return;
    attempt('Unable to adjustWindowSizeToDefaultSize', () => {
      if (!isNormal(window)) return;
      const bounds = window.getBounds();
      const grown = grownTo(bounds, getOptimalWindowSize(this.#context.runtime.displays.nearestTo(bounds)));
      if (!grown) return;
      logger.info('grow main window to default size', { key, ...grown });
      window.setBounds(grown);
      this.#keepInWorkArea(window);
    });
  }

  getWindowRect(key: string): Rect | null {
    const failureText = `unable to getWindowRect for window ${key}:`;
    return this.#context.windows.ifOpen(key, failureText, (window) => window.getBounds()) ?? null;
  }

  /**
   * Fractions are rounded, so 277.5 becomes 278. Width and height are left out, and the size stays
   * as it is.
   */
  changePosition(key: string, left: number, top: number): void {
    this.#context.windows.ifOpen(key, `unable to changePosition for window ${key}:`, (window) =>
      window.setBounds({ x: Math.round(left), y: Math.round(top) }),
    );
  }

  /**
   * A dimension that is not given keeps its current value. A difference within the rounding of
   * scaled displays is ignored, so asking again for the same size moves nothing.
   */
  changeSize(key: string, size: Partial<Size>): void {
    logger.info(`changeSize ${key}`, { key, size });
    const window = this.#context.windows.expected(key);
    if (!window) return;
    attempt('unable to changeSize window:', () => {
      const current = window.getBounds();
      const wanted = { width: size.width ?? current.width, height: size.height ?? current.height };
      if (!isSizeWithinDpiRoundingTolerance(current, wanted)) window.setBounds(wanted);
    });
  }

  changePositionByAnchor(key: string, target?: Rect | null, anchor: Anchor = 'leftTop'): void {
    const window = this.#context.windows.expected(key);
    if (!window) return;
    attempt('unable to changePositionByAnchor window:', () => {
      const area = target ?? this.#context.displays.getDisplayForWindow(window);
      // Read before the move, because changeSize puts this size back afterwards. For a maximised
      // window these are the bounds it returns to, not those that fill the screen.
      const bounds = window.getNormalBounds();
      logger.info('change position by anchor', { key, scale: 1, target: area, anchor, bounds });
      // Only `leftTop` needs no size. Centring a window of width 0 would put its corner in the
      // middle of the area.
      const isEmpty = anchor !== 'leftTop' && !(bounds.width && bounds.height);
      if (isEmpty) logger.error(`Unable to get window bounds with key ${key}, fallback to leftTop position`);
      const position = positionAtAnchor(area, bounds, isEmpty ? 'leftTop' : anchor);
      logger.info('change position by anchor, position calculated', { key, position });
      this.changePosition(key, position.x, position.y);
      // A move to a display of another scale changes the size.
      this.changeSize(key, { width: bounds.width, height: bounds.height });
    });
  }

  /**
   * True means that the move has begun, not that the window has arrived: a maximised one may still
   * be waiting for a retry, and a minimised one is merely restored. An unknown display, a missing
   * window or an error gives false.
   */
  moveToDisplay(key: string, handle: number, anchor: Anchor = 'center'): boolean {
    logger.info(`moveToDisplay ${key}`, { handle, anchor });
    const target = this.#context.displays.getDisplays().find((display) => display.handle === handle);
    if (!target) {
      logger.error(`Unable to find display with handle id ${handle}`);
      return false;
    }
    return attempt('unable to moveToDisplay:', () => this.#moveToTargetDisplay(key, target, anchor)) ?? false;
  }

  /**
   * Goes by the larger part of the window, whereas isWindowBelongsScreenByHandleId asks
   * getDisplayForWindow. The two can disagree about a window that lies across two displays.
   */
  getWindowDisplayId(key: string): DisplayInfo | null {
    const window = this.#context.windows.expected(key);
    const { displays } = this.#context.runtime;
    return window ? convertDisplay(displays, getDisplayByRect(displays, window.getBounds())) : null;
  }

  isWindowBelongsScreenByHandleId(key: string, handle: number): boolean {
    logger.info(`isWindowBelongsScreenByHandleId ${key}`, { handle });
    const window = this.#context.windows.expected(key);
    if (!window) return false;
    const display = attempt(`unable to isWindowBelongsScreenByHandleId ${key}`, () => {
      logger.info(`checking is window within screen ${key}`, { handle, window: window.getBounds() });
      return this.#context.displays.getDisplayForWindow(window);
    });
    return display?.handle === handle;
  }

  onDragMove(key: string): void {
    const hwnd = hwndFromNativeWindowHandle(this.#context.windows.get(key)?.getNativeHandle());
    if (hwnd) this.#context.native.startSystemDrag(hwnd);
    else logger.error(`unable to get HWND for window ${key}`);
  }

  [Symbol.dispose](): void {
    [...this.#displayWatches, ...this.#moveRetries.values()].forEach(dispose);
  }

  #showsWebApp(key: string): boolean {
    const type = this.#context.manifests.getWindowConfigByKey(key)?.type;
    return type === DesktopWindowTypeElectron.MAIN || type === DesktopWindowTypeElectron.LC;
  }

  #fitOpenWindows(): void {
    for (const [key, window] of this.#context.windows.all()) {
      // The minimum comes first, so that `settle` finds a normal window at the size it will keep.
      if (this.#showsWebApp(key)) this.applyWindowMinSize(key);
      // Windows moves a maximised one itself. The app could not without giving it the focus, which a game may have.
      if (window.isMaximized()) window.once('unmaximize', () => this.#context.displaced.settle(window));
      else this.#context.displaced.settle(window);
    }
  }

  /**
   * A window of 1540 by 720 at 500, 330 in a work area of 1920 by 1040 goes to 380, 320. One that
   * already fits is not touched.
   */
  #keepInWorkArea(window: AppWindow): void {
    const bounds = window.getBounds();
    const { x, y } = clampInto(this.#context.runtime.displays.nearestTo(bounds).workArea, bounds);
    if (x !== bounds.x || y !== bounds.y) this.#context.displaced.shift(window, { x, y });
  }

  #moveToTargetDisplay(key: string, target: DisplayInfo, anchor: Anchor): boolean {
    const window = this.#context.windows.expected(key);
    if (!window) return false;
    logger.info(`moveToTargetDisplay ${key}`, { target, anchor });
    dispose(this.#moveRetries.get(key));
    // A minimised window comes back where it was; the target and the anchor are not used.
    if (window.isMinimized()) {
      logger.info('window is minimized -> restore window');
      window.restore();
      return true;
    }
    if (!window.isVisible()) window.show();
    if (window.isMaximized()) {
      logger.info('window is maximized');
      this.#moveMaximized(key, window, target, anchor, MOVE_ATTEMPTS);
    } else {
      this.changePositionByAnchor(key, target, anchor);
    }
    return true;
  }

  /** Windows takes a moment to leave the maximised state, and ignores moves until then. */
  #moveMaximized(
    key: string,
    window: AppWindow,
    target: DisplayInfo,
    anchor: Anchor,
    attemptsLeft: number,
  ): void {
    // The window may have been closed during the wait; returning here also ends the chain of
    // retries.
    if (window.isDestroyed()) return;
    window.unmaximize();
    this.changePositionByAnchor(key, target, anchor);
    const bounds = window.getBounds();
    // Judged by the centre of the bounds read back after the move, since the move may have been
    // ignored.
    const landed = this.#context.runtime.displays.nearestTo(centerOf(bounds));
    const { x, y, width, height } = target;
    logger.warn('retry to move display', {
      display: { x: landed.bounds.x, y: landed.bounds.y },
      target: { x, y },
      bounds,
    });
    // On arrival the window fills the work area as a normal window; it is not maximised again.
    if (landed.id === target.handle) return window.setBounds(landed.workArea);
    // After the last attempt the target's full rectangle is set without another check, taskbar
    // included: 1080 high where the work area has 1040.
    if (attemptsLeft === 1) return window.setBounds({ x, y, width, height });
    const retry = () => this.#moveMaximized(key, window, target, anchor, attemptsLeft - 1);
    this.#moveRetries.set(key, this.#context.clock.after(MOVE_RETRY_MS, retry));
  }
}

function isNormal(window: AppWindow): boolean {
  return !window.isMaximized() && !window.isMinimized();
}

/** The larger of each dimension; nothing when the size is large enough. */
function grownTo(size: Size, least: Size): Size | undefined {
  // One dimension that is too small is enough: 1800 by 720 against 1540 by 800 gives 1800 by 800,
  // so the result never shrinks a window.
  if (size.width >= least.width && size.height >= least.height) return undefined;
  return { width: Math.max(size.width, least.width), height: Math.max(size.height, least.height) };
}
