import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import type { PostGameMatchFragment } from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcPostGameDataSourceSet } from '@corvantile/game-lol/post-game/data-source';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import {
  PostGameDataError,
  PostGameDataSource,
  type PostGameResult,
} from '@corvantile/game-lol/types/post-game';
import type {
  FinalHighlightsResult,
  LolPostGameHighlightsServiceImpl,
} from '../highlights/judging/final-highlights-service';
import { getLogger, LolLoggingCategory } from '../logging';
import {
  isPostGameDataError,
  type MatchRecords,
  type PostGameDataFailure,
  processPostGameData,
} from './choose-source';
import { connectRoles } from './connect-roles';
import type { GameUpdates } from './game-update';

const logger = getLogger(LolLoggingCategory.LolPostGameController);

export type Judge = Pick<LolPostGameHighlightsServiceImpl, 'processFinalHighlights' | 'reset'>;

/** Uploads a match, has its clips judged meanwhile, and sends the windows one result. */
export class MatchFinisher {
  readonly #bus: BaseEventBus;
  readonly #updates: GameUpdates;
  readonly #judge: Judge;
  readonly #clock: Pick<Clock, 'now'>;

  constructor(bus: BaseEventBus, updates: GameUpdates, judge: Judge, clock: Pick<Clock, 'now'>) {
    this.#bus = bus;
    this.#updates = updates;
    this.#judge = judge;
    this.#clock = clock;
  }

  /** `isCurrent` says no once the next match has begun. */
  async finish(matchId: number, set: LcPostGameDataSourceSet, isCurrent: () => boolean): Promise<void> {
    const chosen = processPostGameData(set, this.#clock.now());
    const { dataSource } = chosen;
    if (isPostGameDataError(chosen)) {
      logger.error("can't process post game data", { dataSource, error: chosen.error });
      return this.#onPostGameDataFail(set.lcuState, chosen);
    }
    logger.info('start process post game data');
    logger.debug('PostGameService: post-game data after processing', {
      participants: chosen.match.participants?.length,
      frames: chosen.timeline.frames?.length,
      dataSource,
    });
    try {
      const [matchData, verdict] = await this.#uploadAndJudge(set, chosen);
      this.#onPostGameDataSuccess(set.lcState, matchData, verdict, dataSource);
    } catch (error) {
      const errorMessage = getErrorMessage(error);
      logger.error('post game data processing failed with error', { errorMessage });
      this.#onPostGameDataFail(set.lcuState, {
        error: PostGameDataError.RUNTIME_ERROR,
        errorMessage,
        dataSource: PostGameDataSource.NONE,
      });
    }
    const hasNextMatchBegun = !isCurrent();
    await this.#judge.reset(matchId, hasNextMatchBegun);
  }

  async #uploadAndJudge(set: LcPostGameDataSourceSet, { match, timeline }: MatchRecords) {
    const { capturingResult, lcuState, liveGameState, liveGameStateTimeLine: liveTimeline } = set;
    const queueRank = set.lcState.player.queueRank;
    const [upload, judging] = await Promise.allSettled([
      this.#updates.mutatePostGameData(lcuState, { match, timeline }),
      this.#judge.processFinalHighlights({
        capturingResult,
        match,
        timeline,
        lcuState,
        liveGameState,
        liveTimeline,
        queueRank,
      }),
    ]);
    logger.info('end process post game data', {
      postGameStatus: upload.status,
      highlightsStatus: judging.status,
    });
    return [valueOf(upload), valueOf(judging)] as const;
  }

  #onPostGameDataSuccess(
    { alliesTeam, enemiesTeam }: LcState,
    matchData: PostGameMatchFragment | null,
    verdict: FinalHighlightsResult | null,
    dataSource: PostGameDataSource,
  ): void {
    const result: PostGameResult = { matchData, highlights: verdict?.highlights ?? null, dataSource };
    logger.debug('on post game success - matchData', { matchId: matchData?.matchId });
    logger.info('on post game success', { highlights: result.highlights?.length, dataSource });
    if (verdict) {
      result.highlightsError = verdict.error;
      result.highlightsErrorMessage = verdict.errorMessage;
    }
    if (matchData) {
      const members = [...alliesTeam, ...enemiesTeam];
      logger.debug('on post game success - lcState post-processing', { members: members.length });
      connectRoles(matchData, members);
    } else result.postGameError = PostGameDataError.NO_DATA_FROM_BE;

    const { matchData: _, highlights, ...outcome } = result;
    logger.info('ready to send | post game data - success', {
      isMatchData: !!matchData,
      isHighlights: !!highlights,
      ...outcome,
    });
    this.#bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_LC_POST_GAME_DATA, result);
  }

  #onPostGameDataFail({ matchId, observableSummoner }: LcuState, failure: PostGameDataFailure): void {
    const { region, riotId } = observableSummoner ?? {};
    const errors = { postGameError: failure.error, postGameErrorMessage: failure.errorMessage };
    logger.error('ready to send | post game data - fail', { matchId, region, riotId, ...errors });
    this.#bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_LC_POST_GAME_DATA, {
      matchData: null,
      highlights: null,
      ...errors,
      dataSource: failure.dataSource,
    });
  }
}

function valueOf<Value>(outcome: PromiseSettledResult<Value>): Value | null {
  if (outcome.status === 'fulfilled') return outcome.value;
  logger.error(outcome.reason);
  return null;
}
