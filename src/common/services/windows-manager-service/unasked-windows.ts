import { PLAYED_GAME_IDS } from '@corvantile/corv-shared/common/types/ow-games';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { dispose } from '@corvantile/framework/disposable';
import type { GameManagerService } from '../game-manager-service/game-manager-service.types';
import type { WindowsContext } from './windows-context';
import { logger } from './windows-log';

/** Long enough for a glance at another window, and for a game that starts itself anew to be seen again. */
export const AWAY_MS = 3000;

/** A window that takes the focus from the game has done so by then. Windows does not always let it. */
const OPENING_MS = 5000;

export type Games = Pick<GameManagerService, 'getRunningGames' | 'getGameWindowInfo'>;

export interface UnaskedWindow {
  key: string;
  /** The page that it comes back to; by default the key's own. */
  address?: string;
  /** It was minimised, and comes back to the taskbar once no game runs. */
  isMinimized?: boolean;
  /** Called once the window is there, whoever has brought it up. */
  onShown?(): void;
}

/**
 * The windows that would come up without anybody having asked for them. The browser gives the focus to every window
 * that it opens: a game would lose the keyboard, or be minimised. So they wait until the player is at another window
 * or has ended the game.
 */
export class UnaskedWindows implements Disposable {
  readonly #waiting = new Map<string, UnaskedWindow>();
  readonly #context: Pick<WindowsContext, 'windows' | 'runtime' | 'native' | 'clock'>;
  readonly #games: Games;
  readonly #open: (window: UnaskedWindow) => void;
  readonly #owned = new DisposableStack();
  #look: Disposable | undefined;
  /** When a window last opened by itself while the player was at a game. */
  #openedAt = -Infinity;
  #hasTakenFocus = false;

  constructor(context: WindowsContext, games: Games, open: (window: UnaskedWindow) => void) {
    this.#context = context;
    this.#games = games;
    this.#open = open;
    const { bus } = context;
    this.#owned.use(
      bus.addEventListener(DesktopEventBusKeys.GAME_EXIT, () => {
        this.#hasTakenFocus = false;
        this.#lookSoon();
      }),
    );
    this.#owned.use(
      bus.addEventListener(DesktopEventBusKeys.GAME_WINDOW_UPDATED, ({ gameWindowInfo }) => {
        if (gameWindowInfo) this.#noteFocus(gameWindowInfo.focused);
        this.#lookSoon();
      }),
    );
  }

  /** A window that opens by itself now may take the focus from a game that has it, which the player has not left then. */
  noteOpening(): void {
    if (this.isPlayerAtGame()) this.#openedAt = this.#context.clock.monotonic();
  }

  isGameRunning(): boolean {
    return this.#runningGames().length > 0;
  }

  /** The menus count too, and a game that has yet to show its window is about to take the focus. */
  isPlayerAtGame(): boolean {
    const { native } = this.#context;
    const front = native.GetForegroundWindow();
    return this.#runningGames().some(({ classId, pid = 0 }) => {
      const isReportedAway =
        !this.#hasTakenFocus && this.#games.getGameWindowInfo(classId)?.focused === false;
      // The report may be late, or a guess while nobody follows the window.
      return !isReportedAway || (front !== 0 && native.findWindowByPid(pid) === front);
    });
  }

  add(window: UnaskedWindow): void {
    const entry = this.#context.windows.entryOf(window.key);
    this.#waiting.set(entry, { ...this.#waiting.get(entry), isMinimized: false, ...window });
    if (!this.isGameRunning()) return this.#bringUp(window);
    logger.info(`${window.key} waits until the player has left the game`);
    this.#lookSoon();
  }

  get(key: string): UnaskedWindow | undefined {
    return this.#waiting.get(this.#context.windows.entryOf(key));
  }

  /** Call it when the window has come up, or has been closed. */
  settle(key: string): UnaskedWindow | undefined {
    const window = this.get(key);
    this.#waiting.delete(this.#context.windows.entryOf(key));
    return window;
  }

  [Symbol.dispose](): void {
    this.#owned.dispose();
    dispose(this.#look);
  }

  #lookSoon(): void {
    dispose(this.#look);
    if (this.#waiting.size === 0) return;
    this.#look = this.#context.clock.after(AWAY_MS, () =>
      this.#openIfAway().catch((error: unknown) => logger.error('unable to open what waits', error)),
    );
  }

  async #openIfAway(): Promise<void> {
    if (this.isPlayerAtGame()) return;
    // The start of a browser takes a second or two, in which the player may have gone back.
    await this.#context.runtime.windows.makeReady();
    if (this.#owned.disposed || this.isPlayerAtGame()) return;
    for (const window of [...this.#waiting.values()])
      if (!window.isMinimized || !this.isGameRunning()) this.#bringUp(window);
  }

  #bringUp(window: UnaskedWindow): void {
    this.#open(window);
    // One that cannot be opened is not tried again and again.
    this.settle(window.key);
  }

  #noteFocus(isAtGame: boolean | undefined): void {
    if (!isAtGame) this.#hasTakenFocus ||= this.#context.clock.monotonic() - this.#openedAt < OPENING_MS;
    else if (this.#hasTakenFocus) {
      this.#hasTakenFocus = false;
      this.#openedAt = -Infinity;
    }
  }

  #runningGames(): GameLaunchedEvent[] {
    return this.#games.getRunningGames().filter(({ classId }) => PLAYED_GAME_IDS.includes(classId));
  }
}
