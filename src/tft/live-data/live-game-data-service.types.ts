import type { LiveGameEvent } from '@corvantile/common/game-controllers/base-live-data-controller';
import type { TftLiveDataAccess, TftPlayerTagline } from '@corvantile/game-tft/live-data/records';
import type { GameInfoSnapshot } from '@corvantile/platform/overlay/game-events-provider.types';

/** Keeps what the provider reports of the match, in the records of the loaded set, and announces each change. */
export interface TftLiveGameDataService extends TftLiveDataAccess {
  /** Forgets the last match, and takes what there is of a running one from the provider's snapshot. */
  start(): void;
  /** The data stay until the next start. What the provider kept of the match goes with the game. */
  stop(hasGameExited?: boolean): void;
  reset(): void;
  /** Works whether the service is started or not. */
  processEvent(feature: string, update: LiveGameEvent | null | undefined): void;
  checkInGameData(): void;
  /** Fails while no TFT game runs, and when the provider does not answer. */
  getGameInfo(): Promise<GameInfoSnapshot>;
  /** The match's players as far as they are known. `TFT_PLAYERS_TAGLINE` follows each list with somebody new. */
  getPlayers(): readonly TftPlayerTagline[];
}
