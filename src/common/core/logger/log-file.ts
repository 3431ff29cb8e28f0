import { type FileHandle, open, rename } from 'node:fs/promises';
import { join } from 'node:path';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { makeDir } from '../files/files';
import { archiveName, pruneLogsByName } from './log-archives';

export interface LogFileOptions {
  baseName: string;
  /** A line that would bring the file to this size goes to a new one. */
  maxSizeBytes: number;
  /** Archives kept, not counting the live file. */
  maxTotalFiles: number;
}

const MIN_LENGTH = 4096;
const MAX_WRITE = 16_384;
const PERIODIC_FLUSH_MS = 200;

/**
 * One rotating log file. A write only queues the line; no failure of the disk ever reaches a caller. It sets no
 * timer while there is nothing to write, and uses the system's time, so that moving the app's clock loses no line.
 */
export class LogFile {
  readonly filePath: string;
  readonly #folder: string;
  readonly #options: LogFileOptions;
  readonly #writes = new SerialQueue();
  #lines: string[] = [];
  #queuedLength = 0;
  #timer: NodeJS.Timeout | undefined;
  #file: { handle: FileHandle; size: number } | undefined;
  #lastArchivedAt = 0;
  /** Above the usual size once a program that held the file has kept it from being archived. */
  #nextRotationSize: number;
  #closed = false;

  constructor(folder: string, options: LogFileOptions) {
    this.#folder = folder;
    this.#options = options;
    this.#nextRotationSize = options.maxSizeBytes;
    this.filePath = join(folder, `${options.baseName}.log`);
  }

  write(line: string): void {
    if (this.#closed) return;
    this.#lines.push(line);
    const wasShort = this.#queuedLength < MIN_LENGTH;
    this.#queuedLength += line.length;
    if (wasShort && this.#queuedLength >= MIN_LENGTH) void this.flush();
    else this.#timer ??= setTimeout(() => void this.flush(), PERIODIC_FLUSH_MS);
  }

  /** Settles when every line so far is in the file. */
  flush(): Promise<void> {
    return this.#writes.add(() => this.#drain()).catch((error: unknown) => console.error(error));
  }

  /** Writes what is queued and drops whatever comes later. */
  async close(): Promise<void> {
    this.#closed = true;
    await this.flush();
    await this.#closeFile();
  }

  async #drain(): Promise<void> {
    const lines = this.#lines;
    clearTimeout(this.#timer);
    this.#timer = undefined;
    this.#lines = [];
    this.#queuedLength = 0;

    for (let next = 0; next < lines.length;) {
      let file = await this.#openFile();
      if (file.size > 0 && file.size + Buffer.byteLength(lines[next]!) >= this.#nextRotationSize) {
        await this.#rotate(file.size);
        file = await this.#openFile();
      }
      const batch = takeBatch(lines, next, Math.min(MAX_WRITE, this.#nextRotationSize - file.size));
      await file.handle.appendFile(batch.text);
      file.size += batch.bytes;
      next = batch.end;
    }
  }

  async #openFile(): Promise<{ handle: FileHandle; size: number }> {
    if (this.#file) return this.#file;
    await makeDir(this.#folder);
    const handle = await open(this.filePath, 'a');
    return (this.#file = { handle, size: (await handle.stat()).size });
  }

  async #closeFile(): Promise<void> {
    const handle = this.#file?.handle;
    this.#file = undefined;
    await handle?.close().catch((error: unknown) => console.error('unable to end the stream', error));
  }

  async #rotate(size: number): Promise<void> {
    const { baseName, maxSizeBytes, maxTotalFiles } = this.#options;
    await this.#closeFile();
    // Two archives of one millisecond would share a name.
    this.#lastArchivedAt = Math.max(Date.now(), this.#lastArchivedAt + 1);
    const archive = join(this.#folder, archiveName(baseName, this.#lastArchivedAt));
    this.#nextRotationSize = maxSizeBytes;
    await rename(this.filePath, archive).catch((error: Error) => {
      this.#nextRotationSize += size;
      console.error(`Error renaming from ${this.filePath} to ${archive}`, error.message);
    });
    await pruneLogsByName(this.#folder, baseName, maxTotalFiles).catch((error: unknown) =>
      console.warn('Something went wrong while prune archive logs', error),
    );
  }
}

/** The lines from `start` on that stay below `room` bytes, and always the first of them. */
function takeBatch(
  lines: string[],
  start: number,
  room: number,
): { text: string; bytes: number; end: number } {
  let bytes = Buffer.byteLength(lines[start]!);
  let end = start + 1;
  for (; end < lines.length; end++) {
    const grown = bytes + Buffer.byteLength(lines[end]!);
    if (grown >= room) break;
    bytes = grown;
  }
  return { text: lines.slice(start, end).join(''), bytes, end };
}
