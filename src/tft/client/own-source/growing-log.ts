import { open } from 'node:fs/promises';

/** More than any line that matters is long. */
const PORTION = 256 * 1024;
const LINE_END = 10;

/** A log that another program is writing, and begins anew at each of its starts. */
export class GrowingLog {
  readonly #path: string;
  readonly #portion = Buffer.alloc(PORTION);
  #file: bigint | undefined;
  /** Where the first line begins that has not been read whole. */
  #position = 0;

  constructor(path: string) {
    this.#path = path;
  }

  /** Gives each line that has been completed since the last reading. Rejects when the file cannot be read. */
  async readOn(onLine: (line: string) => void, onNewFile: () => void): Promise<void> {
    await using file = await open(this.#path);
    const { ino, size } = await file.stat({ bigint: true });
    if (this.#file !== undefined && (ino !== this.#file || size < this.#position)) {
      this.#position = 0;
      onNewFile();
    }
    this.#file = ino;
    for (;;) {
      const { bytesRead } = await file.read(this.#portion, 0, PORTION, this.#position);
      const read = this.#portion.subarray(0, bytesRead);
      const length = read.lastIndexOf(LINE_END) + 1;
      // A line that fills the portion is passed over, as otherwise nothing behind it would ever be read.
      if (length === 0 && bytesRead < PORTION) return;
      this.#position += length || bytesRead;
      for (const line of read.toString('utf8', 0, length).split('\n')) onLine(line);
    }
  }
}
