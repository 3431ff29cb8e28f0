import { Emitter } from '@corvantile/framework/emitter';
import type { Timers } from '@corvantile/framework/time/waits';
import type { Runtime } from '../../runtime/runtime.types';
import type { GameWindow } from '../game-source.types';
import type { OverlayWindowOptions } from '../overlay-package.types';
import type { KeyChord, Presenter } from '../presenter.types';
import { Hotkeys } from './hotkeys';
import { KeptPresenter } from './kept-presenter';
import { PlacedOverlay } from './placed-overlay';
import { PointerRouter } from './pointer-router';

/** The overlays of all games, the newest of the highest level on top. It joins their pages, the pointer and the hotkeys to a presenter. */
export class OverlayStack extends Emitter<{ 'presenter-died': [reason: string] }> {
  readonly hotkeys = new Hotkeys();
  readonly pointer = new PointerRouter(
    () => this.all(),
    () => this.#update(),
  );
  readonly #overlays = new Set<PlacedOverlay>();
  readonly #runtime: Runtime;
  readonly #presenter: KeptPresenter;
  /** By game id, in the order in which they last had the focus. */
  readonly #games = new Map<number, GameWindow>();
  #focusedGame: number | undefined;

  constructor(runtime: Runtime, openPresenter: () => Presenter, clock: Timers) {
    super();
    this.#runtime = runtime;
    this.#presenter = new KeptPresenter(openPresenter, clock);
    this.#presenter.on('pointer', (report) => this.pointer.take(report));
    this.#presenter.on('key', (keyCode, isDown) => this.takeKey(keyCode, isDown));
    this.#presenter.on('closed', () => this.#letGo());
    this.#presenter.on('died', (reason) => this.emit('presenter-died', reason));
    this.hotkeys.on('changed', () => this.#update());
    this.hotkeys.on('fired', () => this.all().forEach(({ window }) => window.view.hurry()));
  }

  get isGameFocused(): boolean {
    return this.#focusedGame !== undefined;
  }

  /** None while the game has no overlay, or one that hangs: a key taken from the game for it would be lost. */
  get swallowedChords(): KeyChord[] {
    const overGame = this.all().filter((overlay) => overlay.isWanted);
    const areAllAnswering = overGame.every(({ window }) => window.view.isAnswering);
    if (this.#focusedGame === undefined || overGame.length === 0 || !areAllAnswering) return [];
    return this.hotkeys.of(this.#focusedGame).filter(({ passthrough }) => !passthrough);
  }

  all(): PlacedOverlay[] {
    const open = [...this.#overlays].filter(({ window }) => !window.isDestroyed());
    return open.toSorted((a, b) => a.level - b.level);
  }

  open(options: OverlayWindowOptions): PlacedOverlay {
    const overlay = new PlacedOverlay(this.#runtime, options);
    this.#overlays.add(overlay);
    overlay.on('changed', () => this.#update());
    overlay.window.view.on('frame', (png) => {
      this.#presenter.draw(overlay.id, png);
      this.pointer.doubt(overlay);
    });
    overlay.window.once('closed', () => {
      this.#overlays.delete(overlay);
      this.#update();
    });
    overlay.follow(this.#windowUnder(overlay));
    return overlay;
  }

  /** Where a game's window is now; without one, the game has ended. */
  follow(gameId: number, window: GameWindow | undefined): void {
    if (!window || window.focused) this.#games.delete(gameId);
    if (window) this.#games.set(gameId, window);
    const before = this.#focusedGame;
    // The game that loses the focus may tell so after the one that gets it.
    this.#focusedGame = [...this.#games].findLast(([, { focused }]) => focused)?.[0];
    for (const overlay of this.all()) overlay.follow(this.#windowUnder(overlay));
    if (this.isGameFocused && this.#focusedGame === before) this.#update();
    else this.#letGo();
  }

  /** Gives the names of the hotkeys that fire. What is typed into other programs is none of our business. */
  takeKey(keyCode: number, isDown: boolean): string[] {
    if (this.#focusedGame === undefined) return [];
    return isDown ? this.hotkeys.press(keyCode, this.#focusedGame) : this.hotkeys.release(keyCode);
  }

  #windowUnder({ gameIds }: PlacedOverlay): GameWindow | undefined {
    const own = [...this.#games].filter(([gameId]) => gameIds.includes(gameId));
    // A game that starts in the background is the newest, and yet not the one to be seen.
    const [id, window] = own.find(([gameId]) => gameId === this.#focusedGame) ?? own.at(-1) ?? [];
    return window && { ...window, focused: id === this.#focusedGame };
  }

  #letGo(): void {
    this.pointer.forget();
    this.#update();
    this.hotkeys.releaseAll();
  }

  #update(): void {
    this.pointer.review();
    this.#presenter.hearKeys(this.isGameFocused);
    this.#presenter.swallow(this.swallowedChords);
    this.#presenter.arrange(
      this.all().map((overlay) => ({
        id: overlay.id,
        bounds: overlay.screenBounds,
        isVisible: overlay.isOnScreen,
        pointer: this.pointer.roleOf(overlay),
      })),
    );
  }
}
