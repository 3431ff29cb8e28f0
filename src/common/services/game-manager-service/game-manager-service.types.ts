import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameWindowInfo } from '@corvantile/corv-shared/desktop/types/game-window';

export interface RunningGame extends GameLaunchedEvent {
  /** Some games' programs hold the menus too: whether this one shows only those. */
  isInMenus?: boolean;
}

/** The register of running games and their windows, by the platform's game id. */
export interface GameManagerService {
  getGameRunningInfo(id: number): RunningGame | undefined;
  /** When its run was first reported, on the clock's monotonic scale: soon after the app's start if it ran before. */
  getLaunchTime(id: number): number | undefined;
  /** The game's own module tells it. Forgotten with the game's exit. */
  setInMenus(id: number, isInMenus: boolean): void;
  /** Oldest first. */
  getRunningGames(): GameLaunchedEvent[];
  /** Whether any game runs at all, also one that the app does not support. */
  hasRunningGame(): boolean;
  /** Null after the game's exit or a report without a window; absent before the first report. */
  getGameWindowInfo(id: number): GameWindowInfo | null | undefined;
  /** Null when the game exits first. With a limit other than 0, fails with "timeout" once it has passed. */
  gameWindowAppears(id: number, timeoutMs?: number): Promise<GameWindowInfo | null>;
}
