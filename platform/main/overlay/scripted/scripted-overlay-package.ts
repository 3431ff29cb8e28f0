/*
 * Turns the events of the running games into overlay package events and keeps a set of overlay
 * windows placed over one active game. A game has to be registered before its launch is reported,
 * and injected by a launch listener before its window is reported. The sets of reported and
 * injected games hold that order and stop repeats. Window reports choose the active game, and from
 * it come the anchor of the overlays, the focus state and the corner from which mouse actions are
 * measured.
 */
import type { InputOutcome, ScriptedMouse } from '@corvantile/corv-shared/desktop/types/game-script';
import type { GameWindowReport } from '@corvantile/corv-shared/desktop/types/game-window';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { Emitter } from '@corvantile/framework/emitter';
import { centerOf, type Point, type Rect } from '@corvantile/framework/geometry';
import type { Displays } from '../../runtime/displays.types';
import type { Runtime } from '../../runtime/runtime.types';
import type { AppWindow } from '../../runtime/window.types';
import type {
  GameRecord,
  OverlayPackage,
  OverlayPackageEvents,
  OverlayWindowOptions,
} from '../overlay-package.types';
import type { RunningGame, RunningGames } from './running-games';
import { ScriptedKeyboard } from './scripted-keyboard';
import { type Anchor, ScriptedOverlayWindow } from './scripted-overlay-window';

function toRecord({ classId, name, pid, path: fullPath, commandLine }: RunningGame): GameRecord {
  return { classId, name, processInfo: { pid, fullPath, commandLine } };
}

/** A game that lies across two displays belongs to the one with its middle, and is measured from there. */
function anchorOf(displays: Displays, game: Rect): Anchor {
  const middle = centerOf(game);
  const onScreen = displays.fromPhysicalPoint(middle);
  const display = displays.nearestTo(onScreen);
  // The distance from the display's corner is taken in physical pixels, then scaled and added to
  // the corner in device-independent ones. With both corners at x 1920, a scale of 1.5 and a game
  // at physical x 2220, the origin is 1920 + 300 / 1.5 = 2120.
  const corner = displays.toPhysicalPoint(display.bounds);
  const origin = {
    x: display.bounds.x + (game.x - corner.x) / display.scaleFactor,
    y: display.bounds.y + (game.y - corner.y) / display.scaleFactor,
  };
  return { origin, display };
}

export class ScriptedOverlayPackage extends Emitter<OverlayPackageEvents> implements OverlayPackage {
  readonly hotkeys = new ScriptedKeyboard();
  readonly #windows = new Set<ScriptedOverlayWindow>();
  readonly #reported = new Set<RunningGame>();
  readonly #injected = new Set<RunningGame>();
  /**
   * Actions run one after another, because each awaits the pages and changes the cursor and button
   * state that the next one reads.
   */
  readonly #mouseActions = new SerialQueue();
  readonly #runtime: Runtime;
  readonly #games: RunningGames;
  #gameIds: number[] = [];
  /** The game that shows the overlays: the one that had the focus last. */
  #active: RunningGame | undefined;
  /**
   * In physical screen pixels, set by the scripted mouse. Until its first action `cursorPoint`
   * answers with the runtime's cursor.
   */
  #cursor: Point | undefined;
  #isButtonDown = false;

  constructor(runtime: Runtime, games: RunningGames) {
    super();
    this.#runtime = runtime;
    this.#games = games;
    games.on('launched', (game) => this.#reportLaunch(game));
    games.on('window', (game, before) => this.#reportWindow(game, before));
    games.on('exited', (game) => this.#reportExit(game));
  }

  get isGameFocused(): boolean {
    return this.#active?.window?.focused ?? false;
  }

  /**
   * Forgets what was registered, reported and injected, so launches come again only after another
   * `registerGames`, and each game needs a new `inject`.
   */
  restart(): void {
    this.#gameIds = [];
    this.#reported.clear();
    this.#injected.clear();
  }

  /**
   * The new list replaces the old one. Games that already run are reported from here, and those
   * reported before are skipped.
   */
  async registerGames({ gamesIds }: { gamesIds: number[] }): Promise<{ success: boolean }> {
    this.#gameIds = gamesIds;
    for (const game of this.#games.all()) this.#reportLaunch(game);
    return { success: true };
  }

  async createWindow(options: OverlayWindowOptions): Promise<ScriptedOverlayWindow> {
    const overlay = new ScriptedOverlayWindow(this.#runtime, this.#anchor(), options);
    this.#windows.add(overlay);
    overlay.window.once('closed', () => this.#windows.delete(overlay));
    return overlay;
  }

  getAllWindows(): ScriptedOverlayWindow[] {
    // A set keeps the order of insertion, so the oldest window comes first, which `mouse` relies
    // on when it reverses the list.
    return [...this.#windows].filter(({ window }) => !window.isDestroyed());
  }

  fromWindow(window: AppWindow): ScriptedOverlayWindow | undefined {
    return this.getAllWindows().find((overlay) => overlay.window === window);
  }

  cursorPoint(): Point {
    const { displays } = this.#runtime;
    return this.#cursor ?? displays.toPhysicalPoint(displays.cursorPoint());
  }

  /** The action falls through the windows under it, newest first, until one captures it or it reaches the game. */
  mouse(action: ScriptedMouse): Promise<InputOutcome> {
    return this.#mouseActions.add(async () => {
      const game = this.#active?.window?.bounds;
      if (!game) throw new Error('no game has a window');
      // The action counts from the game's corner: with the game at 100, 50 an action at 10, 10
      // puts the cursor at 110, 60.
      this.#cursor = { x: game.x + action.x, y: game.y + action.y };
      if (action.type !== 'move') this.#isButtonDown = action.type === 'down';
      const receivers: string[] = [];
      for (const overlay of this.getAllWindows().reverse()) {
        const mode = overlay.overlayOptions.passthrough;
        // A skipped window is not named among the receivers, unlike one that is notified and lets
        // the action fall on.
        if (mode === 'passThrough' || !overlay.covers(action)) continue;
        receivers.push(overlay.name);
        await overlay.showMouse(action, this.#isButtonDown);
        if (mode === 'noPassThrough') return { reachedGame: false, receivers };
      }
      return { reachedGame: true, receivers };
    });
  }

  #anchor(): Anchor {
    const { displays } = this.#runtime;
    const game = this.#active?.window?.bounds;
    return game
      ? anchorOf(displays, game)
      : { origin: displays.primary().bounds, display: displays.primary() };
  }

  #reportLaunch(game: RunningGame): void {
    if (game.isUnsupported || !this.#gameIds.includes(game.classId) || this.#reported.has(game)) return;
    this.#reported.add(game);
    // A listener has to call `inject` while it handles this event, because the set is read right
    // after the emit.
    this.emit('game-launched', { inject: () => void this.#injected.add(game) }, toRecord(game));
    if (!this.#injected.has(game)) return;
    this.emit('game-injected', toRecord(game));
    this.#reportWindow(game, undefined);
  }

  #reportWindow(game: RunningGame, before: RunningGame['window']): void {
    if (!game.window || !this.#injected.has(game)) return;
    const { bounds, focused } = game.window;
    // A focused game takes the overlays over. One without focus gets them only while no other game
    // is active.
    if (focused || !this.#active) this.#active = game;
    if (!this.isGameFocused) this.hotkeys.releaseAll();
    const anchor = this.#anchor();
    // The overlays move before the event goes out, so its listeners find them at their new place.
    for (const overlay of this.getAllWindows()) overlay.follow(anchor);

    // The scale is that of this game's own display, which can differ from the active game's.
    const report: GameWindowReport = {
      size: { width: bounds.width, height: bounds.height },
      bounds: { ...bounds },
      screen: { scaleFactor: anchorOf(this.#runtime.displays, bounds).display.scaleFactor },
      focused,
    };
    // A change of focus is told instead of a change of the window, even if the bounds changed too.
    // The first report has no `before` and so counts as a window change.
    if (before && before.focused !== focused)
      this.emit('game-focus-changed', report, toRecord(game), focused);
    else this.emit('game-window-changed', report, toRecord(game));
  }

  #reportExit(game: RunningGame): void {
    if (this.#active === game) {
      this.hotkeys.releaseAll();
      this.#active = undefined;
    }
    const wasInjected = this.#injected.delete(game);
    // A game that was not reported as launched ends silently.
    if (this.#reported.delete(game)) this.emit('game-exit', toRecord(game), wasInjected);
  }
}
