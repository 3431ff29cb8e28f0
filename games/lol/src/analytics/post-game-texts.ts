/*
 * Translates post-game codes into the texts that analytics sends. Each mapper looks its code up in
 * a constant map and falls back to the unknown text.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import {
  LcPostGameDataSource,
  LcPostGameLoadingError,
  PostGameDataError,
  PostGameDataSource,
} from '../types/post-game';

/**
 * Null is allowed as a key type so that a lookup needs no check first. NONE has a text of its own
 * and is not the same as unknown.
 */
const DATA_SOURCE_TEXTS = new Map<Nullable<PostGameDataSource>, LcPostGameDataSource>([
  [PostGameDataSource.MATCH_DETAIL_AND_TIMELINE, LcPostGameDataSource.MatchDetailsAndTimeline],
  [PostGameDataSource.END_OF_GAME, LcPostGameDataSource.EndOfGame],
  [PostGameDataSource.NONE, LcPostGameDataSource.None],
]);

/**
 * A Map is not checked for completeness: a new code without an entry still compiles and is
 * reported as unknown.
 */
const ERROR_TEXTS = new Map<Nullable<PostGameDataError>, LcPostGameLoadingError>([
  [PostGameDataError.NO_DATA_FROM_RIOT_CLIENT_API, LcPostGameLoadingError.NoDataFromRiotClientApi],
  [PostGameDataError.RUNTIME_ERROR, LcPostGameLoadingError.RuntimeError],
  [PostGameDataError.NO_DATA_FROM_BE, LcPostGameLoadingError.NoDataFromBe],
  [PostGameDataError.DATA_MAPPING_ERROR, LcPostGameLoadingError.DataMappingError],
  [PostGameDataError.NO_GAME_LIVE_DATA, LcPostGameLoadingError.NoGameLiveData],
  [PostGameDataError.NO_LC_DATA, LcPostGameLoadingError.NoLiveCompanionData],
]);

export function mapDataSource(dataSource: Nullable<PostGameDataSource>): LcPostGameDataSource {
  return DATA_SOURCE_TEXTS.get(dataSource) ?? LcPostGameDataSource.Unknown;
}

/**
 * For example, 'NO_LC_DATA' becomes 'No live companion data', while null, having no entry, becomes
 * the unknown text.
 */
export function mapError(error: Nullable<PostGameDataError>): LcPostGameLoadingError {
  return ERROR_TEXTS.get(error) ?? LcPostGameLoadingError.Unknown;
}
