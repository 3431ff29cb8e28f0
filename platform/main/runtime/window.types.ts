import type { EventSource } from '@corvantile/framework/emitter';
import type { Point, Rect, Size } from '@corvantile/framework/geometry';
import type { BridgeScope } from './bridge-scope';
import type { OffscreenWindow } from './offscreen.types';
import type { Outcome } from './outcome';
import type { Page } from './page.types';

/** Every page is sandboxed and isolated from its bridge script. Sizes are in device-independent pixels. */
export interface WindowOptions {
  name?: string;
  /** Without one, the middle of the primary display. */
  position?: Point;
  size: Size;
  minSize?: Size;
  maxSize?: Size;
  backgroundColor?: string;
  transparent?: boolean;
  frameless?: boolean;
  resizable?: boolean;
  backgroundThrottling?: boolean;
  icon?: string;
  /** Path of the one-file script that runs before each page of the window. */
  bridgeScript?: string;
  /** Without one, no document gets the bridge script. */
  bridgeScope?: BridgeScope;
  /** What the bridge script reads as its command line. */
  pageArguments?: string[];
}

export interface WindowEvents {
  move: [];
  resize: [];
  /** Only for what the user does; `move` or `resize` follows. */
  'will-move': [];
  'will-resize': [];
  maximize: [];
  unmaximize: [];
  /** Back from minimised. */
  restore: [];
  /** About to close; the bounds can still be read. Not sent by `destroy`. */
  close: [];
  closed: [];
  unresponsive: [];
}

/**
 * A window starts hidden. Its operations take effect in the order of the calls, and its getters answer at once
 * with what the calls so far lead to. On a destroyed window, operations throw "Object has been destroyed".
 */
export interface AppWindow extends EventSource<WindowEvents> {
  readonly page: Page;

  show(): void;
  showInactive(): void;
  hide(): void;
  minimize(): void;
  maximize(): void;
  unmaximize(): void;
  /** From minimised. */
  restore(): void;
  close(): void;
  /** Closes at once, without asking the page; harmless when already destroyed. */
  destroy(): void;

  isDestroyed(): boolean;
  /** False while hidden or minimised. */
  isVisible(): boolean;
  isMinimized(): boolean;
  isMaximized(): boolean;
  isAlwaysOnTop(): boolean;

  getBounds(): Rect;
  /** The rectangle that the window has when neither maximised nor minimised. */
  getNormalBounds(): Rect;
  /** Members left out stay as they are. */
  setBounds(bounds: Partial<Rect>): void;
  setMinimumSize(size: Size): void;

  setAlwaysOnTop(onTop: boolean, level?: 'screen-saver'): Outcome;
  setFocusable(focusable: boolean): Outcome;
  setBackgroundColor(color: string): void;
  /** Empty where the host knows none. */
  getNativeHandle(): Uint8Array;
}

export interface Windows extends EventSource<{ created: [window: AppWindow] }> {
  create(options: WindowOptions): AppWindow;
  /** A transparent window that only gives frames. It is drawn apart from the others, and shares no storage with them. */
  createOffscreen(options: WindowOptions): OffscreenWindow;
  /** Settles when `create` opens its window at once, and need not start a browser first. */
  makeReady(): Promise<void>;
  /** Those not yet destroyed, overlays included. */
  all(): AppWindow[];
  fromPageId(pageId: number): AppWindow | undefined;
}
