/*
 * Sets how long one try of each request may take and how it is repeated. The retry configs are
 * copies of a common default that differ in their log message, with two kinds of exception: static
 * data has its own backoff, and the game update has conditions on the answer. The request
 * functions combine a timeout and a config from here; the challenge mutations take a config alone.
 */
import { DEFAULT_RETRY_CONFIG, type RetryConfig } from '@corvantile/common/utils/request';
import type { LolLiveCompanionGameUpdateMutation } from '@corvantile/game-lol/api/dynamic/operations.generated';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolLcRequestConfig);

// In milliseconds, for one try.
export const LcChampionBuildsRequestTimeout = 60_000;
export const LcCustomChampionBuildsRequestTimeout = 60_000;
export const LcStaticDataTimeout = 30_000;
export const LcMayhemAugmentsTimeout = 30_000;
export const LcChampionCombosRequestTimeout = 30_000;
export const LcObservableSummonerChampionStaticDataQueryTimeout = 10_000;
export const LcObservableSummonerDynamicDataQueryTimeout = 10_000;
export const LcSummonerDynamicDataQueryTimeout = 10_000;
export const LcAramSummonerDynamicDataQueryTimeout = 10_000;
export const LcSummonerStaticDataQueryTimeout = 10_000;
export const LolGameUpdateMutationRequestTimeout = 10_000;

/**
 * Spreads the default into a new object, so the shared one stays untouched and its other settings
 * still hold. The fixed message says which request it was, and the retry helper's own text goes
 * along as `msg`.
 */
function warningOfEachRetry(message: string): RetryConfig {
  return { ...DEFAULT_RETRY_CONFIG, logger: (msg) => logger.warn(message, { msg }) };
}

export const LcStaticDataRetryConfig: RetryConfig = {
  ...warningOfEachRetry('fetch live companion static data retry'),
  // Must follow the spread, or the default would win. The wait grows in step with the attempt: a
  // delay of 100 gives 200 for attempt 1 and 600 for attempt 3.
  backoff: (attempt, delay) => delay * attempt * 2,
};
export const LcChampionBuildsRequestRetryConfig = warningOfEachRetry(
  'fetch live companion champion builds retry',
);
export const LcCustomChampionBuildsRequestRetryConfig = warningOfEachRetry(
  'fetch live companion champion custom builds retry',
);
export const LcMayhemAugmentsCatalogRetryConfig = warningOfEachRetry('fetch mayhem augments catalog retry');
export const LcChampionMayhemAugmentsRetryConfig = warningOfEachRetry('fetch champion mayhem augments retry');
export const LcObservableSummonerChampionStaticDataQueryRetryConfig = warningOfEachRetry(
  'fetch champion combos retry',
);
export const LcObservableSummonerDynamicQueryRetryConfig = warningOfEachRetry(
  'fetch lc observable summoner dynamic data retry',
);
export const LcSummonerDynamicQueryRetryConfig = warningOfEachRetry(
  'fetch lc team summoner dynamic data retry',
);
export const LcAramSummonerDynamicQueryRetryConfig = warningOfEachRetry(
  'fetch lc aram team summoner dynamic data retry',
);
export const LcSummonerStaticQueryRetryConfig = warningOfEachRetry(
  'fetch lc team summoner static data retry',
);
export const LcChampionCombosRequestRetryConfig = warningOfEachRetry(
  'fetch live companion champion combos retry',
);

export const PauseChallengeMutationRetryConfig = warningOfEachRetry('Retry pause challenge mutation');
export const ActivateChallengeMutationRetryConfig = warningOfEachRetry('Retry Activate challenge mutation');
export const CancelChallengeMutationRetryConfig = warningOfEachRetry('Retry Cancel challenge mutation');
export const RestartChallengeMutationRetryConfig = warningOfEachRetry('Retry restart challenge mutation');
export const ResumeChallengeMutationRetryConfig = warningOfEachRetry('Retry resume challenge mutation');
export const AcknowledgeChallengeMutationRetryConfig = warningOfEachRetry(
  'Retry acknowledge challenge mutation',
);

/**
 * Typed by the mutation's answer so that `until` can look into it; null stands for a try without
 * data.
 */
type GameUpdateRetryConfig = RetryConfig<LolLiveCompanionGameUpdateMutation | null>;

const gameUpdateRetries = warningOfEachRetry('Post-game data: Retry lol game update mutation');

/** Nothing waits for this announcement, so it is repeated only when it times out or the backend objects. */
export const LolGameStartedUpdateMutationRequestRetryConfig: GameUpdateRetryConfig = {
  ...gameUpdateRetries,
  // A null answer ends the retries too, since `!undefined` is true. An empty `errors` list does
  // not, because an array is truthy.
  until: (result) => !result?.lol?.gameUpdate?.errors,
};

export const LolGameFinishedUpdateMutationRequestRetryConfig: GameUpdateRetryConfig = {
  ...gameUpdateRetries,
  // Stricter than the rule for a start: a null answer, or one without a match, leads to another
  // try, because the caller wants the summary.
  until: (result) => Boolean(result?.lol?.gameUpdate?.match),
};
