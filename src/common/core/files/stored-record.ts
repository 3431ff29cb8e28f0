import { constants, copyFileSync, readFileSync } from 'node:fs';
import { isPlainRecord } from '@corvantile/corv-shared/common/types/lang';
import { Generation } from '@corvantile/framework/async/generation';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { parseJson } from '@corvantile/framework/text/json';
import type { Clock } from '@corvantile/framework/time/clock';
import { debounce, type Debounced } from '@corvantile/framework/time/debounce';
import { writeFileAtomic, writeFileAtomicSync } from './atomic-write';
import { hasErrorCode } from './files';
import { isHeld, outwaitHolder } from './held-files';

const WRITE_DELAY_MS = 300;
/** Changes that never pause, as in a drag, are written this often. */
const LONGEST_WRITE_DELAY_MS = 1000;
/** After a write that failed, on a full disk say. */
const RETRY_DELAY_MS = 10_000;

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
  /** Call `save` after a change. */
  readonly entries = new Map<string, unknown>();
  readonly #options: StoredRecordOptions;
  readonly #delayedWrite: Debounced;
  readonly #repeatedWrite: Debounced;
  readonly #writes = new SerialQueue();
  readonly #syncWrites = new Generation();
  #isUnread = false;
  #isUnwritten = false;
  #isFailing = false;
  #isDisposed = false;

  constructor(options: StoredRecordOptions) {
    this.#options = options;
    const write = () => this.#writes.add(() => this.#write());
    this.#delayedWrite = debounce(options.clock, WRITE_DELAY_MS, write, LONGEST_WRITE_DELAY_MS);
    this.#repeatedWrite = debounce(options.clock, RETRY_DELAY_MS, write);
  }

  /** A missing or empty file holds nothing. One that cannot be used fails, and is copied before it is replaced. */
  load(): Promise<void> {
    this.#isUnread = true;
    return this.#writes.add(() => outwaitHolder(this.#options.clock, async () => this.#read()));
  }

  save(): void {
    this.#isUnwritten = true;
    // A quit gives each service three seconds. One that took longer may save when its store has already ended.
    if (this.#isDisposed) this.saveSync();
    else this.#delayedWrite.schedule();
  }

  /** When the file stays held for too long, the next write is one that can wait. */
  saveSync(): void {
    try {
      writeFileAtomicSync(this.#options.path, this.#takeContent());
      this.#syncWrites.next();
      this.#isFailing = false;
    } catch (error) {
      this.#failed(error, this.#delayedWrite);
    }
  }

  async [Symbol.asyncDispose](): Promise<void> {
    this.#isDisposed = true;
    this.#delayedWrite[Symbol.dispose]();
    this.#repeatedWrite[Symbol.dispose]();
    await this.#writes.idle();
    await this.#write();
  }

  /** What has been set since wins. */
  #read(): void {
    const { path, codec } = this.#options;
    const content = readIfPresent(path);
    const record = content ? parseJson(codec ? codec.decode(content) : content) : {};
    if (!isPlainRecord(record)) throw new SyntaxError('not a JSON object');
    for (const [key, value] of Object.entries(record))
      if (!this.entries.has(key)) this.entries.set(key, value);
    this.#isUnread = false;
  }

  async #write(): Promise<void> {
    if (!this.#isUnwritten) return;
    const { clock, path } = this.#options;
    try {
      await writeFileAtomic(clock, path, this.#takeContent(), this.#syncWrites.current());
      this.#isFailing = false;
    } catch (error) {
      this.#failed(error, this.#repeatedWrite);
    }
  }

  #takeContent(): string {
    if (this.#isUnread) this.#rescueOldContent();
    this.#isUnwritten = false;
    const json = JSON.stringify(Object.fromEntries(this.entries));
    return this.#options.codec?.encode(json) ?? json;
  }

  /** A file that another program held throughout the start may be sound after all. */
  #rescueOldContent(): void {
    try {
      this.#read();
    } catch (error) {
      if (isHeld(error)) throw error;
      this.#copyAside();
      this.#isUnread = false;
    }
  }

  /** A copy, not a rename: a missing file would pass for a first start. Without the copy nothing is written. */
  #copyAside(): void {
    const { path, clock } = this.#options;
    copyFileSync(path, `${path}.unreadable-${clock.now()}`, constants.COPYFILE_EXCL);
  }

  #failed(error: unknown, nextTry: Debounced): void {
    this.#isUnwritten = true;
    if (!this.#isFailing) this.#options.onWriteFailed(error);
    this.#isFailing = true;
    if (!this.#isDisposed) nextTry.schedule();
  }
}

function readIfPresent(path: string): string {
  try {
    return readFileSync(path, 'utf8');
  } catch (error) {
    if (hasErrorCode(error, 'ENOENT')) return '';
    throw error;
  }
}
