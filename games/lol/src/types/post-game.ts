/*
 * Defines the vocabulary for how processing a finished match turned out, and the result object
 * that takes it to the pages. Sources and data errors exist in two spellings, codes for the result
 * and readable texts for analytics, so an addition to one set usually needs a partner in the
 * other.
 */
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import type { PostGameMatchFragment } from '../api/dynamic/operations.generated';
import type { VideoHighlightItem } from '../highlights/video-item';

/** What the game client could tell about the finished match. */
export const PostGameDataSource = {
  MATCH_DETAIL_AND_TIMELINE: 'MATCH_DETAIL_AND_TIMELINE',
  END_OF_GAME: 'END_OF_GAME',
  NONE: 'NONE',
} as const;
export type PostGameDataSource = EnumValue<typeof PostGameDataSource>;

/**
 * The analytics names are not mechanical copies: `NO_LC_DATA` corresponds to 'No live companion
 * data', and `UNKNOWN_ERROR` to plain 'Unknown'.
 */
export const PostGameDataError = {
  UNKNOWN_ERROR: 'UNKNOWN_ERROR',
  RUNTIME_ERROR: 'RUNTIME_ERROR',
  NO_GAME_LIVE_DATA: 'NO_GAME_LIVE_DATA',
  NO_LC_DATA: 'NO_LC_DATA',
  DATA_MAPPING_ERROR: 'DATA_MAPPING_ERROR',
  NO_DATA_FROM_RIOT_CLIENT_API: 'NO_DATA_FROM_RIOT_CLIENT_API',
  NO_DATA_FROM_BE: 'NO_DATA_FROM_BE',
} as const;
export type PostGameDataError = EnumValue<typeof PostGameDataError>;

/**
 * Key and text are the same except for `RTSS_CONFLICT`, whose text is 'RIVA_TUNER_CONFLICT';
 * compare through the constant, not with the key typed out.
 */
export const PostGameHighlightsError = {
  EMPTY_MATCH_ID: 'EMPTY_MATCH_ID',
  NO_STATIC_DATA: 'NO_STATIC_DATA',
  HIGHLIGHTS_ARR_IS_EMPTY: 'HIGHLIGHTS_ARR_IS_EMPTY',
  RUNTIME_ERROR: 'RUNTIME_ERROR',
  OVERLAY_UNKNOWN_ERROR: 'OVERLAY_UNKNOWN_ERROR',
  UNSUPPORTED_DX_ERROR: 'UNSUPPORTED_DX_ERROR',
  UNSUPPORTED_DX_9_ERROR: 'UNSUPPORTED_DX_9_ERROR',
  UNKNOWN_GRAPHIC_API: 'UNKNOWN_GRAPHIC_API',
  RTSS_CONFLICT: 'RIVA_TUNER_CONFLICT',
  GAME_CAPTURE_INJECTION_ERROR: 'GAME_CAPTURE_INJECTION_ERROR',
  GAME_CAPTURE_INJECTION_DISABLED: 'GAME_CAPTURE_INJECTION_DISABLED',
  NO_VIDEO_FRAMES: 'NO_VIDEO_FRAMES',
  LOCAL_STATIC_DATA_SERVER_NOT_INITIALIZED: 'LOCAL_STATIC_DATA_SERVER_NOT_INITIALIZED',
  DATABASE_ERROR: 'DATABASE_ERROR',
  VIDEO_FILE_SAVE_ERROR: 'VIDEO_FILE_SAVE_ERROR',
  VIDEO_THUMB_FILE_SAVE_ERROR: 'VIDEO_THUMB_FILE_SAVE_ERROR',
  META_DATA_CALC_ERROR: 'META_DATA_CALC_ERROR',
} as const;
export type PostGameHighlightsError = EnumValue<typeof PostGameHighlightsError>;

/** `PostGameDataSource` as analytics name it. */
export const LcPostGameDataSource = {
  MatchDetailsAndTimeline: 'Match details and timeline',
  EndOfGame: 'End of game',
  None: 'None',
  Unknown: 'Unknown',
} as const;
export type LcPostGameDataSource = EnumValue<typeof LcPostGameDataSource>;

/** `PostGameDataError` as analytics name it. */
export const LcPostGameLoadingError = {
  NoDataFromRiotClientApi: 'No data from riot client api',
  NoDataFromBe: 'No data from be',
  RuntimeError: 'Runtime error',
  DataMappingError: 'Data mapping error',
  NoGameLiveData: 'No game live data',
  NoLiveCompanionData: 'No live companion data',
  Unknown: 'Unknown',
} as const;
export type LcPostGameLoadingError = EnumValue<typeof LcPostGameLoadingError>;

/** What the pages are told when a match has been processed, with success or not. */
export interface PostGameResult {
  /**
   * Required but nullable, like `highlights`: a sender must state the absence, and either can be
   * null without the other.
   */
  matchData: PostGameMatchFragment | null;
  highlights: VideoHighlightItem[] | null;
  dataSource: PostGameDataSource;
  /**
   * May be absent, null or a code, so test for a value and not merely for the property.
   */
  highlightsError?: PostGameHighlightsError | null;
  highlightsErrorMessage?: string | null;
  /**
   * Unlike the highlights error, this does not admit null; leave it out when there is none.
   */
  postGameError?: PostGameDataError;
  postGameErrorMessage?: string;
}
