import type { TftClientStateAccess, TftGameSetInputs } from '@corvantile/game-tft/client/client-state';

export const GAME_SET_INPUT_TIMEOUT_MS = 30_000;

/**
 * Follows the session through the game events provider, or else through the game's log and launcher, and announces
 * it under `TftClientEventKeys`.
 */
export interface TftClientStateService extends TftClientStateAccess {
  /** The launcher calls it after every controller has started, so none of them may wait for a state there. */
  start(): Promise<void>;
  stop(): void;
  /** Applies the provider's snapshot of a game. Never fails. */
  initialize(gameId: number): Promise<void>;
  /**
   * Whether the provider tells what happens inside the match: shop, board, players and rounds. On a real PC it does
   * not, and whatever is made of that stays away.
   */
  hasMatchReports(): boolean;
  /**
   * Both inputs, or after `GAME_SET_INPUT_TIMEOUT_MS` those that are known; at once where nobody tells the version.
   * Null when aborted.
   */
  waitForGameSetInputs(signal: AbortSignal): Promise<TftGameSetInputs | null>;
}
