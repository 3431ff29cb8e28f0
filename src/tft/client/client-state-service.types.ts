import type { TftClientStateAccess, TftGameSetInputs } from '@corvantile/game-tft/client/client-state';

export const GAME_SET_INPUT_TIMEOUT_MS = 30_000;

/** Follows the session through the game events provider, and announces it under `TftClientEventKeys`. */
export interface TftClientStateService extends TftClientStateAccess {
  /** The launcher calls it after every controller has started, so none of them may wait for a state there. */
  start(): Promise<void>;
  stop(): void;
  /** Applies the provider's snapshot of a game. Never fails. */
  initialize(gameId: number): Promise<void>;
  /** Both inputs, or after `GAME_SET_INPUT_TIMEOUT_MS` those that are known. Null when aborted. */
  waitForGameSetInputs(signal: AbortSignal): Promise<TftGameSetInputs | null>;
}
