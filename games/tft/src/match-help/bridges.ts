import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { GameSet } from '../types/game-set';
import type {
  TftCompetitorsMatchHistories,
  TftCurrentSummonerSpecificData,
  TftPreGameData,
  TftRecommendedCompositionsData,
  TftSummonerRef,
} from './records';

export interface TftPreGameDataBridge {
  /** Followed by `TFT_PRE_GAME_DATA_CHANGED`. */
  getPreGameData(): TftPreGameData;
}

/** Followed by `TFT_MATCH_HISTORY_DATA_CHANGED`. */
export interface TftMatchHistoryBridge {
  getMatchHistoryData(): TftCompetitorsMatchHistories;
  getIsLoading(): boolean;
  /** Never rejects. A history that is already held costs no request, and sends no event. */
  fetchData(summoner: TftSummonerRef): Promise<void>;
}

/** Followed by `TFT_CURRENT_SUMMONER_SPECIFIC_DATA_CHANGED`. */
export interface TftSummonerMetricsBridge {
  getMetricsData(): Nullable<TftCurrentSummonerSpecificData>;
  /** Rank, set and previous set, such as "GOLD-18-null". */
  getFiltersHash(): string | null;
}

export interface TftRecommendationsBridge {
  /** Followed by `TFT_RECOMMENDED_COMPOSITIONS_DATA_CHANGED`. */
  getRecommendedCompositions(): Nullable<TftRecommendedCompositionsData>;
  /** Followed by `TFT_RECOMMENDED_COMPOSITIONS_LOADING_CHANGED`. */
  getIsLoading(): boolean;
  /** Asks for what suits the player's champions and augments of this moment. Rejects when the request fails. */
  fetchData(gameSet: Nullable<GameSet>): Promise<void>;
}
