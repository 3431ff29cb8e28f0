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
  canvas?: Canvas;
  /** A frame that came before the other thread had opened the window. */
  early?: Png;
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
    for (const id of surfaceIds) if (!this.#easels.has(id)) this.#easels.set(id, {});
    for (const [id, { canvas, blank }] of this.#easels) {
      if (surfaceIds.includes(id)) continue;
      dispose(blank);
      canvas?.free();
      this.#easels.delete(id);
    }
  }

  attach(surfaceId: number, window: Handle): void {
    const easel = this.#easels.get(surfaceId);
    if (!easel) return;
    easel.window = window;
    if (easel.early) this.#paint(easel, easel.early);
  }

  /** Whether a visible surface shows anything at this point of the screen. */
  isDrawnAt({ x, y }: Point): boolean {
    return this.#surfaces.some(
      ({ id, bounds, isVisible }) =>
        isVisible && this.#easels.get(id)?.canvas?.isDrawnAt({ x: x - bounds.x, y: y - bounds.y }),
    );
  }

  draw(surfaceId: number, png: Uint8Array): void {
    const easel = this.#easels.get(surfaceId);
    if (easel) this.#paint(easel, readPng(png));
  }

  /** Draws again what Windows has refused. */
  catchUp(): void {
    for (const { canvas } of this.#easels.values()) canvas?.catchUp();
  }

  #paint(easel: Easel, frame: Png): void {
    const { window } = easel;
    easel.early = window ? undefined : frame;
    if (!window) return;
    if (!easel.canvas?.fits(frame)) {
      easel.canvas?.free();
      easel.canvas = new Canvas(window, frame);
    }
    easel.canvas.draw(frame);
    if (easel.canvas.isBlank()) {
      easel.blank ??= this.#clock.after(BLANK_MS, () => this.#setBlank(window, true));
    } else {
      dispose(easel.blank);
      easel.blank = undefined;
      this.#setBlank(window, false);
    }
  }
}
