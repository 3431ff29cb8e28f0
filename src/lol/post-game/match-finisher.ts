import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { PostGameMatchFragment } from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { PostGameClientData } from '@corvantile/game-lol/post-game/data-source';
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
import type { UnfinishedMatch } from './unfinished-match';

const logger = getLogger(LolLoggingCategory.LolPostGameController);

export type Judge = Pick<LolPostGameHighlightsServiceImpl, 'processFinalHighlights' | 'reset'>;

/** Uploads a match, has its clips judged meanwhile, and sends the windows one result. */
export class MatchFinisher {
  readonly #bus: BaseEventBus;
  readonly #updates: GameUpdates;
  readonly #judge: Judge;

  constructor(bus: BaseEventBus, updates: GameUpdates, judge: Judge) {
    this.#bus = bus;
    this.#updates = updates;
    this.#judge = judge;
  }

  /** False when the backend did not take the match. Then only the upload is left to do. */
  async finish(played: UnfinishedMatch, records: PostGameClientData): Promise<boolean> {
    const chosen = processPostGameData(played, records);
    const { dataSource } = chosen;
    let isUploaded = true;
    if (isPostGameDataError(chosen)) {
      logger.error("can't process post game data", { dataSource, error: chosen.error });
      this.#onPostGameDataFail(played, chosen);
    } else {
      logger.info('start process post game data', {
        participants: chosen.match.participants?.length,
        frames: chosen.timeline.frames?.length,
        dataSource,
      });
      if (played.isJudged) return Boolean(await this.#updates.mutatePostGameData(played.lcuState, chosen));
      isUploaded = await this.#uploadAndJudge(played, chosen);
    }
    await this.#judge.reset(played.matchId);
    return isUploaded;
  }

  async #uploadAndJudge(
    played: UnfinishedMatch,
    { match, timeline, dataSource }: MatchRecords & { dataSource: PostGameDataSource },
  ): Promise<boolean> {
    const { lcuState, companion } = played;
    const [upload, judging] = await Promise.allSettled([
      this.#updates.mutatePostGameData(lcuState, { match, timeline }),
      this.#judge.processFinalHighlights({ ...played, match, timeline, queueRank: companion.queueRank }),
    ]);
    logger.info('end process post game data', {
      postGameStatus: upload.status,
      highlightsStatus: judging.status,
    });
    const matchData = valueOf(upload);
    try {
      this.#onPostGameDataSuccess(played, matchData, valueOf(judging), dataSource);
    } catch (error) {
      const errorMessage = getErrorMessage(error);
      logger.error('post game data processing failed with error', { errorMessage });
      this.#onPostGameDataFail(played, {
        error: PostGameDataError.RUNTIME_ERROR,
        errorMessage,
        dataSource: PostGameDataSource.NONE,
      });
    }
    return matchData !== null;
  }

  #onPostGameDataSuccess(
    played: UnfinishedMatch,
    matchData: PostGameMatchFragment | null,
    verdict: FinalHighlightsResult | null,
    dataSource: PostGameDataSource,
  ): void {
    const result: PostGameResult = { matchData, highlights: verdict?.highlights ?? null, dataSource };
    if (verdict) {
      result.highlightsError = verdict.error;
      result.highlightsErrorMessage = verdict.errorMessage;
    }
    if (matchData) connectRoles(matchData, played.companion.roles);
    else result.postGameError = PostGameDataError.NO_DATA_FROM_BE;

    const { matchData: _, highlights, ...outcome } = result;
    logger.info('ready to send | post game data - success', {
      isMatchData: !!matchData,
      highlights: highlights?.length,
      ...outcome,
    });
    this.#send(played, result);
  }

  #onPostGameDataFail(played: UnfinishedMatch, failure: PostGameDataFailure): void {
    const { matchId, lcuState } = played;
    const { region, riotId } = lcuState.observableSummoner ?? {};
    const errors = { postGameError: failure.error, postGameErrorMessage: failure.errorMessage };
    logger.error('ready to send | post game data - fail', { matchId, region, riotId, ...errors });
    this.#send(played, { matchData: null, highlights: null, ...errors, dataSource: failure.dataSource });
  }

  #send({ matchId, isOvertaken }: UnfinishedMatch, result: PostGameResult): void {
    if (isOvertaken) logger.info('not sent, since a later match has had its result', { matchId });
    else this.#bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_LC_POST_GAME_DATA, result);
  }
}

function valueOf<Value>(outcome: PromiseSettledResult<Value>): Value | null {
  if (outcome.status === 'fulfilled') return outcome.value;
  logger.error(outcome.reason);
  return null;
}
