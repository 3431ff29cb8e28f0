/*
 * Decides which records describe a finished match, and tags them with the source they came from.
 * The client's match details and timeline win when both are there; otherwise both are rebuilt from
 * the end-of-game block and what was gathered live. Failures come back as values of the same union
 * and are not thrown, so a caller has to narrow the result with the guard before it reads a match.
 */
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { PostGameClientData } from '@corvantile/game-lol/post-game/data-source';
import type { EndOfGameStatsBlock } from '@corvantile/game-lol/post-game/end-of-game-stats';
import type { MatchDetailsData } from '@corvantile/game-lol/post-game/match-details';
import type { MatchTimelineData } from '@corvantile/game-lol/post-game/match-timeline';
import { PostGameDataError, PostGameDataSource } from '@corvantile/game-lol/types/post-game';
import { getLogger, LolLoggingCategory } from '../logging';
import { mapMatchDetailsData } from './rebuild/match-details';
import { mapTimelineData } from './rebuild/match-timeline';
import type { UnfinishedMatch } from './unfinished-match';

const logger = getLogger(LolLoggingCategory.LolLcPostGameService);

export interface MatchRecords {
  match: MatchDetailsData;
  timeline: MatchTimelineData;
}

interface Failure {
  error: PostGameDataError;
  errorMessage?: string;
}

type Sourced<Outcome> = Outcome & { dataSource: PostGameDataSource };
export type PostGameDataFailure = Sourced<Failure>;
export type PostGameDataResult = Sourced<MatchRecords> | PostGameDataFailure;

export function isPostGameDataError(result: PostGameDataResult): result is PostGameDataFailure {
  // Only a failure has this key, so a record type that gained a field named error would be taken
  // for a failure.
  return 'error' in result;
}

/** The client's own two records, or else both rebuilt: the participant ids of the two kinds need not agree. */
export function processPostGameData(
  played: UnfinishedMatch,
  records: PostGameClientData,
): PostGameDataResult {
  const { match, timeline, endOfGame } = records;
  logger.debug('post-game data from lcu', { match: !!match, timeline: !!timeline, endOfGame: !!endOfGame });
  if (match && timeline) return { match, timeline, dataSource: PostGameDataSource.MATCH_DETAIL_AND_TIMELINE };
  if (!endOfGame)
    return { error: PostGameDataError.NO_DATA_FROM_RIOT_CLIENT_API, dataSource: PostGameDataSource.NONE };
  // The mapping doesn't know its source, so the tag is added here, to a rebuilt match and to a
  // mapping failure alike.
  return { ...mapEndOfGameData(endOfGame, played), dataSource: PostGameDataSource.END_OF_GAME };
}

function mapEndOfGameData(
  endOfGame: EndOfGameStatsBlock,
  { lcuState, companion, liveGameState, liveTimeline, beganAt }: UnfinishedMatch,
): MatchRecords | Failure {
  try {
    const match = mapMatchDetailsData(endOfGame, {
      players: liveGameState.players,
      playersLiveStats: liveGameState.stats,
      summonerRegion: companion.summonerRegion,
      queueId: lcuState.queueInfo?.id,
      queueType: companion.queueType,
      beganAt,
    });
    // Runs before the match is checked, so a throw in here gives RUNTIME_ERROR even where the
    // match itself could not be mapped.
    const timeline = mapTimelineData(liveGameState, liveTimeline, companion.queueType);
    return match ? { match, timeline } : { error: PostGameDataError.DATA_MAPPING_ERROR };
  } catch (error) {
    return { error: PostGameDataError.RUNTIME_ERROR, errorMessage: getErrorMessage(error) };
  }
}
