import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameInputReport, GameWindowReport } from '@corvantile/corv-shared/desktop/types/game-window';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Logger } from '@corvantile/framework/log-levels';
import type { GameRecord, OverlayPackage } from '@corvantile/platform/overlay/overlay-package.types';
import { toGameWindowInfo } from '../../utils/window';
import { toLaunchReport } from '../game-manager-service/launch-report';

function toGameLaunchedEvent({ classId, name, processInfo }: GameRecord): GameLaunchedEvent {
  if (!processInfo) return { classId, name };
  const { pid, fullPath: path, commandLine } = processInfo;
  return toLaunchReport({ classId, name, pid, path, commandLine });
}

/** A command line can hold the game client's password. */
function forLog({ classId, name, processInfo }: GameRecord): object {
  return { classId, name, pid: processInfo?.pid, fullPath: processInfo?.fullPath };
}

/** Passes the overlay package's reports on to the bus and remembers the last game and window. */
export class GameReports implements Disposable {
  activeGame: GameRecord | null = null;
  activeWindow: GameWindowReport | null = null;
  /** By game id, in the order in which they last had the focus. */
  readonly #windows = new Map<number, GameWindowReport>();
  readonly #bus: BaseEventBus;
  readonly #logger: Logger;
  #overlay: OverlayPackage | undefined;

  constructor(bus: BaseEventBus, logger: Logger) {
    this.#bus = bus;
    this.#logger = logger;
  }

  /** The window in front among those of these games, or else the one that was in front last. */
  windowOf(gameIds: readonly number[]): GameWindowReport | null {
    const own = [...this.#windows].filter(([id]) => gameIds.includes(id)).map(([, window]) => window);
    return own.findLast(({ focused }) => focused) ?? own.at(-1) ?? null;
  }

  registerOverlayEvents(overlay: OverlayPackage): void {
    this.#overlay = overlay;
    overlay.removeAllListeners();
    this.#logger.info('registering to overlay package events');
    overlay.on('error', (...details) => this.#logger.info('error occured in overlay:', ...details));
    overlay.on('game-launched', (launch, game) => {
      launch.inject();
      this.#bus.dispatchEvent(DesktopEventBusKeys.GAME_LAUNCHED, toGameLaunchedEvent(game));
    });
    overlay.on('game-exit', (game) => {
      this.activeWindow = null;
      this.activeGame = game;
      this.#windows.delete(game.classId);
      this.#bus.dispatchEvent(DesktopEventBusKeys.GAME_EXIT, toGameLaunchedEvent(game));
    });
    overlay.on('game-injection-error', (game, error, ...details) => {
      this.activeWindow = this.activeGame = null;
      this.#windows.delete(game.classId);
      this.#logger.info('game-injection-error', error, forLog(game), ...details);
    });
    overlay.on('game-injected', (game) => {
      // Another game's window must not pass for this one's until it has reported its own.
      if (this.activeGame?.classId !== game.classId) this.activeWindow = null;
      this.activeGame = game;
      this.#logger.info('Overlay was injected:', forLog(game));
    });
    overlay.on('game-focus-changed', (window, game) => this.#onWindowReport(window, game));
    overlay.on('game-window-changed', (window, game) => this.#onWindowReport(window, game));
    overlay.on('game-input-interception-changed', (input) => this.#onInputReport(input));
    overlay.on('game-input-exclusive-mode-changed', (input) => this.#onInputReport(input));
  }

  [Symbol.dispose](): void {
    this.#overlay?.removeAllListeners();
  }

  #onWindowReport(window: GameWindowReport, game: GameRecord): void {
    if (window.focused) this.#windows.delete(game.classId);
    this.#windows.set(game.classId, window);
    const isBehind = window.focused === false && this.activeWindow?.focused === true;
    // The game that loses the focus to another tells so last, and is not the active one for that.
    if (!isBehind || this.activeGame?.classId === game.classId) {
      this.activeWindow = window;
      this.activeGame = game;
    }
    this.#bus.dispatchEvent(DesktopEventBusKeys.GAME_WINDOW_UPDATED, {
      gameId: game.classId,
      pid: game.processInfo?.pid,
      gameWindowInfo: toGameWindowInfo(window),
      gameInputInfo: null,
    });
  }

  #onInputReport(gameInputInfo: GameInputReport): void {
    this.#bus.dispatchEvent(DesktopEventBusKeys.GAME_WINDOW_UPDATED, {
      gameId: 0,
      gameWindowInfo: null,
      gameInputInfo,
    });
  }
}
