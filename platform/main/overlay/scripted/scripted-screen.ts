import type { ScreenLayer } from '@corvantile/corv-shared/desktop/types/game-script';
import { Emitter } from '@corvantile/framework/emitter';
import { distanceTo, type Point } from '@corvantile/framework/geometry';
import { decodePng } from '../png';
import type { KeyChord, Presenter, PresenterEvents, Surface } from '../presenter.types';

/**
 * The presenter of scripted games. It keeps what it is told, for tests and for the stand-in game's window to look at,
 * and catches a click where a layered window would.
 */
export class ScriptedScreen extends Emitter<PresenterEvents & { changed: [] }> implements Presenter {
  surfaces: Surface[] = [];
  chords: KeyChord[] = [];
  hearsKeys = false;
  isOpen = false;
  /** Grows with every change. */
  version = 0;
  readonly #frames = new Map<number, { png: Uint8Array; version: number }>();

  open(): this {
    this.isOpen = true;
    return this;
  }

  arrange(surfaces: Surface[]): void {
    this.surfaces = surfaces;
    for (const id of this.#frames.keys())
      if (!surfaces.some((kept) => kept.id === id)) this.#frames.delete(id);
    this.touch();
  }

  draw(surfaceId: number, png: Uint8Array): void {
    this.#frames.set(surfaceId, { png, version: this.version + 1 });
    this.touch();
  }

  hearKeys(isOn: boolean): void {
    this.hearsKeys = isOn;
  }

  swallow(chords: KeyChord[]): void {
    this.chords = chords;
  }

  touch(): void {
    this.version++;
    this.emit('changed');
  }

  /** Placed from `origin`. A frame comes along only when it is newer than the version `since`. */
  layers(origin: Point, since: number): ScreenLayer[] {
    return this.surfaces.map(({ id, bounds, isVisible }) => {
      const frame = this.#frames.get(id);
      const png = frame && frame.version > since ? Buffer.from(frame.png).toString('base64') : undefined;
      return { id, bounds: { ...bounds, x: bounds.x - origin.x, y: bounds.y - origin.y }, isVisible, png };
    });
  }

  /** The id of the surface that a click at this point of the screen stops at. */
  catcherAt(point: Point): number | undefined {
    return this.surfaces.findLast(
      (surface) =>
        surface.isVisible &&
        surface.pointer === 'captured' &&
        distanceTo(surface.bounds, point) === 0 &&
        this.#isDrawn(surface, point),
    )?.id;
  }

  [Symbol.dispose](): void {
    this.isOpen = false;
    this.chords = [];
    this.arrange([]);
    this.removeAllListeners();
  }

  /** The pages of unit tests make no frames, and count as drawn all over. */
  #isDrawn({ id, bounds }: Surface, point: Point): boolean {
    const frame = this.#frames.get(id);
    if (!frame) return true;
    const { width, rgba } = decodePng(frame.png);
    const [x, y] = [Math.floor(point.x - bounds.x), Math.floor(point.y - bounds.y)];
    return x < width && (rgba[(y * width + x) * 4 + 3] ?? 0) > 0;
  }
}
