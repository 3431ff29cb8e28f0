/*
 * Turns the player's moments in a live match into raw video clips with temporary records. Each new
 * moment joins the waiting pool and restarts its timer; when the timer runs out, or the match
 * ends, the pool is saved: the capture is asked for the stretch of video around the fight, and a
 * record goes to the database. At most one pool waits, while several clips may be saving at once.
 * Failures while saving are logged and do not reach the caller. The last event id and the time of
 * the last clip carry over between calls until reset.
 */
import { randomUUID } from 'node:crypto';
import { makeDir } from '@corvantile/common/core/files/files';
import type { VideoCaptureService } from '@corvantile/common/services/video-capture-service/video-capture-service.types';
import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { dispose } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { summarizeHighlight } from '@corvantile/game-lol/highlights/highlight-record';
import type { LiveGameState } from '@corvantile/game-lol/live-data/live-game-state';
import type { LcuStateServiceImpl } from '../../client/state/lcu-state-service';
import { getLogger, LolLoggingCategory } from '../../logging';
import { constructHighlightTMPPath } from '../store/clip-paths';
import type { LoLPostGameHighlightsSettingsImpl } from '../store/highlight-settings';
import type { LolGameHighlightsDbServiceImpl } from '../store/highlights-db';
import {
  clipWindowOf,
  constructHighlightObj,
  type Fight,
  formatHighlightRecordingErrorMessage,
  isThereNewHighlightEvent,
  lastEventTimeOf,
  quietTimeAfter,
} from './clip-rules';

const logger = getLogger(LolLoggingCategory.LoLGameHighlightsService);

type Capture = Pick<VideoCaptureService, 'isCaptured' | 'recordVideo' | 'isGameImageHookDisabled'>;
type ClientState = Pick<LcuStateServiceImpl, 'getState'>;
type Folders = Pick<LoLPostGameHighlightsSettingsImpl, 'POST_GAME_HIGHLIGHTS_TEMP_PATH'>;
type Db = Pick<LolGameHighlightsDbServiceImpl, 'addTempHighlightData'>;

const LAST_CLIPS_LIMIT_MS = 10 * SECOND;

/** A fight that may still go on. */
interface Pool extends Fight {
  lcuState: LcuState;
  length: number;
  /** When its last moment was heard of. */
  heardAt: number;
  timer: Disposable;
}

/**
 * Makes a catch handler that throws again with a prefix, so that the log tells which step failed.
 */
function failWith(prefix: string) {
  return (error: unknown): never => {
    throw new Error(prefix + getErrorMessage(error));
  };
}

/** Pools the player's moments that follow each other closely, and makes each pool a raw clip with its record. */
export class ClipRecorder implements Disposable {
  /** Clips that were due, and clips that the capture has delivered, since the last reset. */
  started = 0;
  ended = 0;

  readonly #capture: Capture;
  readonly #clientState: ClientState;
  readonly #folders: Folders;
  readonly #db: Db;
  readonly #clock: Clock;
  /**
   * The clips that finish has to wait for. These promises do not reject, because #save catches and
   * logs first.
   */
  readonly #saving = new Set<Promise<void>>();
  #pool: Pool | undefined;
  #lastEventId = -1;
  #lastHighlightTime = 0;

  constructor(capture: Capture, clientState: ClientState, folders: Folders, db: Db, clock: Clock) {
    this.#capture = capture;
    this.#clientState = clientState;
    this.#folders = folders;
    this.#db = db;
    this.#clock = clock;
  }

  /** Takes each live state of a match that is being captured. */
  watch(state: LiveGameState): void {
    if (isThereNewHighlightEvent(state, this.#lastEventId)) this.#recordHighlight(state);
  }

  /**
   * Nothing more will come of the fight that waits, because its match is over. Completes with the last clip, or when
   * the player has waited long enough for the result; undefined when there is none to wait for.
   */
  finish(): Promise<unknown> | undefined {
    const pool = this.#pool;
    if (pool) {
      dispose(pool.timer);
      // The wait is cut short, so the time that has really passed replaces the planned one. After
      // 4 seconds the clip still ends 2 seconds past the last moment; after half a second it ends
      // at the request.
      this.#save({ ...pool, quietTime: this.#clock.monotonic() - pool.heardAt });
    }
    if (this.#saving.size === 0) return undefined;
    // Running out of time ends only the waiting; a clip that is late can still be saved.
    return withTimeLimit(this.#clock, LAST_CLIPS_LIMIT_MS, Promise.all(this.#saving)).catch(() =>
      logger.error('highlights | the last clips are late'),
    );
  }

  /** A waiting pool stays: after a reconnect its match goes on. */
  reset(): void {
    this.#lastEventId = -1;
    this.#lastHighlightTime = this.started = this.ended = 0;
  }

  [Symbol.dispose](): void {
    dispose(this.#pool?.timer);
  }

  #recordHighlight(state: LiveGameState): void {
    // The last event of the list and not the one that was found, so that no event up to it can
    // extend the pool again.
    this.#lastEventId = state.gameEvents.at(-1)?.eventID ?? -1;
    const lcuState = this.#clientState.getState();
    // A pool of another match is not continued; the new one then starts at this state's game time.
    const earlier = this.#pool?.lcuState.matchId === lcuState.matchId ? this.#pool : undefined;
    const length = earlier?.length ?? 0;
    logger.info(`highlights | ${earlier ? 'continue' : 'start'} highlight recording`, { length });
    if (this.#pool) {
      // Left running, the old timer would save the earlier part of the fight as a clip of its own.
      dispose(this.#pool.timer);
      logger.info('highlights | highlight recording - queue timeout cleared');
    }
    const quietTime = quietTimeAfter(state);
    // The start stays that of the first moment, and the rest comes from the newest. Moments at
    // 100, 106 and 112 seconds thus share one pool, which waits until 122.
    const pool: Pool = {
      lcuState,
      length: length + 1,
      startedAt: earlier?.startedAt ?? state.gameData.gameTime,
      lastState: state,
      quietTime,
      heardAt: this.#clock.monotonic(),
      timer: this.#clock.after(quietTime, () => this.#onQuiet(pool)),
    };
    this.#pool = pool;
  }

  #onQuiet(pool: Pool): void {
    if (!this.#capture.isCaptured) logger.info('highlights | Capture stopped');
    logger.info('highlights | highlight recording - queue handler fired', { length: pool.length });
    const { matchId } = this.#clientState.getState();
    // A pool that has no match id yet passes this check, and #saveClip looks for the id once more.
    if (pool.lcuState.matchId && pool.lcuState.matchId !== matchId) {
      this.#pool = undefined;
      logger.error('highlights | highlight recording failed', 'its match is over');
    } else this.#save(pool);
  }

  #save(pool: Pool): void {
    // Cleared before the saving begins, so that a moment during it opens a new pool.
    this.#pool = undefined;
    // Promise callbacks run only after the current synchronous code, so the delete follows the add
    // below even when #saveClip fails at once.
    const saving = this.#saveClip(pool)
      .catch((error: unknown) =>
        logger.error('highlights | highlight recording failed', getErrorMessage(error)),
      )
      .finally(() => this.#saving.delete(saving));
    this.#saving.add(saving);
  }

  async #saveClip(pool: Pool): Promise<void> {
    // The client may have left the match already, or have told its id only now.
    const lcuState = pool.lcuState.matchId ? pool.lcuState : this.#clientState.getState();
    const { matchId } = lcuState;
    // Counted before the checks, so a clip that fails one of them shows as started but not as
    // ended.
    this.started++;
    const { t1, t2 } = this.#windowOf(pool);
    if (!matchId) throw new Error('no match id');
    const tempFolder = this.#folders.POST_GAME_HIGHLIGHTS_TEMP_PATH;
    if (!tempFolder) throw new Error('temp path is not defined');
    // Nobody would answer, and the folder made for it would outlast the clean-up after the match.
    if (!this.#capture.isCaptured) throw new Error('highlight recording error: Capturing was stopped');

    const id = randomUUID();
    const [folder, file] = constructHighlightTMPPath(tempFolder, matchId, id);
    await makeDir(folder).catch(failWith("couldn't create highlights tmp directory, error: "));
    const clip = await this.#capture.recordVideo(file, t1, t2).catch((error: unknown) => {
      const hint = this.#capture.isGameImageHookDisabled() ? ' hook disabled' : '';
      throw new Error(
        `highlight recording error: ${formatHighlightRecordingErrorMessage(getErrorMessage(error))}${hint}`,
      );
    });
    this.ended++;

    const record = constructHighlightObj(clip, pool, lcuState, { id, matchId, dateAt: this.#clock.now() });
    logger.info('highlights | highlight recorded', summarizeHighlight(record));
    // Moves on only when the capture has delivered, so a failed clip does not shorten the lead of
    // the next one.
    this.#lastHighlightTime = lastEventTimeOf(pool.lastState);
    await this.#db.addTempHighlightData(record).catch(failWith('DB recording error: '));
  }

  #windowOf(fight: Fight): { t1: number; t2: number } {
    const lastHighlightTime = this.#lastHighlightTime;
    // For moments from 100 to 112 seconds, requested at 122 with no clip before them, t1 is
    // -15,000 - 22,000 = -37,000 and t2 is 2000 - 10,000 = -8000: the stretch from 85 to 114
    // seconds of game time.
    const { requestedAt, before, t1, t2 } = clipWindowOf(fight, lastHighlightTime);
    logger.info('highlights | highlight recording params start calc', {
      currentGameTime: requestedAt,
      lastHighlightTime,
    });
    logger.info('highlights | highlight recording params end calc', {
      timeBeforeFirstHighlightEvent: before,
      lastHighlightTime,
      timeBeforeLastHighlightEvent: t1,
      timeAfterLastHighlightEvent: t2,
    });
    return { t1, t2 };
  }
}
