import { constants, copyFileSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { isPlainRecord } from '@corvantile/corv-shared/common/types/lang';
import { Generation } from '@corvantile/framework/async/generation';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import { parseJson } from '@corvantile/framework/text/json';
import type { Clock } from '@corvantile/framework/time/clock';
import { debounce, type Debounced } from '@corvantile/framework/time/debounce';
import { EVERY_MINUTE, TryAgain } from '@corvantile/framework/time/try-again';
import { writeFileAtomic } from './atomic-write';
import { hasErrorCode } from './files';
import { isHeld, outwaitHolder } from './held-files';

const WRITE_DELAY_MS = 300;
/** Changes that never pause, as in a drag, are written this often. */
const LONGEST_WRITE_DELAY_MS = 1000;
/** How often to try a file again that another program holds, once the start has gone on without it. */
const READ_AGAIN_MS = 1000;

/** Between the JSON text and the text of the file. */
interface FileCodec {
  encode(json: string): string;
  decode(content: string): string;
}

export interface StoredRecordOptions {
  path: string;
  clock: Clock;
  codec?: FileCodec;
  /** Hears the first failure of a row. The write is repeated until one succeeds. */
  onWriteFailed: (error: unknown) => void;
}

/**
 * One JSON object, kept in memory and in a file. Bursts of changes cost one write, the file is only ever replaced
 * whole and never by an older state, and what is unwritten at disposal is written then.
 */
export class StoredRecord implements AsyncDisposable {
  readonly #entries = new Map<string, unknown>();
  /** While the file is unread: the entries that give way to it, and those that stay out whatever it has. */
  readonly #assumed = new Set<string>();
  readonly #deleted = new Set<string>();
  #isCleared = false;
  readonly #options: StoredRecordOptions;
  readonly #delayedWrite: Debounced;
  /** After a write that failed, on a full disk say. */
  readonly #tryAgain: TryAgain;
  readonly #writes = new SerialQueue();
  readonly #syncWrites = new Generation();
  readonly #whenRead = Promise.withResolvers<void>();
  #nextReading: Disposable | undefined;
  #isUnread = false;
  #isUnwritten = false;
  #isDisposed = false;

  constructor(options: StoredRecordOptions) {
    this.#options = options;
    this.#tryAgain = new TryAgain(options.clock, EVERY_MINUTE);
    this.#delayedWrite = debounce(
      options.clock,
      WRITE_DELAY_MS,
      () => this.#writes.add(() => this.#write()),
      LONGEST_WRITE_DELAY_MS,
    );
  }

  /**
   * A missing or empty file holds nothing. One that cannot be used fails, and is copied before it is replaced. One that
   * another program holds for too long fails too, and is read as soon as it can be.
   */
  async load(): Promise<void> {
    this.#isUnread = true;
    try {
      await this.#writes.add(() => outwaitHolder(this.#options.clock, async () => this.#read()));
    } catch (error) {
      if (isHeld(error)) this.#readLater();
      throw error;
    }
  }

  get entries(): ReadonlyMap<string, unknown> {
    return this.#entries;
  }

  /** Call `save` after this and after every other change. They count more than what a file has that is read later. */
  set(key: string, value: unknown): void {
    this.#assumed.delete(key);
    this.#entries.set(key, value);
  }

  /** As `set`, for what gives way to the value of a file that is read later. */
  assume(key: string, value: unknown): void {
    this.#assumed.add(key);
    this.#entries.set(key, value);
  }

  delete(key: string): void {
    this.#deleted.add(key);
    this.#entries.delete(key);
  }

  clear(): void {
    this.#isCleared = true;
    this.#entries.clear();
  }

  /** Only while another program keeps the file from being read: settles when it has been. */
  get lateReading(): Promise<void> | undefined {
    return this.#nextReading && this.#isUnread ? this.#whenRead.promise : undefined;
  }

  /** Settles when the content of the file is among the entries, or the file has turned out to be of no use. */
  whenRead(): Promise<void> {
    return this.#whenRead.promise;
  }

  save(): void {
    this.#isUnwritten = true;
    // A quit gives each service three seconds. One that took longer may save when its store has already ended.
    if (this.#isDisposed) this.saveSync();
    else this.#delayedWrite.schedule();
  }

  /**
   * On return the change outlives the process, in a file of its own. The real one takes it when a power cut can no
   * longer harm it. A busy disk needs so long for that that the watchdog would take a waiting app for hung.
   */
  saveSync(): void {
    try {
      const content = this.#takeContent();
      mkdirSync(dirname(this.#newestPath), { recursive: true });
      writeFileSync(this.#newestPath, content);
      this.#syncWrites.next();
    } catch {
      // The write that follows tells of it.
    }
    this.#isUnwritten = true;
    void this.#writes.add(() => this.#write());
  }

  async [Symbol.asyncDispose](): Promise<void> {
    this.#isDisposed = true;
    dispose(this.#nextReading);
    this.#delayedWrite[Symbol.dispose]();
    this.#tryAgain[Symbol.dispose]();
    // The quit may not wait until a busy disk has it.
    if (this.#isUnwritten) this.saveSync();
    await this.#writes.idle();
    await this.#write();
  }

  get #newestPath(): string {
    return `${this.#options.path}.newest`;
  }

  #read(): void {
    const content = readIfPresent(this.#options.path);
    const record = this.#readNewest() ?? (content ? this.#decode(content) : {});
    for (const [key, stored] of Object.entries(record)) {
      if (this.#isCleared || this.#deleted.has(key)) continue;
      const isNewer = this.#entries.has(key) && !this.#assumed.has(key);
      this.#entries.set(key, isNewer ? merge(stored, this.#entries.get(key)) : stored);
    }
    this.#endReading();
  }

  #endReading(): void {
    this.#isUnread = false;
    // Whoever waits for this begins anew, and a quit has no time for that.
    if (!this.#isDisposed) this.#whenRead.resolve();
  }

  #readLater(): void {
    if (this.#isDisposed) return;
    this.#nextReading = this.#options.clock.after(READ_AGAIN_MS, () => {
      try {
        if (this.#isUnread) this.#rescueOldContent();
      } catch {
        this.#readLater();
      }
    });
  }

  /** What the real file had no time to take. A power cut may have left anything in its place. */
  #readNewest(): Record<string, unknown> | undefined {
    const changedAt = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;
    const content = readIfPresent(this.#newestPath);
    if (!content || changedAt(this.#newestPath) < changedAt(this.#options.path)) return undefined;
    try {
      return this.#decode(content);
    } catch {
      return undefined;
    }
  }

  #decode(content: string): Record<string, unknown> {
    const { codec } = this.#options;
    const record = parseJson(codec ? codec.decode(content) : content);
    if (!isPlainRecord(record)) throw new SyntaxError('not a JSON object');
    return record;
  }

  async #write(): Promise<void> {
    if (!this.#isUnwritten) return;
    const { clock, path } = this.#options;
    const isNewest = this.#syncWrites.current();
    try {
      await writeFileAtomic(clock, path, this.#takeContent(), isNewest);
      await outwaitHolder(clock, async () => {
        if (isNewest()) rmSync(this.#newestPath, { force: true });
      });
      this.#tryAgain.reset();
    } catch (error) {
      this.#isUnwritten = true;
      if (!this.#tryAgain.hasFailed) this.#options.onWriteFailed(error);
      this.#tryAgain.later(() => this.#writes.add(() => this.#write()));
    }
  }

  #takeContent(): string {
    if (this.#isUnread) this.#rescueOldContent();
    this.#isUnwritten = false;
    const json = JSON.stringify(Object.fromEntries(this.#entries));
    return this.#options.codec?.encode(json) ?? json;
  }

  /** A file that another program held throughout the start may be sound after all. */
  #rescueOldContent(): void {
    try {
      this.#read();
    } catch (error) {
      if (isHeld(error)) throw error;
      this.#copyAside();
      this.#endReading();
    }
  }

  /** A copy, not a rename: a missing file would pass for a first start. Without the copy nothing is written. */
  #copyAside(): void {
    const { path, clock } = this.#options;
    copyFileSync(path, `${path}.unreadable-${clock.now()}`, constants.COPYFILE_EXCL);
  }
}

/** Two records, such as a game's settings, become one: the newer one may know only the field that was changed. */
function merge(stored: unknown, newer: unknown): unknown {
  return isPlainRecord(stored) && isPlainRecord(newer) ? { ...stored, ...newer } : newer;
}

function readIfPresent(path: string): string {
  try {
    return readFileSync(path, 'utf8');
  } catch (error) {
    if (hasErrorCode(error, 'ENOENT')) return '';
    throw error;
  }
}
