import type { LiveCompanionOverallStatus } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';

/** What decides the set of a match. */
export interface TftGameSetInputs {
  gameVersion: string | null;
  queueId: number | null;
}

export interface TftCurrentSummoner {
  gameName: string;
  tagLine: string;
  region: Region;
}

/** What can be read of the TFT session, which is kept in the same record as LoL's. Every answer is a copy. */
export interface TftClientStateAccess {
  getState(): LcuState;
  /** The session as the web app's live companion shows it. */
  getLcState(): LcState;
  getOverallStatus(): Promise<LiveCompanionOverallStatus>;
  getGameVersion(): Promise<string | null>;
  getGameSetInputs(): TftGameSetInputs;
  /** Null until both the Riot ID and the region are known. */
  getCurrentSummoner(): Promise<TftCurrentSummoner | null>;
}
