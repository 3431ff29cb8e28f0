import type { DisplayInfo } from '@corvantile/corv-shared/desktop/types/display';
import type { Rect, Size } from '@corvantile/framework/geometry';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';

export type Anchor = 'leftTop' | 'center' | 'rightBot';

/** Which windows are open, what they show and which is in front. */
export interface WindowControl {
  /** The main windows of all games share the entry of `CORV_WEB_ROOT`. */
  readonly windowMap: ReadonlyMap<string, AppWindow>;
  /** A destroyed window counts as none. */
  getWindow(key: string): AppWindow | undefined;
  /** The whole address of the window's page. */
  getWindowPath(key: string): string | null;
  isOpened(key: string): boolean;
  /** Open, but neither visible nor minimised. */
  isHidden(key: string): boolean;
  getIsMaximized(key: string): boolean;
  findVisibleWEBWindow(): string | null;
  findVisibleLCWindow(): string | null;

  /** The key under which the main window was last used; `CORV_WEB_ROOT` until a game was chosen. */
  getActiveWindow(): string;
  getActiveGame(): string | null;
  /** Only records the choice, for this run and the next; opens nothing. */
  changeActiveWindowByGame(game: string | null): void;
  updateMainWindow(key: string): void;
  /** Restores the key without focus, unless it is the active one. */
  changeActiveWindow(key: string): void;

  /** Creates the key's window or shows it, and loads its page unless it shows the right one already. */
  restore(key: string, focus?: boolean): void;
  /**
   * For a window that nobody has asked for: no game loses the focus to it. One that is not on the screen comes up once
   * the player is at another window than the game's, has ended the game, or asks for it.
   */
  restoreUnasked(key: string, onShown?: () => void): void;
  /** Like `bringToFront`, but never in front of the game that the player is at, and comes up as `restoreUnasked` has it. */
  bringToFrontUnasked(key: string): void;
  /**
   * Closes a window that only a new one can bring back, as after the death of its browser, if a game runs. It comes
   * back to its page like one that nobody has asked for; one that was minimised, to the taskbar once the game has ended.
   * False if it may be opened anew at once.
   */
  giveWayToGame(window: AppWindow): boolean;
  /** Like `restore`, but the page keeps its place: for one that asks for its own window, or is about to be sent on. */
  reveal(key: string, focus?: boolean): void;
  /** Above every other window for a moment; never reloads. */
  bringToFront(key: string, grabFocus?: boolean): void;
  forceShow(key: string): void;
  /** Puts the window below the one with exactly this title, then restores it with focus. */
  showWindowBehind(key: string, processName?: string, windowTitle?: string): void;
  /** Restores the window without focus, then puts it below this native window. */
  showWindowBehindHWND(key: string, hwnd: number): void;
  hide(key: string): void;
  minimize(key: string): void;
  close(key: string): void;
  /** Toggles. */
  maximize(key: string): void;
  toggleMaximize(key: string): void;
  toggleMinimize(key: string): void;
  setWindowBackground(color: string): void;
}

/** Where the windows are and how large, in device-independent pixels. */
export interface WindowPlacement {
  isVisibleOnAnyDisplay(rect: Rect): boolean;
  /** True for good once the user has moved or resized the main window. */
  isMainWindowPlacedByUser(): boolean;
  /** The app's minimum size, lowered to what fits the smallest display. */
  applyWindowMinSize(key: string): void;
  /** The same for main and live-companion windows only, and a window that grew is kept on its display. */
  ensureMinSize(key: string): void;
  /** Only ever grows. Without a key, the main window if it is visible. */
  adjustWindowSizeToDefaultSize(key?: string): void;
  getWindowRect(key: string): Rect | null;
  changePosition(key: string, left: number, top: number): void;
  changeSize(key: string, size: Partial<Size>): void;
  /** By default to the `leftTop` of the window's own display. */
  changePositionByAnchor(key: string, target?: Rect | null, anchor?: Anchor): void;
  /** By default to its `center`. False when the displays service lists no such display. */
  moveToDisplay(key: string, handle: number, anchor?: Anchor): boolean;
  /** The whole record of the display that holds most of the window. */
  getWindowDisplayId(key: string): DisplayInfo | null;
  isWindowBelongsScreenByHandleId(key: string, handle: number): boolean;
  /** Lets the user drag the frameless window with the mouse. */
  onDragMove(key: string): void;
}

/** Every window that is no overlay, by window key. A key without a window is logged and otherwise harmless. */
export interface WindowsManagerService extends WindowControl, WindowPlacement {}
