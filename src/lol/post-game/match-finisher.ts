/*
 * Takes a finished match from its records to one result for the windows. The records are chosen
 * first; if that fails, the failure is told and the end screen is ignored from then on. Otherwise
 * upload and judging run side by side, and their outcomes are merged into a result even when one
 * of them fails. What is done is noted in the storage along the way, and a later call with the
 * same match reads those notes from the played match to skip what is done and to stay silent once
 * a result was told.
 */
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
import type { ClientMatchReader } from './client-data';
import { connectRoles } from './connect-roles';
import type { GameUpdates } from './game-update';
import type { LolLcPostGameDataStorageImpl } from './post-game-storage';
import type { UnfinishedMatch } from './unfinished-match';

const logger = getLogger(LolLoggingCategory.LolPostGameController);

export type Judge = Pick<
  LolPostGameHighlightsServiceImpl,
  'processFinalHighlights' | 'canSaveClips' | 'reset'
>;

/** Uploads a match, has its clips judged meanwhile, and sends the windows one result. */
export class MatchFinisher {
  readonly #bus: BaseEventBus;
  readonly #updates: GameUpdates;
  readonly #client: Pick<ClientMatchReader, 'ignoreEndScreen'>;
  readonly #judge: Judge;
  readonly #storage: Pick<LolLcPostGameDataStorageImpl, 'note'>;

  constructor(
    bus: BaseEventBus,
    updates: GameUpdates,
    client: Pick<ClientMatchReader, 'ignoreEndScreen'>,
    judge: Judge,
    storage: Pick<LolLcPostGameDataStorageImpl, 'note'>,
  ) {
    this.#bus = bus;
    this.#updates = updates;
    this.#client = client;
    this.#judge = judge;
    this.#storage = storage;
  }

  /** Whether clips that had to wait can be saved now. */
  canSaveClips(matchId: number, isFirstTry: boolean): Promise<boolean> {
    return this.#judge.canSaveClips(matchId, isFirstTry);
  }

  /**
   * Does what has not been done for the match yet. False when something is left; `UnfinishedMatch` says what that may be,
   * and when it is tried again.
   */
  async finish(played: UnfinishedMatch, records: PostGameClientData): Promise<boolean> {
    const { matchId } = played;
    const chosen = processPostGameData(played, records);
    const { dataSource } = chosen;
    if (isPostGameDataError(chosen)) {
      logger.error("can't process post game data", { dataSource, error: chosen.error });
      this.#onPostGameDataFail(played, chosen);
      // Without this the next try could get the same end screen again and fail in the same way.
      this.#client.ignoreEndScreen(matchId);
      // Noted although nothing is uploaded or judged: a later try may still do both, but must not
      // send the windows a second result.
      await this.#storage.note(matchId, { isTold: true });
      return false;
    }
    logger.info('start process post game data', {
      participants: chosen.match.participants?.length,
      frames: chosen.timeline.frames?.length,
      dataSource,
    });
    const { isUploaded, isJudged } = await this.#uploadAndJudge(played, chosen);
    await this.#storage.note(matchId, { isTold: true, isJudged });
    // Runs in the try that settles the judging. A try made for the upload alone comes with
    // isJudged already true and skips it.
    if (isJudged && !played.isJudged) await this.#judge.reset(matchId);
    return isUploaded && isJudged;
  }

  async #uploadAndJudge(
    played: UnfinishedMatch,
    chosen: MatchRecords & { dataSource: PostGameDataSource },
  ): Promise<{ isUploaded: boolean; isJudged: boolean }> {
    const { match, timeline, dataSource } = chosen;
    const { queueRank } = played.companion;
    // Waits for both to settle, so a rejected upload doesn't cost the highlights, nor a failed
    // judging the match data. An upload noted earlier is reused as it is, and a finished judging
    // is passed over with null.
    const [upload, judging] = await Promise.allSettled([
      played.matchData ?? this.#upload(played, { match, timeline }),
      played.isJudged ? null : this.#judge.processFinalHighlights({ ...played, match, timeline, queueRank }),
    ]);
    logger.info('end process post game data', {
      postGameStatus: upload.status,
      highlightsStatus: judging.status,
    });
    const [matchData, verdict] = [valueOf(upload), valueOf(judging)];
    try {
      // Connecting the roles and dispatching can throw; the windows then get a failure in place of
      // the result, and the notes about upload and judging still count.
      this.#onPostGameDataSuccess(played, matchData, verdict, dataSource);
    } catch (error) {
      const errorMessage = getErrorMessage(error);
      logger.error('post game data processing failed with error', { errorMessage });
      this.#onPostGameDataFail(played, {
        error: PostGameDataError.RUNTIME_ERROR,
        errorMessage,
        dataSource: PostGameDataSource.NONE,
      });
    }
    // Without a verdict, since highlights are off by now, clips that have waited go on waiting.
    const isJudged = verdict ? !verdict.areClipsWaiting : played.isJudged !== false;
    // A verdict with an error but no waiting clips counts as judged. With no verdict, isJudged
    // undefined gives true, so a judging that threw is not repeated, while false, left by clips
    // that waited, stays false.
    return { isUploaded: matchData !== null, isJudged };
  }

  async #upload(
    { matchId, lcuState }: UnfinishedMatch,
    records: MatchRecords,
  ): Promise<PostGameMatchFragment | null> {
    const matchData = await this.#updates.mutatePostGameData(lcuState, records);
    // Noted as soon as the backend has answered and not after the judging, which may take much
    // longer. If the app quits in between, the next start finds the match data and doesn't upload
    // again.
    if (matchData) await this.#storage.note(matchId, { matchData });
    return matchData;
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
    // The result already holds this same object, so the roles filled in here reach the windows
    // too.
    if (matchData) connectRoles(matchData, played.companion.roles);
    else result.postGameError = PostGameDataError.NO_DATA_FROM_BE;

    // The match data is left out of the log line and shown there as a flag, the highlights as a
    // count.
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

  #send({ matchId, isTold }: UnfinishedMatch, result: PostGameResult): void {
    if (isTold) logger.info('not sent, since it or a later match has had its result', { matchId });
    else this.#bus.dispatchEvent(LOL_IPC_MESSAGE.LOL_LC_POST_GAME_DATA, result);
  }
}

function valueOf<Value>(outcome: PromiseSettledResult<Value>): Value | null {
  if (outcome.status === 'fulfilled') return outcome.value;
  // The reason ends here in the log. To the caller a rejection looks the same as an outcome of
  // null.
  logger.error(outcome.reason);
  return null;
}
