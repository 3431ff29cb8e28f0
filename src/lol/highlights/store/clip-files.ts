import { readdir, rename, rm, rmdir, stat } from 'node:fs/promises';
import { join, posix } from 'node:path';
import {
  dirExists,
  fileExists,
  fileSizesIn,
  isSameFolder,
  makeDir,
} from '@corvantile/common/core/files/files';
import { hasRoomFor, PROBE } from '@corvantile/common/core/files/free-room';
import { outwaitHolder } from '@corvantile/common/core/files/held-files';
import type { VideoCaptureService } from '@corvantile/common/services/video-capture-service/video-capture-service.types';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import type { Timers } from '@corvantile/framework/time/waits';
import type {
  HighlightRecord,
  WeeklyHighlightsReport,
} from '@corvantile/game-lol/highlights/highlight-record';
import { getLogger, LolLoggingCategory } from '../../logging';
import {
  constructHighlightGamePath,
  constructHighlightTMPPath,
  type FinalClip,
  getHighlighThumbnailPath,
  getHighlighVideoPath,
  getUnfinishedVideoPath,
} from './clip-paths';
import type { LoLPostGameHighlightsSettingsImpl } from './highlight-settings';
import type { HighlightEntry, LolGameHighlightsDbServiceImpl } from './highlights-db';
import { type ClipOnDisk, findClipsToRemove, pickThatFit, type Traces } from './storage-rules';

const logger = getLogger(LolLoggingCategory.PostGameHighlightsStorage);

type Placed = Pick<HighlightRecord, 'folder'>;
type Converter = Pick<VideoCaptureService, 'convertRAWSamplesToMP4'>;

/** What one synchronization has found that must go. */
interface Removals {
  clips: HighlightEntry[];
  reports: WeeklyHighlightsReport[];
}

/** The clips' files: makes final ones of raw ones, and holds them within the user's storage limit. */
export class PostGameHighlightsStore {
  readonly #converter: Converter;
  readonly #settings: LoLPostGameHighlightsSettingsImpl;
  readonly #db: LolGameHighlightsDbServiceImpl;
  readonly #clock: Timers;
  #isSynchronizing = false;

  constructor(
    converter: Converter,
    settings: LoLPostGameHighlightsSettingsImpl,
    db: LolGameHighlightsDbServiceImpl,
    clock: Timers,
  ) {
    this.#converter = converter;
    this.#settings = settings;
    this.#db = db;
    this.#clock = clock;
  }

  /** What the records of new clips have as their `folder`. */
  getChosenStoragePath(): Promise<string | undefined> {
    return this.#settings.getChosenStoragePath();
  }

  /** Whether the files of both clips lie in one folder, however it was spelled when they were saved. */
  async areTogether(clip: Placed, other: Placed): Promise<boolean> {
    if (clip.folder === other.folder) return true;
    return isSameFolder(this.#folderOf(clip) ?? '', this.#folderOf(other) ?? '');
  }

  /**
   * Makes a video and a thumbnail of the raw clip of a record whose `index` is set. The raw one stays until the match
   * is finished: after a kill its other clips can still be saved.
   */
  async saveHighLightVideo(record: HighlightRecord): Promise<void> {
    const { id, matchId, realBeforeMs, realAfterMs, score } = record;
    const folder = this.#folderOf(record);
    const tempFolder = this.#settings.POST_GAME_HIGHLIGHTS_TEMP_PATH;
    logger.info('highlights storage | start saving highlight video', { matchId, folder, tempFolder });
    if (!matchId) throw new Error('no match id');
    if (!folder) throw new Error('no post game highlights path');
    if (!tempFolder) {
      logger.error(
        "highlights storage | can't save highlight video file, POST_GAME_HIGHLIGHTS_TEMP_PATH is not defined",
      );
      throw new Error('no post game highlights temp path');
    }
    logger.info('highlights storage | highlights attributes', {
      id,
      matchId,
      realBeforeMs,
      realAfterMs,
      score,
    });
    const [, raw] = constructHighlightTMPPath(tempFolder, matchId, id);
    const [unfinished, video] = [
      getUnfinishedVideoPath(folder, record),
      getHighlighVideoPath(folder, record),
    ];
    try {
      await makeDir(constructHighlightGamePath(folder, record));
      logger.info(`highlights storage | move file ${raw} to ${video}`);
      await this.#converter.convertRAWSamplesToMP4(raw, unfinished, getHighlighThumbnailPath(folder, record));
      await outwaitHolder(this.#clock, () => rename(unfinished, video));
      logger.info('highlights storage | highlight video successfully saved');
    } catch (error) {
      logger.error("highlights storage | can't save highlight", getErrorMessage(error));
      throw error;
    }
  }

  /** Whether a clip that was saved before, in an attempt that was cut short, can stay as it is. */
  async isSavedAs(before: HighlightRecord, clip: HighlightRecord): Promise<boolean> {
    const path = this.#folderOf(before);
    if (!path || !(await this.areTogether(before, clip))) return false;
    return fileExists(getHighlighVideoPath(path, before)).catch(() => false);
  }

  /** Of a clip that has had its video. Where the match's folder is away too, he may have moved it. */
  async isDeleted(clip: HighlightRecord): Promise<boolean> {
    const folder = this.#folderOf(clip) ?? '';
    const hasVideo = () => fileExists(getHighlighVideoPath(folder, clip)).catch(() => true);
    const matchFolder = constructHighlightGamePath(folder, clip);
    return (await dirExists(matchFolder).catch(() => false)) && !(await hasVideo());
  }

  /** Whether the folder of these clips is known, can be written and has room. Else a clip that fails is not to blame. */
  async canTakeClipsOf(clip: Pick<HighlightRecord, 'matchId' | 'folder'>): Promise<boolean> {
    const [folder, tempFolder] = [this.#folderOf(clip), this.#settings.POST_GAME_HIGHLIGHTS_TEMP_PATH];
    if (!folder || !tempFolder || this.#settings.lateReading) return false;
    try {
      await makeDir(folder);
      // A video is about as large as its raw clip.
      const rawSizes = await fileSizesIn(constructHighlightGamePath(tempFolder, clip));
      return await hasRoomFor(this.#clock, folder, rawSizes);
    } catch (error) {
      logger.warn("highlights storage | the clips' folder can't be written", getErrorMessage(error));
      return false;
    }
  }

  /** What there is of a clip in the folder that it was saved in. Never fails. */
  async removeSaved(record: HighlightRecord): Promise<void> {
    await this.removeHighlightFiles(record, this.#folderOf(record));
  }

  /** The match's folder goes once it is empty: what the player keeps there is his. */
  async removeHighlightFiles(
    record: HighlightEntry,
    folder = this.#settings.getPostGameHighlightsStoragePath(),
  ): Promise<void> {
    if (!folder) return logger.error("highlights | can't remove highlight files | path is not defined");
    for (const pathOf of [getHighlighThumbnailPath, getUnfinishedVideoPath, getHighlighVideoPath])
      await rm(pathOf(folder, record), { force: true }).catch((error: unknown) =>
        logger.error("highlights storage | can't remove highlight files", error),
      );
    await rmdir(constructHighlightGamePath(folder, record)).catch(() => {});
  }

  /** One after the other, so that the last clip of a match finds its folder empty. Never fails. */
  async removeHighlightsFiles(records: readonly HighlightEntry[]): Promise<void> {
    for (const record of records) await this.removeHighlightFiles(record);
  }

  /** Those of one match, or else all. Never fails. */
  async removeRawHighlights(matchId?: number): Promise<void> {
    const folder = this.#settings.POST_GAME_HIGHLIGHTS_TEMP_PATH;
    if (!folder)
      return logger.error(
        "highlights | can't remove raw highlights | POST_GAME_HIGHLIGHTS_TEMP_PATH is not defined",
      );
    const doomed = matchId ? constructHighlightGamePath(folder, { matchId }) : folder;
    await rm(doomed, { recursive: true, force: true }).catch(() => {});
    // The empty folder would pass for the rest of a kill. It stays while other matches have clips in it.
    await rmdir(folder).catch(() => {});
  }

  /** Those whose video lies in the present folder: after a change of folder the records of the others stay. */
  async findPresent<Clip extends FinalClip>(clips: readonly Clip[]): Promise<Clip[]> {
    const folder = await this.#settings.findStoragePath();
    if (!folder) return [];
    const videos = new Set<string>();
    // One match after the other: a drive that only wakes up then keeps one thread waiting, and not all.
    for (const matchFolder of new Set(clips.map((clip) => constructHighlightGamePath(folder, clip))))
      for (const name of await readdir(matchFolder).catch(() => []))
        videos.add(posix.join(matchFolder, name));
    return clips.filter((clip) => videos.has(getHighlighVideoPath(folder, clip)));
  }

  /**
   * The matches whose raw clips may go: all but these, which are given from the oldest on. Of these the newest stays,
   * which may still be being played, and those before it that fit the storage limit.
   */
  async findOldRawHighlights(unfinishedMatches: readonly number[]): Promise<number[]> {
    const folder = this.#settings.POST_GAME_HIGHLIGHTS_TEMP_PATH ?? '';
    const found = (await readdir(folder).catch(() => [])).map(Number);
    const newestFirst: { matchId: number; bytes: number }[] = [];
    for (const matchId of unfinishedMatches.toReversed()) {
      const sizes = await fileSizesIn(constructHighlightGamePath(folder, { matchId }));
      newestFirst.push({ matchId, bytes: sizes.reduce((total, size) => total + size, 0) });
    }
    const [newest, ...others] = newestFirst;
    const room = this.#settings.getStorageLimitInBytes() - (newest?.bytes ?? 0);
    const kept = [newest, ...pickThatFit(others, room)];
    return found.filter((matchId) => matchId && !kept.some((one) => one?.matchId === matchId));
  }

  /** Raw clips are there when the app was ended in or after a match, which may have cut a final one short. Never fails. */
  async tidyUpAfterKill(): Promise<void> {
    const tempFolder = this.#settings.POST_GAME_HIGHLIGHTS_TEMP_PATH;
    if (!tempFolder || !(await dirExists(tempFolder).catch(() => false))) return;
    const folder = this.#settings.getPostGameHighlightsStoragePath();
    if (folder) await rm(join(folder, PROBE), { force: true }).catch(() => {});
    await this.synchronize();
  }

  /**
   * Keeps the newest clips that fit the limit, and forgets those whose video is gone. While the user's limit and folder
   * are unknown nothing goes, and it is made up for later. Never fails.
   */
  async synchronize(): Promise<void> {
    const { lateReading } = this.#settings;
    if (lateReading) return void lateReading.then(() => this.synchronize());
    logger.info('highlights storage | start synchronization');
    if (this.#isSynchronizing) return logger.info('highlights storage | sync already in progress');
    if (!this.#settings.getPostGameHighlightsStoragePath())
      return logger.error("highlights | can't synchronize | storagePath is not defined");

    this.#isSynchronizing = true;
    logger.info('highlights storage | start sync');
    try {
      await this.#remove(await this.#findRemovals());
    } catch (error) {
      logger.error('highlights storage | error occurred during highlights sync', getErrorMessage(error));
    }
    logger.info('highlights storage | end sync');
    this.#isSynchronizing = false;
  }

  async #findRemovals(): Promise<Removals> {
    const folder = await this.#settings.findStoragePath();
    if (!folder) return { clips: [], reports: [] };
    const chosen = await this.getChosenStoragePath();
    const records = await this.#db.getAllHighlightEntries();
    // Asked once for all clips of a folder: an earlier one may be on a drive that is away.
    const ownFolders = new Set<string | undefined>();
    for (const path of new Set(records.map((record) => record.folder)))
      if (await this.areTogether({ folder: path }, { folder: chosen })) ownFolders.add(path);
    const found: (HighlightEntry & ClipOnDisk)[] = [];
    for (const record of records) {
      const traces = await this.#findTraces(record, folder, ownFolders).catch((error: unknown) =>
        logger.error('highlights storage | a highlight cannot be looked for', getErrorMessage(error)),
      );
      if (traces) found.push({ ...record, ...traces });
    }
    const createdAt = (await stat(folder).catch(() => null))?.birthtimeMs ?? Infinity;
    const limit = this.#settings.getStorageLimitInBytes();
    const clips = findClipsToRemove(found, { isChosen: Boolean(chosen), createdAt }, limit);
    const ids = new Set(clips.map(({ id }) => id));
    logger.info('highlights storage | to be removed', { folder, limit, highlights: found.length }, [...ids]);
    if (clips.length === 0) return { clips, reports: [] };
    const reports = await this.#db.getAllWeeklyHighlightsReports();
    return { clips, reports: reports.filter(({ highlights }) => highlights.some(({ id }) => ids.has(id))) };
  }

  async #findTraces(
    record: HighlightEntry,
    folder: string,
    ownFolders: ReadonlySet<string | undefined>,
  ): Promise<Traces> {
    const { matchId, id } = record;
    const tempFolder = this.#settings.POST_GAME_HIGHLIGHTS_TEMP_PATH ?? '';
    return {
      // Asked first, since it goes as soon as the video is there.
      hasRawClip: await fileExists(constructHighlightTMPPath(tempFolder, matchId, id)[1]).catch(() => true),
      bytes: await sizeOfClip(folder, record),
      isOfThisFolder: ownFolders.has(record.folder),
      hasMatchFolder: await dirExists(constructHighlightGamePath(folder, record)),
    };
  }

  /** Where a clip is being saved, though another folder may have been chosen since. */
  #folderOf({ folder }: Placed): string | undefined {
    return folder ?? this.#settings.defaultStoragePath;
  }

  async #remove({ clips, reports }: Removals): Promise<void> {
    // The files first: on a full disk the records can't be changed until there is room.
    await this.removeHighlightsFiles(clips);
    if (reports.length > 0) await this.#db.removeWeeklyReportData(reports);
    const gone = await this.#recordsWithoutVideo(clips);
    if (gone.length > 0) await this.#db.removeHighlightsData(gone);
  }

  /** Another program may keep a video from being deleted. Without its record, nobody would ever try again. */
  async #recordsWithoutVideo(records: readonly HighlightEntry[]): Promise<HighlightEntry[]> {
    const folder = this.#settings.getPostGameHighlightsStoragePath();
    if (!folder) return [];
    const hasVideo = await Promise.all(
      records.map((record) => fileExists(getHighlighVideoPath(folder, record))),
    );
    return records.filter((_, index) => !hasVideo[index]);
  }
}

/** Video and thumbnail together, in bytes; null without the video. */
async function sizeOfClip(folder: string, record: HighlightEntry): Promise<number | null> {
  const sizeOf = async (file: string) => ((await fileExists(file)) ? (await stat(file)).size : null);
  const [video, thumbnail] = await Promise.all([
    sizeOf(getHighlighVideoPath(folder, record)),
    sizeOf(getHighlighThumbnailPath(folder, record)),
  ]);
  return video === null ? null : video + (thumbnail ?? 0);
}
