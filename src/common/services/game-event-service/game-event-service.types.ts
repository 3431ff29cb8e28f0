import type { GameError } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameInfoSnapshot } from '@corvantile/platform/overlay/game-events-provider.types';

/**
 * The only listener of the platform's game events provider. It turns the provider's reports into `GAME_LAUNCHED`,
 * `GAME_EXIT`, `GAME_INFO`, `GAME_EVENT` and `GAME_DATA_AVAILABLE`, and keeps the list of games that cannot be served.
 */
export interface GameEventService {
  /**
   * The provider's snapshot of a game, by default of the active one; nothing while the provider is not ready.
   * Fails with "no active game" for the id 0.
   */
  getInfoForActiveGame(gameId?: number): Promise<GameInfoSnapshot | undefined>;
  getInfo(gameId: number): Promise<GameInfoSnapshot | undefined>;
  /** The games that were detected and have not exited, oldest first. */
  getActiveGameIds(): number[];
  /**
   * Whether the provider tells what happens inside a running game. Absent until it has answered, and where it
   * does not answer.
   */
  hasFeatures(gameId: number): boolean | undefined;
  /** The game detected last, or 0. */
  getActiveGameId(): number;
  getGameErrors(): GameError[];
  clearGameError(gameId: number): void;
}
