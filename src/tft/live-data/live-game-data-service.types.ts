import type { LiveGameEvent } from '@corvantile/common/game-controllers/base-live-data-controller';
import type { TftLiveDataAccess } from '@corvantile/game-tft/live-data/records';
import type { GameInfoSnapshot } from '@corvantile/platform/overlay/game-events-provider.types';

/** Keeps what the provider reports of the match, in the records of the loaded set, and announces each change. */
export interface TftLiveGameDataService extends TftLiveDataAccess {
  /** Forgets the last match, and takes the players, the match's state and its pieces from the provider's snapshot. */
  start(): void;
  /** The data stay until the next start. */
  stop(): void;
  reset(): void;
  /** Works whether the service is started or not. */
  processEvent(feature: string, update: LiveGameEvent | null | undefined): void;
  checkInGameData(): void;
  /** Fails while no TFT game runs. */
  getGameInfo(): Promise<GameInfoSnapshot | undefined>;
}
