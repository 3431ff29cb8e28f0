import type { Point } from '@corvantile/framework/geometry';
import type { Handle } from '../../../system/native/win32';
import { type Png, readPng } from '../../png';
import type { Surface } from '../../presenter.types';
import { Canvas } from './canvas';

interface Easel {
  window?: Handle;
  canvas?: Canvas;
  /** A frame that came before the other thread had opened the window. */
  early?: Png;
}

/** Puts frames into the surfaces' windows. */
export class Painter {
  readonly #easels = new Map<number, Easel>();
  #surfaces: Surface[] = [];

  /** These surfaces exist, and no others. */
  keep(surfaces: Surface[]): void {
    this.#surfaces = surfaces;
    const surfaceIds = surfaces.map(({ id }) => id);
    for (const id of surfaceIds) if (!this.#easels.has(id)) this.#easels.set(id, {});
    for (const [id, { canvas }] of this.#easels) {
      if (surfaceIds.includes(id)) continue;
      canvas?.free();
      this.#easels.delete(id);
    }
  }

  attach(surfaceId: number, window: Handle): void {
    const easel = this.#easels.get(surfaceId);
    if (!easel) return;
    easel.window = window;
    if (easel.early) paint(easel, easel.early);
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
    if (easel) paint(easel, readPng(png));
  }

  /** Draws again what Windows has refused. */
  catchUp(): void {
    for (const { canvas } of this.#easels.values()) canvas?.catchUp();
  }
}

function paint(easel: Easel, frame: Png): void {
  easel.early = easel.window ? undefined : frame;
  if (!easel.window) return;
  if (!easel.canvas?.fits(frame)) {
    easel.canvas?.free();
    easel.canvas = new Canvas(easel.window, frame);
  }
  easel.canvas.draw(frame);
}
