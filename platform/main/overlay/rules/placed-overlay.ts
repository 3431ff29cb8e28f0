import { Emitter } from '@corvantile/framework/emitter';
import { centerOf, distanceTo, type Point, type Rect, roundRect } from '@corvantile/framework/geometry';
import type { Display, Displays } from '../../runtime/displays.types';
import type { OffscreenWindow } from '../../runtime/offscreen.types';
import type { Runtime } from '../../runtime/runtime.types';
import type { GameWindow } from '../game-source.types';
import type { OverlayWindow, OverlayWindowOptions, PassthroughMode } from '../overlay-package.types';

/** A game that lies across two displays belongs to the one with its middle. */
export function displayOf(displays: Displays, game: GameWindow | undefined): Display {
  if (!game) return displays.primary();
  const display = displays.nearestTo(displays.fromPhysicalPoint(centerOf(game.bounds)));
  return { ...display, scaleFactor: game.scaleFactor ?? display.scaleFactor };
}

/** An offscreen window with a place in the game's window. `changed` tells of its place, mode or visibility. */
export class PlacedOverlay extends Emitter<{ changed: [] }> implements OverlayWindow {
  readonly name: string;
  readonly gameIds: readonly number[];
  readonly level: number;
  readonly window: OffscreenWindow;
  readonly overlayOptions = observedMode(() => this.emit('changed'));
  readonly #runtime: Runtime;
  #game: GameWindow | undefined;
  #bounds: Rect;

  constructor(runtime: Runtime, options: OverlayWindowOptions) {
    super();
    this.name = options.name;
    this.gameIds = options.gameIds;
    this.level = options.level ?? 0;
    this.#runtime = runtime;
    this.#bounds = { x: 0, y: 0, ...options.size };
    this.window = runtime.windows.createOffscreen(options);
    this.window.view.on('changed', () => this.#onChange());
  }

  get id(): number {
    return this.window.page.id;
  }

  get screenBounds(): Rect {
    const { x = 0, y = 0 } = this.#game?.bounds ?? {};
    return { ...this.#bounds, x: x + this.#bounds.x, y: y + this.#bounds.y };
  }

  /** Whether it should be seen: nothing of ours lies over another program or game. */
  get isWanted(): boolean {
    return this.#game?.focused === true && !this.window.isDestroyed() && this.window.isVisible();
  }

  /** Whether it is seen: the picture of a page that hangs or has died would only mislead. */
  get isOnScreen(): boolean {
    return this.isWanted && this.window.view.isLive;
  }

  getBounds(): Rect {
    return { ...this.#bounds };
  }

  setBounds(bounds: Partial<Rect>): void {
    this.#bounds = roundRect({ ...this.#bounds, ...bounds });
    this.follow(this.#game);
  }

  getDisplay(): Display {
    return displayOf(this.#runtime.displays, this.#game);
  }

  send(channel: string, ...args: unknown[]): void {
    this.#runtime.messages.send([this.window.page], channel, ...args);
  }

  follow(game: GameWindow | undefined): void {
    this.#game = game;
    this.window.setBounds(this.screenBounds);
    this.#onChange();
  }

  covers(onScreen: Point): boolean {
    return this.isOnScreen && distanceTo(this.screenBounds, onScreen) === 0;
  }

  toOwnPoint(onScreen: Point): Point {
    const { x, y } = this.screenBounds;
    return { x: onScreen.x - x, y: onScreen.y - y };
  }

  #onChange(): void {
    this.window.view.setWatched(this.isWanted);
    this.emit('changed');
  }
}

/** The app sets the mode by writing to this record. */
function observedMode(onChange: () => void): OverlayWindow['overlayOptions'] {
  let mode: PassthroughMode = 'noPassThrough';
  return {
    get passthrough() {
      return mode;
    },
    set passthrough(next) {
      mode = next;
      onChange();
    },
  };
}
