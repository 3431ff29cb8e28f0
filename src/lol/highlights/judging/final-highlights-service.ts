import { ClipRefused } from '@corvantile/common/services/video-capture-service/video-capture-service.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { CaptureResult } from '@corvantile/corv-shared/desktop/types/video-capture';
import { type HighlightRecord, summarizeHighlight } from '@corvantile/game-lol/highlights/highlight-record';
import type { VideoHighlightItem } from '@corvantile/game-lol/highlights/video-item';
import { PostGameHighlightsError as Code } from '@corvantile/game-lol/types/post-game';
import type { LolStaticDataServiceImpl } from '../../live-companion/static-data/static-data-service';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LolGameHighlightsManagerServiceImpl } from '../library/highlights-manager';
import { processVideoHighlightItems } from '../library/video-items';
import type { LolGameHighlightsServiceImpl } from '../recording/highlights-service';
import type { PostGameHighlightsStore } from '../store/clip-files';
import type { LolGameHighlightsDbServiceImpl } from '../store/highlights-db';
import { pickFinalHighlights } from './final-pick';
import { connectMetaData, type JudgedMatch, type JudgingContent } from './metadata';
import { handleEmptyFinalHighlights } from './no-clips';

const logger = getLogger(LolLoggingCategory.LoLPostGameHighlightsService);

export interface FinalHighlightsRequest extends JudgedMatch {
  capturingResult?: Nullable<CaptureResult>;
}

/** The clips in the order of the match, or why there are none. */
export interface FinalHighlightsResult {
  highlights?: VideoHighlightItem[];
  error?: Code;
  errorMessage?: string;
  /** Some cannot be saved now, but may be later: their raw clips must stay. */
  areClipsWaiting?: boolean;
}

export interface JudgingServices {
  recording: Pick<
    LolGameHighlightsServiceImpl,
    'isHighlightAllowed' | 'getNumberOfHLStarted' | 'getNumberOfHLEnded' | 'removeRawClips'
  >;
  staticData: Pick<LolStaticDataServiceImpl, 'ensureGameItemsAndChampions' | 'ensureDescriptiveTexts'>;
  db: Pick<
    LolGameHighlightsDbServiceImpl,
    | 'getAllTempHighlightsByMatchId'
    | 'getAllFinalHighlightsByMatchId'
    | 'addHighlightData'
    | 'removeHighlightsData'
    | 'updateHighlightById'
  >;
  manager: Pick<LolGameHighlightsManagerServiceImpl, 'clearCache'>;
  files: Pick<
    PostGameHighlightsStore,
    | 'saveHighLightVideo'
    | 'canTakeClipsOf'
    | 'isSavedAs'
    | 'isDeleted'
    | 'removeSaved'
    | 'synchronize'
    | 'getChosenStoragePath'
    | 'areTogether'
  >;
}

interface SavedClips {
  saved: HighlightRecord[];
  /** Why others are not saved yet. */
  waiting?: FinalHighlightsResult;
}

/** Ends a run with what the web app is told. */
class NoHighlights extends Error {
  readonly result: FinalHighlightsResult;

  constructor(result: FinalHighlightsResult, cause?: unknown) {
    super(result.errorMessage ?? result.error, { cause });
    this.result = result;
  }
}

/** Judges the clips of a finished match, and picks at most five. */
export class LolPostGameHighlightsServiceImpl {
  readonly #services: JudgingServices;
  readonly #resourcesFolder: string;
  /** Matches with a clip whose conversion was cut short. A helper that hangs must not be started all day. */
  readonly #cutShort = new Set<number>();

  constructor(services: JudgingServices, resourcesFolder: string) {
    this.#services = services;
    this.#resourcesFolder = resourcesFolder;
  }

  /** Null when highlights are switched off. Never fails. What was saved before an error stays. */
  async processFinalHighlights(request: FinalHighlightsRequest): Promise<FinalHighlightsResult | null> {
    const { lcuState, queueRank, capturingResult } = request;
    const { matchId } = lcuState;
    logger.info('Processing final highlights | start', { matchId, queueRank });
    try {
      const isAllowed = this.#services.recording.isHighlightAllowed(false);
      if (isAllowed === undefined) {
        logger.info("Processing final highlight | the user's settings could not be read yet");
        return { highlights: [], areClipsWaiting: true };
      }
      if (!isAllowed) {
        logger.info('Processing final highlight | highlights recording is disabled');
        return null;
      }
      if (!matchId) {
        logger.error('Processing final highlight | match id is empty');
        return { error: Code.EMPTY_MATCH_ID };
      }
      const { saved, waiting } = await this.#calculateFinalGameHighlights(
        matchId,
        request,
        await this.#loadContent(),
      );
      const highlights = processVideoHighlightItems(saved);
      logger.info('Processing final highlights | end', { waiting: Boolean(waiting) });
      return { highlights, ...waiting };
    } catch (error) {
      const errorMessage = getErrorMessage(error);
      if (error instanceof NoHighlights) {
        logger.error('Processing final highlight | there are no highlights', errorMessage, capturingResult);
        return isPassing(error.result) ? { ...error.result, areClipsWaiting: true } : error.result;
      }
      logger.error('Processing final highlight | error occurred during processing', errorMessage);
      return { error: Code.RUNTIME_ERROR, errorMessage };
    }
  }

  /**
   * Whether clips that had to wait can be saved now. Those that were cut short only at the first try after a match, and
   * none while highlights are off, when they would be dropped.
   */
  async canSaveClips(matchId: number, isFirstTry = false): Promise<boolean> {
    const { files, recording } = this.#services;
    if (!recording.isHighlightAllowed() || (this.#cutShort.has(matchId) && !isFirstTry)) return false;
    return files.canTakeClipsOf({ matchId, folder: await files.getChosenStoragePath() });
  }

  /** Drops the raw clips of a judged match and trims the final ones to the storage limit. Never fails. */
  async reset(matchId: number): Promise<void> {
    const { recording, files } = this.#services;
    logger.info('reset');
    try {
      await recording.removeRawClips(matchId);
      await files.synchronize();
    } catch (error) {
      logger.error('reset error', getErrorMessage(error));
    }
  }

  async #loadContent(): Promise<JudgingContent> {
    const { staticData } = this.#services;
    const [{ items, championsBySlugDict }, texts] = await Promise.all([
      staticData.ensureGameItemsAndChampions(),
      staticData.ensureDescriptiveTexts(),
    ]);
    if (!items) {
      logger.error("Processing final highlight | couldn't get game items");
      throw new NoHighlights({ error: Code.NO_STATIC_DATA, errorMessage: "couldn't get game items data" });
    }
    if (!championsBySlugDict) {
      logger.error("Processing final highlight | couldn't get champions");
      throw new NoHighlights({ error: Code.NO_STATIC_DATA, errorMessage: "couldn't get champions data" });
    }
    if (!texts.descriptiveTexts || !texts.descriptiveTextsPlaceholders)
      logger.warn("Processing final highlight | couldn't get descriptive texts  ");
    return { items, championsBySlugDict, ...texts, resourcesFolder: this.#resourcesFolder };
  }

  async #calculateFinalGameHighlights(
    matchId: number,
    match: FinalHighlightsRequest,
    content: JudgingContent,
  ): Promise<SavedClips> {
    const { recording } = this.#services;
    const { liveGameState, lcuState, queueRank } = match;
    logger.info('highlights | calculate final game highlights', {
      started: recording.getNumberOfHLStarted(),
      ended: recording.getNumberOfHLEnded(),
      gameEvents: liveGameState.gameEvents.length,
      queueRank,
    });
    const player = liveGameState.players.find(({ riotId }) => riotId === lcuState.observableSummoner?.riotId);
    logger.info('highlights | search active player', { matchId, player: player?.riotId });
    if (!player) {
      logger.error("highlights | can't calculate final highlights. There is no necessary data.");
      throw new NoHighlights({ errorMessage: 'no live api active player data' });
    }

    const clips = await this.#readClips(matchId, match.capturingResult);
    logger.info('highlights | connect meta data');
    const judged = await connectMetaData(clips, match, player, content).catch(
      failWith(Code.META_DATA_CALC_ERROR),
    );
    const chosen = pickFinalHighlights(judged);
    logger.info('highlights | final game highlights', chosen.map(summarizeHighlight));
    const saved = await this.#saveAll(matchId, chosen);
    logger.info('highlights | end');
    return saved;
  }

  /**
   * One clip that cannot be saved costs no other, and all go to the folder that is chosen now, or else meanwhile: those
   * of another could not be played. Fails only when none can be saved.
   */
  async #saveAll(matchId: number, chosen: readonly HighlightRecord[]): Promise<SavedClips> {
    const { db, files } = this.#services;
    this.#cutShort.delete(matchId);
    const folder = await files.getChosenStoragePath();
    const earlier = await db.getAllFinalHighlightsByMatchId(matchId).catch(failWith(Code.DATABASE_ERROR));
    // An earlier try may have known less of the match, and have picked others. Their places name their files.
    const taken = new Set(earlier.map(({ index }) => index));
    // Asked before the first one is saved, which makes the match's folder again.
    const deleted = new Set<string>();
    for (const clip of earlier) if (clip.isSaved && (await files.isDeleted(clip))) deleted.add(clip.id);
    const wanted = chosen.filter(({ id }) => !deleted.has(id));
    const saved: HighlightRecord[] = [];
    let failure: unknown;
    let waiting: FinalHighlightsResult | undefined;
    for (const [place, clip] of wanted.entries()) {
      const before = earlier.find(({ id }) => id === clip.id);
      let index = before?.index ?? place;
      while (!before && taken.has(index)) index++;
      taken.add(index);
      const record = { ...clip, index, ...(folder && { folder }) };
      try {
        saved.push(await this.#saveHighlightArtifacts(record, before));
      } catch (error) {
        const summary = summarizeHighlight(record);
        logger.error('highlights | a highlight is not saved', summary, getErrorMessage(error));
        failure ??= error;
        // Asked before the rest of the clip goes, which may be what fills the disk.
        if (error instanceof NoHighlights && (await this.#mayBeSavedLater(error, record)))
          waiting ??= { ...error.result, areClipsWaiting: true };
        await files.removeSaved(record);
        // Else it would pass for deleted at the next try.
        const waits = before && { ...before, isSaved: false };
        await (waits ? db.addHighlightData(waits) : db.removeHighlightsData([record])).catch(() => {});
      }
    }
    const isMoving = !(await files.areTogether({ folder }, { folder: await files.getChosenStoragePath() }));
    if (isMoving) return this.#saveAll(matchId, wanted);
    if (waiting)
      for (const { id } of saved)
        await db.updateHighlightById(id, matchId, { isSaved: true }).catch(() => false);
    if (saved.length === 0 && failure) throw waiting ? new NoHighlights(waiting) : failure;
    return { saved, waiting };
  }

  async #mayBeSavedLater({ result, cause }: NoHighlights, record: HighlightRecord): Promise<boolean> {
    if (isPassing(result) || !(await this.#services.files.canTakeClipsOf(record))) return true;
    if (cause instanceof ClipRefused) return false;
    this.#cutShort.add(record.matchId);
    return true;
  }

  async #readClips(matchId: number, capturingResult: Nullable<CaptureResult>): Promise<HighlightRecord[]> {
    const { db, recording } = this.#services;
    logger.info('highlights | get temp highlights');
    const clips = await db
      .getAllTempHighlightsByMatchId(matchId)
      .catch(failWith(Code.DATABASE_ERROR, 'error reading temporary highlight data: '));
    if (clips.length > 0) return clips.toSorted((a, b) => a.startTime - b.startTime);
    logger.error('highlights | there are no highlights', capturingResult);
    throw new NoHighlights(handleEmptyFinalHighlights(capturingResult, recording.getNumberOfHLStarted()));
  }

  /**
   * The record comes first: a video without one could never be played, counted or removed. A clip that an earlier
   * attempt has saved stays, or moves to the folder that was chosen since.
   */
  async #saveHighlightArtifacts(record: HighlightRecord, before?: HighlightRecord): Promise<HighlightRecord> {
    const { db, files, manager } = this.#services;
    if (before && (await files.isSavedAs(before, record))) return before;
    const isStored = await db.addHighlightData(record).catch(failWith(Code.DATABASE_ERROR));
    if (!isStored)
      throw new NoHighlights({ error: Code.DATABASE_ERROR, errorMessage: "couldn't store the highlight" });
    await files.saveHighLightVideo(record).catch(failWith(Code.VIDEO_FILE_SAVE_ERROR));
    if (before && !(await files.areTogether(before, record))) await files.removeSaved(before);
    // The lists leave out a clip that has no video yet.
    manager.clearCache();
    return record;
  }
}

/** The content or the database may be there the next time, and the clips are whole. */
function isPassing({ error }: FinalHighlightsResult): boolean {
  return error === Code.NO_STATIC_DATA || error === Code.DATABASE_ERROR;
}

function failWith(error: Code, prefix = ''): (cause: unknown) => never {
  return (cause) => {
    throw new NoHighlights({ error, errorMessage: prefix + getErrorMessage(cause) }, cause);
  };
}
