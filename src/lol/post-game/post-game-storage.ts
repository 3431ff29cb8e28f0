import { appendFile, open, readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { gunzip, gzip } from 'node:zlib';
import { writeFileAtomic } from '@corvantile/common/core/files/atomic-write';
import { hasErrorCode, makeDir } from '@corvantile/common/core/files/files';
import { outwaitHolder } from '@corvantile/common/core/files/held-files';
import type { AppSettingsService } from '@corvantile/common/services/app-settings-service/app-settings-service.types';
import { DAY, SECOND, WEEK } from '@corvantile/corv-shared/common/consts/time';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import { parseJson } from '@corvantile/framework/text/json';
import type { Clock } from '@corvantile/framework/time/clock';
import { throttle, type Throttled } from '@corvantile/framework/time/throttle';
import type { LiveGameTimelineEntry } from '@corvantile/game-lol/live-data/live-game-state';
import { getLogger, LolLoggingCategory } from '../logging';
import type { UnfinishedMatch } from './unfinished-match';

const logger = getLogger(LolLoggingCategory.LolLcPostGameDataStorage);

const FOLDER = 'unfinished-matches';
const WRITE_PAUSE_MS = 10 * SECOND;
/** The player may come back only at the weekend after next. */
const GIVEN_UP_AFTER_MS = 2 * WEEK;
const ILLEGIBLE_GIVEN_UP_AFTER_MS = DAY;

type Entries = [number, LiveGameTimelineEntry][];

/** A line of a match's file: all that is known by then, with the timeline's entries since the line before. */
type Line = Omit<UnfinishedMatch, 'liveTimeline'> & { liveTimeline: Entries };

/**
 * Remembers each match from its first live data until it has its result. A file for each, which only grows while the
 * match runs, keeps them over a restart and a kill. Many may wait at once, for weeks: once the next match has begun, a
 * timeline is packed, in memory as in its file, to a thirtieth of its megabytes.
 */
export class LolLcPostGameDataStorageImpl implements AsyncDisposable {
  readonly #folder: string;
  readonly #clock: Clock;
  readonly #matches = new Map<number, UnfinishedMatch>();
  /** Matches whose file tells nothing, as a power cut may leave it, with its time. The player may still be in one. */
  readonly #illegible = new Map<number, number>();
  readonly #finished = new Set<number>();
  readonly #unwritten = new Set<number>();
  /** The newest game time in each match's file. */
  readonly #writtenUntil = new Map<number, number>();
  readonly #files = new SerialQueue();
  readonly #writeSoon: Throttled<[]>;
  #loading: Promise<void> | undefined;

  constructor(settings: Pick<AppSettingsService, 'getAppStoragePath'>, clock: Clock) {
    this.#folder = join(settings.getAppStoragePath() ?? '', FOLDER);
    this.#clock = clock;
    this.#writeSoon = throttle(clock, WRITE_PAUSE_MS, () => this.#files.add(() => this.#write()));
  }

  /** Reads what the last run of the app has left. Never fails. */
  load(): Promise<void> {
    return (this.#loading ??= this.#files.add(() => this.#read()).then(() => this.forgetOld()));
  }

  /** Gives up the matches of which the client has told nothing for two weeks. */
  async forgetOld(): Promise<void> {
    for (const { matchId, beganAt } of this.getAll()) {
      if (this.#clock.now() - beganAt < GIVEN_UP_AFTER_MS) continue;
      logger.error('match given up', { matchId });
      await this.forget(matchId);
    }
    for (const [matchId, writtenAt] of this.#illegible)
      if (this.#clock.now() - writtenAt >= ILLEGIBLE_GIVEN_UP_AFTER_MS) await this.forget(matchId);
  }

  /** In the order in which they were played. The timeline of one that waits may be packed. */
  getAll(): UnfinishedMatch[] {
    return [...this.#matches.values()].sort((a, b) => a.beganAt - b.beganAt);
  }

  /** The ids of all matches whose raw clips are still needed, the oldest first. */
  getIds(): number[] {
    return [...this.#illegible.keys(), ...this.getAll().map(({ matchId }) => matchId)];
  }

  get(matchId: number): UnfinishedMatch | undefined {
    return this.#matches.get(matchId);
  }

  /** The match with its whole timeline. */
  async unpack(match: UnfinishedMatch): Promise<UnfinishedMatch> {
    const { packedTimeline, ...known } = match;
    if (!packedTimeline) return match;
    const text = (await promisify(gunzip)(Buffer.from(packedTimeline, 'base64'))).toString();
    return { ...known, liveTimeline: new Map([...(parseJson(text) as Entries), ...match.liveTimeline]) };
  }

  /** Replaces what was known of the match. One that has had its result stays finished, whatever the client says. */
  set(match: UnfinishedMatch): void {
    if (this.#finished.has(match.matchId)) return;
    const isNew = !this.#matches.has(match.matchId);
    // A match without an id is this one, or an earlier one that nobody can name any more.
    this.#matches.delete(0);
    if (isNew) for (const matchId of this.#matches.keys()) void this.#files.add(() => this.#pack(matchId));
    this.#matches.set(match.matchId, match);
    this.#illegible.delete(match.matchId);
    this.#unwritten.add(match.matchId);
    this.#writeSoon();
  }

  /** Writes at once what has been done for the match: after a kill it must not be done again. */
  async note(
    matchId: number,
    done: Pick<UnfinishedMatch, 'matchData' | 'isTold' | 'isJudged'>,
  ): Promise<void> {
    const known = this.#matches.get(matchId);
    if (!known) return;
    this.set({ ...known, ...done, triedAt: this.#clock.now() });
    await this.#files.add(() => this.#write());
  }

  async forget(matchId: number): Promise<void> {
    this.#matches.delete(matchId);
    this.#illegible.delete(matchId);
    if (matchId) this.#finished.add(matchId);
    const remove = () => rm(this.#fileOf(matchId), { force: true });
    await this.#files
      .add(() => outwaitHolder(this.#clock, remove))
      .catch((error: unknown) => logger.error('cannot forget match', { matchId }, getErrorMessage(error)));
  }

  async [Symbol.asyncDispose](): Promise<void> {
    dispose(this.#writeSoon);
    await this.#files.add(() => this.#write());
  }

  #fileOf(matchId: number): string {
    return join(this.#folder, `${Number(matchId)}.jsonl`);
  }

  async #write(): Promise<void> {
    const matchIds = [...this.#unwritten];
    this.#unwritten.clear();
    for (const matchId of matchIds) {
      const match = this.#matches.get(matchId);
      if (!match?.matchId) continue;
      const since = this.#writtenUntil.get(matchId) ?? 0;
      // The newest entry may still have changed after it was written.
      const liveTimeline = [...match.liveTimeline].filter(([time]) => time >= since);
      const line: Line = { ...match, packedTimeline: undefined, liveTimeline };
      try {
        await makeDir(this.#folder);
        // The break comes first, so that a line which a full disk has cut short spoils no other.
        await appendFile(this.#fileOf(matchId), `\n${JSON.stringify(line)}`);
        this.#writtenUntil.set(matchId, Math.max(since, ...liveTimeline.map(([time]) => time)));
      } catch (error) {
        logger.error('cannot remember match', { matchId }, getErrorMessage(error));
      }
    }
  }

  async #pack(matchId: number): Promise<void> {
    const match = this.#matches.get(matchId);
    if (!match?.liveTimeline.size) return;
    try {
      const { liveTimeline, ...known } = await this.unpack(match);
      const packedTimeline = (await promisify(gzip)(JSON.stringify([...liveTimeline]))).toString('base64');
      const line: Line = { ...known, packedTimeline, liveTimeline: [] };
      await writeFileAtomic(this.#clock, this.#fileOf(matchId), JSON.stringify(line));
      const newest = this.#matches.get(matchId);
      if (newest) this.#matches.set(matchId, { ...newest, packedTimeline, liveTimeline: new Map() });
    } catch (error) {
      logger.error('cannot pack match', { matchId }, getErrorMessage(error));
    }
  }

  async #read(): Promise<void> {
    const names = await readdir(this.#folder).catch((error: unknown) => {
      if (!hasErrorCode(error, 'ENOENT')) logger.error('cannot read matches', getErrorMessage(error));
      return [];
    });
    for (const name of names) {
      const path = join(this.#folder, name);
      // A kill has cut short what should have replaced a file.
      if (name.endsWith('.tmp')) {
        await rm(path, { force: true }).catch(() => {});
        continue;
      }
      const match = await outwaitHolder(this.#clock, () => readMatch(path)).catch((error: unknown) => {
        logger.error('cannot read match', { name }, getErrorMessage(error));
        return null;
      });
      const matchId = match?.matchId ?? parseInt(name, 10);
      if (!matchId || this.#matches.has(matchId)) continue;
      if (match) this.#matches.set(matchId, match);
      // The next start may be able to read it.
      else if (match === null) this.#illegible.set(matchId, Infinity);
      else this.#illegible.set(matchId, (await stat(path).catch(() => null))?.mtimeMs ?? this.#clock.now());
    }
    logger.info('unfinished matches', this.getIds());
  }
}

async function readMatch(path: string): Promise<UnfinishedMatch | undefined> {
  const liveTimeline = new Map<number, LiveGameTimelineEntry>();
  let last: Line | undefined;
  await using file = await open(path);
  for await (const text of file.readLines()) {
    const line = readLine(text);
    if (!line) continue;
    for (const [time, entry] of line.liveTimeline) liveTimeline.set(time, entry);
    last = { ...line, packedTimeline: line.packedTimeline ?? last?.packedTimeline };
  }
  return last && { ...last, liveTimeline };
}

function readLine(text: string): Line | undefined {
  try {
    return text ? (parseJson(text) as Line) : undefined;
  } catch {
    return undefined;
  }
}
