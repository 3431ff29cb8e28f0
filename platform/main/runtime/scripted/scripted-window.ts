import { Emitter } from '@corvantile/framework/emitter';
import { centerIn, type Rect, type Size } from '@corvantile/framework/geometry';
import type { Displays } from '../displays.types';
import type { Outcome } from '../outcome';
import type { AppWindow, WindowEvents, WindowOptions } from '../window.types';
import type { ScriptedPage } from './scripted-page';

export class ScriptedWindow extends Emitter<WindowEvents> implements AppWindow {
  shown = false;
  focused = false;
  focusable = true;
  minimumSize: Size | undefined;
  backgroundColor: string | undefined;
  nativeHandle: Uint8Array;
  readonly alwaysOnTopChanges: boolean[] = [];
  #normal: Rect;
  #minimized = false;
  /** As the browser's window, it learns of its new bounds only after the displays have changed. */
  #maximized: Rect | undefined;

  constructor(
    readonly options: WindowOptions,
    readonly page: ScriptedPage,
    private readonly displays: Displays,
  ) {
    super();
    this.#normal = {
      ...(options.position ?? centerIn(displays.primary().workArea, options.size)),
      ...options.size,
    };
    this.minimumSize = options.minSize;
    this.backgroundColor = options.backgroundColor;
    this.nativeHandle = Uint8Array.of(page.id, 1, 0, 0, 0, 0, 0, 0);
  }

  isDestroyed = () => this.page.destroyed;
  isVisible = () => this.#alive().shown && !this.#minimized;
  isMinimized = () => this.#alive().#minimized;
  isMaximized = () => this.#alive().#maximized !== undefined;
  isAlwaysOnTop = () => this.#alive().alwaysOnTopChanges.at(-1) ?? false;
  getNativeHandle = () => this.#alive().nativeHandle;
  getNormalBounds = () => ({ ...this.#alive().#normal });
  getBounds = () => ({ ...(this.#alive().#maximized ?? this.#normal) });

  show(): void {
    this.showInactive();
    this.focused = true;
  }

  showInactive(): void {
    this.#alive().shown = true;
    this.restore();
  }

  hide(): void {
    this.#alive().focused = false;
    this.shown = false;
  }

  minimize(): void {
    this.#alive().focused = false;
    this.#minimized = true;
  }

  restore(): void {
    if (!this.isMinimized()) return;
    this.#minimized = false;
    this.emit('restore');
  }

  maximize(): void {
    if (this.isMaximized()) return;
    this.#maximized = this.displays.matching(this.#normal).workArea;
    this.emit('maximize');
    this.emit('resize');
  }

  unmaximize(): void {
    if (!this.isMaximized()) return;
    this.#maximized = undefined;
    this.emit('unmaximize');
    this.emit('resize');
  }

  close(): void {
    this.#alive().emit('close');
    this.destroy();
  }

  destroy(): void {
    if (this.page.destroyed) return;
    this.page.destroyed = true;
    this.page.emit('destroyed');
    this.emit('closed');
  }

  setBounds(bounds: Partial<Rect>): void {
    const before = this.getNormalBounds();
    const after = (this.#normal = { ...before, ...bounds });
    this.#maximized &&= this.displays.matching(after).workArea;
    if (after.x !== before.x || after.y !== before.y) this.emit('move');
    if (after.width !== before.width || after.height !== before.height) this.emit('resize');
  }

  /** The user drags the window or its edge. */
  dragTo(bounds: Partial<Rect>): void {
    if ('x' in bounds || 'y' in bounds) this.emit('will-move');
    if ('width' in bounds || 'height' in bounds) this.emit('will-resize');
    this.setBounds(bounds);
  }

  setMinimumSize(size: Size): void {
    this.#alive().minimumSize = size;
  }

  setAlwaysOnTop(onTop: boolean): Outcome {
    this.#alive().alwaysOnTopChanges.push(onTop);
    return 'done';
  }

  setFocusable(focusable: boolean): Outcome {
    this.#alive().focusable = focusable;
    return 'done';
  }

  setBackgroundColor(color: string): void {
    this.#alive().backgroundColor = color;
  }

  #alive(): this {
    if (this.page.destroyed) throw new Error('Object has been destroyed');
    return this;
  }
}
