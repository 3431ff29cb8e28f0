import type { Rect } from '@corvantile/framework/geometry';
import type { Displays } from '@corvantile/platform/runtime/displays.types';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import { fitOnScreen } from './windows-manager-service.utils';

/**
 * Windows that the app has put elsewhere because their display is away. Each still belongs to its home, where the user
 * left it, until it is moved again or he resizes it.
 */
export class DisplacedWindows {
  readonly #displays: Displays;
  readonly #all = new WeakMap<AppWindow, { home: Rect; refuge: Rect }>();

  constructor(displays: Displays) {
    this.#displays = displays;
  }

  /** The window's normal bounds, where nothing has displaced it. */
  homeOf(window: AppWindow, bounds = window.getNormalBounds()): Rect {
    const displaced = this.#all.get(window);
    const isUntouched = displaced?.refuge.x === bounds.x && displaced.refuge.y === bounds.y;
    return isUntouched ? displaced.home : bounds;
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
}
