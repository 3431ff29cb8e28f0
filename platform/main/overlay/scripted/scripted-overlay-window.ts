import type { ScriptedMouse } from '@corvantile/corv-shared/desktop/types/game-script';
import { Channel } from '@corvantile/framework/bridge/channels';
import { distanceTo, type Point, type Rect, roundRect } from '@corvantile/framework/geometry';
import type { Display } from '../../runtime/displays.types';
import type { Runtime } from '../../runtime/runtime.types';
import { sendDebugCommand } from '../../runtime/send-debug-command';
import type { AppWindow } from '../../runtime/window.types';
import type { OverlayWindow, OverlayWindowOptions, PassthroughMode } from '../overlay-package.types';

/** Where overlays lie: the top-left corner of the game's window in device-independent pixels, and its display. */
export interface Anchor {
  origin: Point;
  display: Display;
}

const MOUSE_EVENTS = { move: 'mouseMoved', down: 'mousePressed', up: 'mouseReleased' } as const;

/** An ordinary window of the runtime that is kept over the game's window. */
export class ScriptedOverlayWindow implements OverlayWindow {
  readonly name: string;
  readonly window: AppWindow;
  readonly overlayOptions: { passthrough: PassthroughMode } = { passthrough: 'noPassThrough' };
  readonly #runtime: Runtime;
  #anchor: Anchor;
  #bounds: Rect;

  constructor(runtime: Runtime, anchor: Anchor, options: OverlayWindowOptions) {
    this.name = options.name;
    this.#runtime = runtime;
    this.#anchor = anchor;
    this.#bounds = { x: 0, y: 0, ...options.size };
    const { x, y, width, height } = this.#screenBounds();
    // A minimum size limits the user's resizing only, and nobody resizes these windows by hand.
    const { minSize: _minSize, ...rest } = options;
    this.window = runtime.windows.create({
      ...rest,
      frameless: true,
      position: { x, y },
      size: { width, height },
    });
  }

  getBounds(): Rect {
    return { ...this.#bounds };
  }

  setBounds(bounds: Partial<Rect>): void {
    this.#bounds = roundRect({ ...this.#bounds, ...bounds });
    this.window.setBounds(this.#screenBounds());
  }

  getDisplay(): Display {
    return this.#anchor.display;
  }

  send(channel: string, ...args: unknown[]): void {
    // An overlay's zoom counts from physical pixels, but the runtime has already scaled this page for its display.
    const values = channel === Channel.OverlayZoom ? [Number(args[0]) / this.#scale] : args;
    this.#runtime.messages.send([this.window.page], channel, ...values);
  }

  follow(anchor: Anchor): void {
    this.#anchor = anchor;
    this.window.setBounds(this.#screenBounds());
  }

  covers(point: Point): boolean {
    return this.window.isVisible() && distanceTo(this.#bounds, point) === 0;
  }

  /** Goes through the debugging protocol, so that the page sees a trusted event. */
  async showMouse({ type, x, y }: ScriptedMouse, isButtonDown: boolean): Promise<void> {
    await sendDebugCommand(this.window.page, 'Input.dispatchMouseEvent', {
      type: MOUSE_EVENTS[type],
      x: (x - this.#bounds.x) / this.#scale,
      y: (y - this.#bounds.y) / this.#scale,
      button: type === 'move' && !isButtonDown ? 'none' : 'left',
      buttons: Number(isButtonDown),
      clickCount: Number(type !== 'move'),
    });
  }

  get #scale(): number {
    return this.#anchor.display.scaleFactor;
  }

  #screenBounds(): Rect {
    const { origin } = this.#anchor;
    const { x, y, width, height } = this.#bounds;
    const scale = this.#scale;
    return roundRect({
      x: origin.x + x / scale,
      y: origin.y + y / scale,
      width: width / scale,
      height: height / scale,
    });
  }
}
