import { DEFAULT_RETRY_CONFIG, type RetryConfig } from '@corvantile/common/utils/request';
import { getLogger, TftLoggingCategory } from '../logging';

const logger = getLogger(TftLoggingCategory.TftApi);

/** In milliseconds, for one try. */
export const TftOverlayDataTimeout = 30_000;

function warningOfEachRetry(message: string): RetryConfig {
  return {
    ...DEFAULT_RETRY_CONFIG,
    backoff: (attempt, delay) => delay * attempt * 2,
    logger: (msg) => logger.warn(message, { msg }),
  };
}

export const TftOverlayStaticDataRetryConfig = warningOfEachRetry('fetch tft overlay static data retry');
export const TftOverlayGameSetDataRetryConfig = warningOfEachRetry('fetch tft overlay game set data retry');
export const TftOverlayDynamicDataRetryConfig = warningOfEachRetry('fetch tft overlay dynamic data retry');
export const TftOverlayCommunityCompositionsRetryConfig = warningOfEachRetry(
  'fetch tft overlay community compositions retry',
);
export const TftOverlayMyCompositionsRetryConfig = warningOfEachRetry(
  'fetch tft overlay my compositions retry',
);
export const TftOverlayPreGameDataRetryConfig = warningOfEachRetry('fetch tft overlay pre game data retry');
export const TftOverlayMatchHistoryRetryConfig = warningOfEachRetry(
  'fetch tft overlay match history data retry',
);
export const TftOverlayRecommendedCompositionsRetryConfig = warningOfEachRetry(
  'fetch tft overlay recommended compositions retry',
);
export const TftOverlayCurrentSummonerSpecificDataRetryConfig = warningOfEachRetry(
  'fetch tft overlay current summoner specific data retry',
);
