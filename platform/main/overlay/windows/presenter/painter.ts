import { setImmediate } from 'node:timers/promises';
import { dispose } from '@corvantile/framework/disposable';
import type { Point } from '@corvantile/framework/geometry';
import type { Timers } from '@corvantile/framework/time/waits';
import type { Handle } from '../../../system/native/win32';
import { type Png, readPng } from '../../png';
import type { Surface } from '../../presenter.types';
import { Canvas } from './canvas';

/** A page that loads or changes may be blank for a moment, and a window that goes and comes back disturbs the game. */
const BLANK_MS = 1000;

interface Easel {
  window?: Handle;
  /** Settles when the other thread has opened the window, or the surface has gone. */
  opened: PromiseWithResolvers<void>;
  canvas?: Canvas;
  /** The timer since its picture became blank, also when it has run out. */
  blank?: Disposable;
}

/** Puts frames into the surfaces' windows. */
export class Painter {
  readonly #easels = new Map<number, Easel>();
  readonly #clock: Timers;
  readonly #setBlank: (window: Handle, isBlank: boolean) => void;
  #surfaces: Surface[] = [];

  constructor(clock: Timers, setBlank: (window: Handle, isBlank: boolean) => void) {
    this.#clock = clock;
    this.#setBlank = setBlank;
  }

  /** These surfaces exist, and no others. */
  keep(surfaces: Surface[]): void {
    this.#surfaces = surfaces;
    const surfaceIds = surfaces.map(({ id }) => id);
    for (const id of surfaceIds)
      if (!this.#easels.has(id)) this.#easels.set(id, { opened: Promise.withResolvers() });
    for (const [id, { opened, canvas, blank }] of this.#easels) {
      if (surfaceIds.includes(id)) continue;
      dispose(blank);
      canvas?.free();
      this.#easels.delete(id);
      opened.resolve();
    }
  }

  attach(surfaceId: number, window: Handle): void {
    const easel = this.#easels.get(surfaceId);
    if (!easel) return;
    easel.window = window;
    easel.opened.resolve();
  }

  /** Whether a visible surface shows anything at this point of the screen. */
  isDrawnAt({ x, y }: Point): boolean {
    return this.#surfaces.some(
      ({ id, bounds, isVisible }) =>
        isVisible && this.#easels.get(id)?.canvas?.isDrawnAt({ x: x - bounds.x, y: y - bounds.y }),
    );
  }

  /**
   * Resolves when the frame is on its window, or the surface has gone. The app's pings are answered between two
   * portions: on a weak laptop a first picture takes longer than the app waits for an answer.
   */
  async draw(surfaceId: number, png: Uint8Array): Promise<void> {
    const easel = this.#easels.get(surfaceId);
    const isGone = () => this.#easels.get(surfaceId) !== easel;
    if (!easel) return;
    if (!easel.window) await easel.opened.promise;
    if (isGone()) return;
    const frame = readPng(png);
    const canvas = this.#canvasFor(easel, frame);
    for (const _portion of canvas.draw(frame)) {
      await setImmediate();
      if (isGone()) return;
    }
    this.#showUnlessBlank(easel, canvas);
  }

  /** Draws again what Windows has refused. */
  catchUp(): void {
    for (const { canvas } of this.#easels.values()) canvas?.catchUp();
  }

  #canvasFor(easel: Easel, frame: Png): Canvas {
    if (easel.canvas?.fits(frame)) return easel.canvas;
    easel.canvas?.free();
    return (easel.canvas = new Canvas(easel.window!, frame));
  }

  #showUnlessBlank(easel: Easel, canvas: Canvas): void {
    const window = easel.window!;
    if (canvas.isBlank()) {
      easel.blank ??= this.#clock.after(BLANK_MS, () => this.#setBlank(window, true));
    } else {
      dispose(easel.blank);
      easel.blank = undefined;
      this.#setBlank(window, false);
    }
  }
}
