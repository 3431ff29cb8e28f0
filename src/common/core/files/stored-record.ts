import { constants, copyFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { isPlainRecord } from '@corvantile/corv-shared/common/types/lang';
import { Generation } from '@corvantile/framework/async/generation';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { parseJson } from '@corvantile/framework/text/json';
import type { Clock } from '@corvantile/framework/time/clock';
import { debounce, type Debounced } from '@corvantile/framework/time/debounce';
import { writeFileAtomic, writeFileAtomicSync } from './atomic-write';
import { hasErrorCode } from './files';

const WRITE_DELAY_MS = 300;
/** Changes that never pause, as in a drag, are written this often. */
const LONGEST_WRITE_DELAY_MS = 1000;

/** Between the JSON text and the text of the file. */
interface FileCodec {
  encode(json: string): string;
  decode(content: string): string;
}

export interface StoredRecordOptions {
  path: string;
  clock: Clock;
  codec?: FileCodec;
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
  readonly #writes = new SerialQueue();
  readonly #syncWrites = new Generation();
  #isUnreadable = false;
  #isUnwritten = false;
  #isDisposed = false;

  constructor(options: StoredRecordOptions) {
    this.#options = options;
    const write = () => this.#writes.add(() => this.#write());
    this.#delayedWrite = debounce(options.clock, WRITE_DELAY_MS, write, LONGEST_WRITE_DELAY_MS);
  }

  /** A missing or empty file holds nothing. One that cannot be used fails, and is copied before it is replaced. */
  load(): Promise<void> {
    return this.#writes.add(async () => {
      try {
        for (const [key, value] of await this.#read())
          if (!this.entries.has(key)) this.entries.set(key, value);
      } catch (error) {
        if (hasErrorCode(error, 'ENOENT')) return;
        this.#isUnreadable = true;
        throw error;
      }
    });
  }

  save(): void {
    this.#isUnwritten = true;
    // Something that ends after its store may still have a last word.
    if (this.#isDisposed) this.saveSync();
    else this.#delayedWrite.schedule();
  }

  saveSync(): void {
    try {
      writeFileAtomicSync(this.#options.path, this.#takeContent());
      this.#syncWrites.next();
    } catch (error) {
      this.#failed(error);
    }
  }

  async [Symbol.asyncDispose](): Promise<void> {
    this.#isDisposed = true;
    this.#delayedWrite[Symbol.dispose]();
    await this.#writes.idle();
    if (this.#isUnwritten) this.saveSync();
  }

  async #read(): Promise<[string, unknown][]> {
    const { path, codec } = this.#options;
    const content = await readFile(path, 'utf8');
    if (!content) return [];
    const record = parseJson(codec ? codec.decode(content) : content);
    if (!isPlainRecord(record)) throw new SyntaxError('not a JSON object');
    return Object.entries(record);
  }

  async #write(): Promise<void> {
    try {
      await writeFileAtomic(this.#options.path, this.#takeContent(), this.#syncWrites.current());
    } catch (error) {
      this.#failed(error);
    }
  }

  #takeContent(): string {
    if (this.#isUnreadable) this.#copyAside();
    this.#isUnwritten = false;
    const json = JSON.stringify(Object.fromEntries(this.entries));
    return this.#options.codec?.encode(json) ?? json;
  }

  /** A copy, not a rename: a missing file would pass for a first start. Without the copy nothing is written. */
  #copyAside(): void {
    const { path, clock } = this.#options;
    try {
      copyFileSync(path, `${path}.unreadable-${clock.now()}`, constants.COPYFILE_EXCL);
    } catch (error) {
      if (!hasErrorCode(error, 'ENOENT')) throw error;
    }
    this.#isUnreadable = false;
  }

  #failed(error: unknown): void {
    this.#isUnwritten = true;
    this.#options.onWriteFailed(error);
  }
}
