/*
 * Keeps temporary and final highlight records and weekly reports in one key-value store, told
 * apart by the prefix of their keys. The public methods build keys or prefixes and pass them to
 * private helpers that reach the store through #use; changes go through #write first, which lets
 * one through at a time. #use opens the store when it is needed and repeats an action once if the
 * store was repaired or replaced under it. Failures end differently: some calls reject, others log
 * and give false or null.
 */
import { join } from 'node:path';
import { fileSizesIn, hasErrorCode } from '@corvantile/common/core/files/files';
import { hasRoomFor } from '@corvantile/common/core/files/free-room';
import { HIGHLIGHTS_DB_FOLDER } from '@corvantile/common/core/files/user-data-files';
import { isDamage, type LevelStore, openStore } from '@corvantile/common/core/level-store/open-store';
import { rebuildStore } from '@corvantile/common/core/level-store/rebuild';
import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { Clock } from '@corvantile/framework/time/clock';
import type {
  HighlightRecord,
  WeeklyHighlightsReport,
} from '@corvantile/game-lol/highlights/highlight-record';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.PostGameHighlightsDb);

/**
 * These texts are part of the stored keys: with another value here, records saved earlier would no
 * longer be found.
 */
export const HighlightsDBKeyPrefix = {
  POST_GAME_HIGHLIGHT_TMP_RECORD: 'highlight-tmp',
  POST_GAME_HIGHLIGHT_FINAL_RECORD: 'highlight-final',
  HIGHLIGHTS_WEEKLY_REPORT: 'highlights-weekly-report',
} as const;

const {
  POST_GAME_HIGHLIGHT_TMP_RECORD: TEMPORARY,
  POST_GAME_HIGHLIGHT_FINAL_RECORD: FINAL,
  HIGHLIGHTS_WEEKLY_REPORT: REPORT,
} = HighlightsDBKeyPrefix;

/** Records hold whole game states. A long list is parsed in portions of this size, with other work in between. */
const PORTION_BYTES = 256 * 1024;

/** What lists, reports and the storage limit go by. Keeping hundreds of whole records would cost long collections. */
export type HighlightEntry = Pick<
  HighlightRecord,
  'id' | 'matchId' | 'index' | 'dateAt' | 'score' | 'tags' | 'championSlug' | 'folder'
>;

/**
 * A field added to HighlightEntry has to be copied here too.
 */
function entryOf(record: HighlightRecord): HighlightEntry {
  const { id, matchId, index, dateAt, score, tags, championSlug, folder } = record;
  return { id, matchId, index, dateAt, score, tags, championSlug, folder };
}

/**
 * keyOf('highlight-final', 42, 'ab') gives "highlight-final-42-ab"; without the id it gives the
 * prefix of that match's keys.
 */
const keyOf = (...parts: (string | number)[]) => parts.join('-');

/** From the lowest to the highest printable character. */
const rangeOf = (prefix: string) => ({ gte: `${prefix}-!`, lte: `${prefix}-~` });

/** The records of the clips and the weekly reports. It opens at its first use; a call fails while it cannot. */
export class LolGameHighlightsDbServiceImpl implements AsyncDisposable {
  readonly #location: string;
  readonly #clock: Clock;
  /**
   * Holds a read and the write that follows from it together. It can't be the same queue as
   * #writes: an update waits for its own write, which would then stand behind the update itself.
   */
  readonly #updates = new SerialQueue();
  readonly #writes = new SerialQueue();
  /**
   * Shared by callers that come while the store opens. Undefined before the first use and after a
   * failed opening, so that the next call tries again.
   */
  #opening: Promise<LevelStore> | undefined;
  /**
   * Stays set for the life of this object: later damage is thrown to the caller.
   */
  #isRepaired = false;
  /**
   * Set by a write that failed with an I/O error, cleared by the next successful opening.
   */
  #isLogBroken = false;
  #revision = 0;

  constructor(settings: Pick<AppSettingsService, 'getAppStoragePath'>, clock: Clock) {
    this.#clock = clock;
    this.#location = join(settings.getAppStoragePath() ?? '', HIGHLIGHTS_DB_FOLDER);
  }

  /** Grows with each change of what lists show. */
  get revision(): number {
    return this.#revision;
  }

  // Temporary records

  async addTempHighlightData(record: HighlightRecord): Promise<void> {
    // Unlike with a final record, a write that fails here rejects.
    const key = keyOf(TEMPORARY, record.matchId, record.id);
    logger.info('highlights db | temp highlight info saved to DB', { key });
    await this.#write((database) => database.put(key, record));
  }

  getAllTempHighlightsByMatchId(matchId: number): Promise<HighlightRecord[]> {
    return this.#list(keyOf(TEMPORARY, matchId));
  }

  /** Those of one match, or else all. */
  removeAllTempHighlightsData(matchId?: number): Promise<void> {
    // A matchId of 0 counts as none given and clears the records of all matches.
    const prefix = matchId ? keyOf(TEMPORARY, matchId) : TEMPORARY;
    return this.#clear(prefix, 'temp highlights data', 'remove all temp highlights data');
  }

  // Final records

  /** False when the write failed. */
  async addHighlightData(record: HighlightRecord): Promise<boolean> {
    const isSaved = await this.#putFinal(record);
    // Counted once the write has ended, so that whoever sees the new number finds the new record.
    // A failed write counts too.
    this.#revision++;
    return isSaved;
  }

  getAllHighlightsData(): Promise<HighlightRecord[]> {
    return this.#list(FINAL);
  }

  getAllHighlightEntries(): Promise<HighlightEntry[]> {
    return this.#list<HighlightRecord, HighlightEntry>(FINAL, entryOf);
  }

  /** In the order of the entries, without those that have been removed since. */
  async getHighlightsOf(entries: readonly HighlightEntry[]): Promise<HighlightRecord[]> {
    const records: unknown[] = [];
    // A record that is gone reads as undefined and is filtered out below; a read that fails
    // rejects the whole call.
    for (const { matchId, id } of entries)
      records.push(await this.#use((database) => database.get(keyOf(FINAL, matchId, id))));
    return records.filter(Boolean) as HighlightRecord[];
  }

  getAllFinalHighlightsByMatchId(matchId: number): Promise<HighlightRecord[]> {
    return this.#list(keyOf(FINAL, matchId));
  }

  getHighlightById(id: string, matchId: number): Promise<HighlightRecord | null> {
    return this.#get(keyOf(FINAL, matchId, id), 'highlight');
  }

  updateHighlightById(id: string, matchId: number, part: Partial<HighlightRecord>): Promise<boolean> {
    // Two updates of one record, say of its tags and of its score, could otherwise both read the
    // old state, and the later write would undo the earlier one.
    return this.#updates.add(async () => {
      const record = await this.getHighlightById(id, matchId);
      // The fields of part win, the others stay. Without a record to start from, nothing is
      // written and the result is false.
      return record !== null && this.#putFinal({ ...record, ...part });
    });
  }

  removeHighlightsData(records: readonly HighlightEntry[]): Promise<void> {
    return this.#delete(records.map(({ matchId, id }) => keyOf(FINAL, matchId, id)));
  }

  removeAllHighlightsData(): Promise<void> {
    return this.#clear(FINAL, 'highlights data', 'remove all highlights data');
  }

  // Weekly reports

  /** False when the write failed. */
  addHighlightWeeklyReportData(report: WeeklyHighlightsReport): Promise<boolean> {
    return this.#put(
      keyOf(REPORT, report.id),
      report,
      'highlights weekly report',
      'weekly highlights report',
    );
  }

  getAllWeeklyHighlightsReports(): Promise<WeeklyHighlightsReport[]> {
    return this.#list(REPORT);
  }

  getReportById(id: string): Promise<WeeklyHighlightsReport | null> {
    return this.#get(keyOf(REPORT, id), 'weekly highlights report');
  }

  updateReportHighlight(reportId: string, id: string, part: Partial<HighlightRecord>): Promise<boolean> {
    return this.#updates.add(async () => {
      const report = await this.getReportById(reportId);
      // A report holds highlights of its own, so a change of the final record doesn't reach it.
      // The one found is changed in place, then the whole report is written back under its key.
      const copy = report?.highlights.find((highlight) => highlight.id === id);
      if (!report || !copy) return false;
      Object.assign(copy, part);
      return this.addHighlightWeeklyReportData(report);
    });
  }

  removeWeeklyReportData(reports: readonly WeeklyHighlightsReport[]): Promise<void> {
    return this.#delete(reports.map(({ id }) => keyOf(REPORT, id)));
  }

  removeAllWeeklyHighlightsReportsData(): Promise<void> {
    const what = 'weekly highlight reports data';
    return this.#clear(REPORT, what, `all ${what} successfully cleared`);
  }

  async [Symbol.asyncDispose](): Promise<void> {
    // Waits for an opening under way, but doesn't start one: a store that was never used has
    // nothing to close.
    const database = await this.#opening?.catch(() => undefined);
    await database?.close();
  }

  #database(): Promise<LevelStore> {
    return (this.#opening ??= this.#open());
  }

  /** Damage that shows only now is repaired, once, and the action repeated. */
  async #use<Result>(action: (database: LevelStore) => Promise<Result>): Promise<Result> {
    const opening = this.#database();
    const database = await opening;
    try {
      return await action(database);
    } catch (error) {
      // The same promise means that no other call has replaced the store meanwhile. Nothing is
      // awaited between this check and the new assignment, so of several calls that meet the same
      // damage only one starts the repair.
      if (this.#opening === opening) {
        if (this.#isRepaired || !isDamage(error)) throw error;
        logger.error('highlights db | damaged', error);
        this.#isRepaired = true;
        this.#opening = this.#repair(database);
      }
      // An error of this second run goes to the caller. Since an action can run twice, it must
      // bear being repeated.
      return action(await this.#database());
    }
  }

  /**
   * After a write that failed, on a full disk say, the library goes on in a log that it can't read again (classic-level
   * 3.0.0). So the writes come one at a time, and the next one opens the store anew.
   */
  #write(action: (database: LevelStore) => Promise<unknown>): Promise<unknown> {
    return this.#writes.add(async () => {
      // Outside the try: if no new log can be begun, the action doesn't run, the call rejects and
      // the flag stays set for the next write.
      if (this.#isLogBroken) await this.#beginNewLog();
      try {
        return await this.#use(action);
      } catch (error) {
        this.#isLogBroken ||= hasErrorCode(error, 'LEVEL_IO_ERROR');
        throw error;
      }
    });
  }

  /** Fails while there is no room for that. Until then the store can still be read. */
  async #beginNewLog(): Promise<void> {
    const database = await this.#database();
    // A store that has been closed, as by disposal, is not opened again from here.
    if (database.status !== 'open') return;
    const sizes = await fileSizesIn(this.#location);
    if (!(await hasRoomFor(this.#clock, this.#location, sizes))) throw new Error('the disk is full');
    // Assigned before the old store has closed: new calls wait for the next one, and a read that
    // the closing cuts off finds another promise in #opening, so #use repeats it.
    this.#opening = database.close().then(() => this.#open({ wasOpen: true }));
    await this.#opening;
  }

  async #open(history?: { wasOpen: boolean }): Promise<LevelStore> {
    const location = this.#location;
    logger.info('highlights db | init', { location });
    try {
      const database = await openStore(this.#clock, location, history);
      logger.info('highlights db | opened', { location, status: database.status });
      this.#isLogBroken = false;
      return database;
    } catch (error) {
      // If the rejected promise stayed, #database would hand it to every later call.
      this.#opening = undefined;
      logger.error('highlights db | failed to open', { location }, error);
      throw error;
    }
  }

  async #repair(database: LevelStore): Promise<LevelStore> {
    await database.close();
    // If rebuilding fails, the store is opened all the same, and that decides whether calls can go
    // on.
    await rebuildStore(this.#clock, this.#location).catch((error: unknown) =>
      logger.error("highlights db | couldn't repair", error),
    );
    return this.#open();
  }

  #putFinal(record: HighlightRecord): Promise<boolean> {
    return this.#put(keyOf(FINAL, record.matchId, record.id), record, 'highlight', 'highlight');
  }

  async #put(key: string, value: unknown, nameBefore: string, name: string): Promise<boolean> {
    // Outside the try, so that a store that can't be opened rejects, while a failed write gives
    // false.
    await this.#database();
    logger.info(`highlights db | ${nameBefore} info saved to DB`, { key });
    try {
      await this.#write((database) => database.put(key, value));
      logger.info(`highlights db | ${name} saved in DB`, { key });
      return true;
    } catch (error) {
      logger.warn(`highlights db | ${name} has not been saved`, { key }, error);
      return false;
    }
  }

  async #get<Value>(key: string, name: string): Promise<Value | null> {
    await this.#database();
    // Serves both a value that isn't there and a failed read, whose error it adds to the log; the
    // caller gets null either way.
    const miss = (...reason: unknown[]) => {
      logger.warn(`highlights db | can't get ${name}, data not found`, { key }, ...reason);
      return null;
    };
    return this.#use((database) => database.get(key)).then(
      (value) => (value as Value | undefined) ?? miss(),
      miss,
    );
  }

  /**
   * Values come in the order of their keys as text, so match 10 stands before match 9.
   */
  #list<Value, Kept = Value>(prefix: string, keep?: (value: Value) => Kept): Promise<Kept[]> {
    return this.#use(async (database) => {
      // Made inside the action: if #use repeats it, a list kept outside would still hold the
      // values of the first run.
      const values: Kept[] = [];
      // The "-" that rangeOf adds keeps matches apart: the range of match 12 ends at
      // "highlight-final-12-~", and "highlight-final-123-ab" lies beyond it, since "3" sorts after
      // "-".
      const range = { ...rangeOf(prefix), highWaterMarkBytes: PORTION_BYTES };
      for await (const [, value] of database.iterator(range))
        values.push(keep ? keep(value as Value) : (value as Kept));
      return values;
    });
  }

  async #delete(keys: string[]): Promise<void> {
    // One batch, so either all the keys go or none. A failure reaches the caller and leaves the
    // revision as it was.
    await this.#write((database) => database.batch(keys.map((key) => ({ type: 'del', key }))));
    this.#revision++;
  }

  /** A failed delete is only logged. */
  async #clear(prefix: string, name: string, success: string): Promise<void> {
    await this.#database();
    await this.#write((database) => database.clear(rangeOf(prefix))).then(
      () => logger.info(`highlights db | ${success}`, { prefix }),
      (error: unknown) => logger.error(`highlights db | couldn't remove all ${name}`, { prefix }, error),
    );
    // Temporary records don't count towards the revision. For the others it grows even when the
    // clearing failed.
    if (prefix === FINAL || prefix === REPORT) this.#revision++;
  }
}
