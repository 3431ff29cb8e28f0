import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { LcPostGameDataSourceSet } from '@corvantile/game-lol/post-game/data-source';
import type { EndOfGameStatsBlock } from '@corvantile/game-lol/post-game/end-of-game-stats';
import type { MatchDetailsData } from '@corvantile/game-lol/post-game/match-details';
import type { MatchTimelineData } from '@corvantile/game-lol/post-game/match-timeline';
import { PostGameDataError, PostGameDataSource } from '@corvantile/game-lol/types/post-game';
import { getLogger, LolLoggingCategory } from '../logging';
import { mapMatchDetailsData } from './rebuild/match-details';
import { mapTimelineData } from './rebuild/match-timeline';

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

type Inputs = Pick<LcPostGameDataSourceSet, 'postGameDataSource'> & Partial<LcPostGameDataSourceSet>;

export function isPostGameDataError(result: PostGameDataResult): result is PostGameDataFailure {
  return 'error' in result;
}

/** The client's own two records, or else both rebuilt: the participant ids of the two kinds need not agree. */
export function processPostGameData(inputs: Inputs, now: number): PostGameDataResult {
  const { match, timeline, endOfGame } = inputs.postGameDataSource;
  const counts = {
    matchId: inputs.lcuState?.matchId,
    players: inputs.liveGameState?.players.length,
    events: inputs.liveGameState?.gameEvents.length,
    timelineEntries: inputs.liveGameStateTimeLine?.size,
  };
  logger.debug('processPostGameData', counts);
  logger.debug('post-game data from lcu', { match: !!match, timeline: !!timeline, endOfGame: !!endOfGame });
  if (match && timeline) return { match, timeline, dataSource: PostGameDataSource.MATCH_DETAIL_AND_TIMELINE };
  if (!endOfGame)
    return { error: PostGameDataError.NO_DATA_FROM_RIOT_CLIENT_API, dataSource: PostGameDataSource.NONE };
  logger.debug('end of game data', { gameId: endOfGame.gameId, ...counts });
  return { ...mapEndOfGameData(endOfGame, inputs, now), dataSource: PostGameDataSource.END_OF_GAME };
}

function mapEndOfGameData(
  endOfGame: EndOfGameStatsBlock,
  { lcState, lcuState, liveGameState, liveGameStateTimeLine }: Inputs,
  now: number,
): MatchRecords | Failure {
  if (!liveGameState || !liveGameStateTimeLine) return { error: PostGameDataError.NO_GAME_LIVE_DATA };
  if (!lcuState || !lcState) return { error: PostGameDataError.NO_LC_DATA };
  try {
    const match = mapMatchDetailsData(endOfGame, {
      players: liveGameState.players,
      playersLiveStats: liveGameState.stats,
      summonerRegion: lcState.player.summonerRegion,
      queueId: lcuState.queueInfo?.id,
      queueType: lcState.queueType,
      now,
    });
    const timeline = mapTimelineData(liveGameState, liveGameStateTimeLine, lcState.queueType);
    return match ? { match, timeline } : { error: PostGameDataError.DATA_MAPPING_ERROR };
  } catch (error) {
    return { error: PostGameDataError.RUNTIME_ERROR, errorMessage: getErrorMessage(error) };
  }
}
