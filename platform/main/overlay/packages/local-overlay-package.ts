/*
 * Follows the windows of registered games and hands their place and focus to the stack that holds
 * the overlays. A registered game is reported as launched once; if a listener calls `inject`
 * during that event, `game-injected` and a first window report come right after it. From then on,
 * changes of its window or of the displays go to the stack and out as events until the game exits.
 * After `restart`, nothing is reported until `registerGames` is called again.
 */
import type { GameWindowReport } from '@corvantile/corv-shared/desktop/types/game-window';
import { Emitter } from '@corvantile/framework/emitter';
import type { Point } from '@corvantile/framework/geometry';
import type { Displays } from '../../runtime/displays.types';
import type { AppWindow } from '../../runtime/window.types';
import type { GameWindow } from '../game-source.types';
import type {
  GameRecord,
  OverlayPackage,
  OverlayPackageEvents,
  OverlayWindowOptions,
} from '../overlay-package.types';
import type { Hotkeys } from '../rules/hotkeys';
import type { OverlayStack } from '../rules/overlay-stack';
import { displayOf, type PlacedOverlay } from '../rules/placed-overlay';
import type { RunningGame, RunningGames } from './running-games';

function toRecord({ classId, name, pid, path: fullPath, commandLine }: RunningGame): GameRecord {
  return { classId, name, processInfo: { pid, fullPath, commandLine } };
}

/** Reports the registered games. To "inject" one only means to follow its window: nothing enters its process. */
export class LocalOverlayPackage extends Emitter<OverlayPackageEvents> implements OverlayPackage {
  readonly #reported = new Set<RunningGame>();
  readonly #injected = new Set<RunningGame>();
  readonly #displays: Displays;
  readonly #games: RunningGames;
  readonly #stack: OverlayStack;
  #gameIds: number[] = [];
  #active: RunningGame | undefined;

  constructor(displays: Displays, games: RunningGames, stack: OverlayStack) {
    super();
    this.#displays = displays;
    this.#games = games;
    this.#stack = stack;
    games.on('launched', (game) => this.#reportLaunch(game));
    games.on('window', (game, before) => this.#reportWindow(game, before));
    games.on('exited', (game) => this.#reportExit(game));
    // The size of an overlay follows the scale of the game's display, which a laptop changes when it is docked.
    displays.on('changed', () => this.#injected.forEach((game) => this.#reportWindow(game, game.window)));
  }

  get hotkeys(): Hotkeys {
    return this.#stack.hotkeys;
  }

  /** The game that had the focus last. */
  get activeGame(): RunningGame | undefined {
    return this.#active;
  }

  restart(): void {
    // With the marks gone as well, games that still run are reported as launched again as soon as
    // they are registered.
    this.#gameIds = [];
    this.#reported.clear();
    this.#injected.clear();
  }

  async registerGames({ gamesIds }: { gamesIds: number[] }): Promise<{ success: boolean }> {
    // The new list replaces the old one. A game that is already injected is followed on even if
    // the new list leaves it out, since window reports do not look at the list.
    this.#gameIds = gamesIds;
    // Launches from before the registration were dropped, so they are made up for here;
    // `#reported` keeps the others from coming twice.
    for (const game of this.#games.all()) this.#reportLaunch(game);
    return { success: true };
  }

  async createWindow(options: OverlayWindowOptions): Promise<PlacedOverlay> {
    return this.#stack.open(options);
  }

  getAllWindows(): PlacedOverlay[] {
    return this.#stack.all();
  }

  fromWindow(window: AppWindow): PlacedOverlay | undefined {
    return this.getAllWindows().find((overlay) => overlay.window === window);
  }

  cursorPoint(): Point {
    // The pointer position of the stack is taken as it is. Only the fallback from the displays has
    // to be converted to physical pixels.
    return this.#stack.pointer.position ?? this.#displays.toPhysicalPoint(this.#displays.cursorPoint());
  }

  #reportLaunch(game: RunningGame): void {
    if (game.isUnsupported || !this.#gameIds.includes(game.classId) || this.#reported.has(game)) return;
    this.#reported.add(game);
    // The check below runs straight after this event, so `inject` counts as part of the launch
    // only when called during it. Called later, it brings no `game-injected`, and reports begin
    // with the next change.
    this.emit('game-launched', { inject: () => void this.#injected.add(game) }, toRecord(game));
    if (!this.#injected.has(game)) return;
    this.emit('game-injected', toRecord(game));
    // There is no earlier window to compare with, so this comes out as `game-window-changed`, or
    // not at all while the game has no window.
    this.#reportWindow(game, undefined);
  }

  #reportWindow(game: RunningGame, before: GameWindow | undefined): void {
    if (!game.window || !this.#injected.has(game)) return;
    const { bounds, focused } = game.window;
    // The first game with a window becomes active even without the focus; after that only a
    // focused one takes over. If A and then B appear unfocused, A stays active until B gets the
    // focus.
    if (focused || !this.#active) this.#active = game;
    this.#stack.follow(game.classId, game.window);

    const report: GameWindowReport = {
      size: { width: bounds.width, height: bounds.height },
      bounds: { ...bounds },
      screen: { scaleFactor: displayOf(this.#displays, game.window).scaleFactor },
      focused,
    };
    // One report gives one event. A window that moves and gains the focus at once gives only
    // `game-focus-changed`, which carries the new bounds too. A display change passes the same
    // window twice, so it always counts as a window change.
    if (before && before.focused !== focused)
      this.emit('game-focus-changed', report, toRecord(game), focused);
    else this.emit('game-window-changed', report, toRecord(game));
  }

  #reportExit(game: RunningGame): void {
    if (this.#active === game) this.#active = undefined;
    this.#stack.follow(game.classId, undefined);
    // `delete` also tells whether the game was in the set, which the exit event has to pass on.
    const wasInjected = this.#injected.delete(game);
    if (!this.#reported.delete(game)) return;
    this.emit('game-exit', toRecord(game), wasInjected);
    // An exit is noticed late. A game that has got the focus by then would otherwise not be heard of again.
    const focused = [...this.#injected.values()].find(({ window }) => window?.focused);
    if (focused) this.#reportWindow(focused, undefined);
  }
}
