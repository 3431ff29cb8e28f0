import type { Point, Rect } from '@corvantile/framework/geometry';
import type { Displays } from '@corvantile/platform/runtime/displays.types';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { fitOnScreen } from './windows-manager-service.utils';

interface Displacement {
  home: Rect;
  refuge: Point;
}

/**
 * Windows that the app has put elsewhere because their display is away. Each still belongs to its home, where the user
 * left it, until it is moved again or he resizes it.
 */
export class DisplacedWindows {
  readonly #displays: Displays;
  readonly #all = new WeakMap<AppWindow, Displacement>();

  constructor(displays: Displays) {
    this.#displays = displays;
  }

  /** The window's normal bounds, where nothing has displaced it. */
  homeOf(window: AppWindow, bounds = window.getNormalBounds()): Rect {
    return this.#find(window, bounds)?.home ?? bounds;
  }

  /** Moves a window that has grown. One that is displaced still belongs to its home. */
  shift(window: AppWindow, place: Point): void {
    const displaced = this.#find(window);
    if (displaced) displaced.refuge = place;
    window.setBounds(place);
  }

  /** Call it when the window is put at `place`: the same object as `home`, if that can be had. */
  note(window: AppWindow, home: Rect, place: Rect): void {
    this.#all.delete(window);
    if (place === home) return;
    this.#all.set(window, { home, refuge: place });
    window.once('will-resize', () => this.#all.delete(window));
  }

  /** Call it when the displays have changed. One often only blinks. */
  settle(window: AppWindow): void {
    const bounds = window.getNormalBounds();
    const home = this.homeOf(window, bounds);
    const place = fitOnScreen(this.#displays, home);
    this.note(window, home, place);
    if (place !== bounds) window.setBounds(place);
  }

  #find(window: AppWindow, { x, y }: Point = window.getNormalBounds()): Displacement | undefined {
    const displaced = this.#all.get(window);
    return displaced?.refuge.x === x && displaced.refuge.y === y ? displaced : undefined;
  }
}
