import type { Rect, Size } from '@corvantile/framework/geometry';
import { type Inflater, openInflater } from './inflater';

const SIGNATURE = Buffer.from('89504e470d0a1a0a', 'hex');
const CHANNELS_BY_COLOUR_TYPE: Record<number, number> = { 2: 3, 6: 4 };
/** A weak laptop needs over a millisecond for each row of its first picture. */
const ROWS_OF_A_PORTION = 128;
const [SUB, UP, AVERAGE, PAETH] = [1, 2, 3, 4];

export interface Png extends Size {
  /** 3 for a frame that is opaque all over, else 4. */
  channels: number;
  compressed: Buffer;
}

/** Reads the kinds of PNG that a browser's screencast sends, and throws at any other. */
export function readPng(bytes: Uint8Array): Png {
  const file = Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length);
  if (!SIGNATURE.equals(file.subarray(0, 8))) throw new Error('not a PNG');
  const channels = CHANNELS_BY_COLOUR_TYPE[file.readUInt8(25)];
  const [depth, isInterlaced] = [file.readUInt8(24), file.readUInt8(28)];
  if (!channels || depth !== 8 || isInterlaced) throw new Error('not a plain PNG of 8-bit colours');
  const pieces: Buffer[] = [];
  for (let at = 8; at < file.length; at += 12 + file.readUInt32BE(at)) {
    const type = file.toString('latin1', at + 4, at + 8);
    if (type === 'IDAT') pieces.push(file.subarray(at + 8, at + 8 + file.readUInt32BE(at)));
  }
  const [width, height] = [file.readUInt32BE(16), file.readUInt32BE(20)];
  return { width, height, channels, compressed: Buffer.concat(pieces) };
}

// @unused
export function decodePng(file: Uint8Array): Size & { rgba: Buffer } {
  const png = readPng(file);
  const { width, height, channels } = png;
  const rgba = Buffer.alloc(width * height * 4, 255);
  new FrameDecoder().decode(png, (y, row) => {
    if (channels === 4) row.copy(rgba, y * width * 4);
    else for (let x = 0; x < width; x++) rgba.set(row.subarray(x * 3, x * 3 + 3), (y * width + x) * 4);
  });
  return { width, height, rgba };
}

/** Gets the colours of a row, in the frame's channels, of which the pixels `from` up to `to` have changed. */
export type RowTaker = (y: number, row: Buffer, from: number, to: number) => void;

/** Decodes frames of one size. Most of a frame is as in the one before, so only rows that can differ are worked on. */
export class FrameDecoder {
  /** The last frame as it came, each row behind its filter's number. */
  #filtered = Buffer.alloc(0);
  /** The last frame's colours, below one row of zeros. */
  #colours = Buffer.alloc(0);

  /** Gives the part that has changed. */
  decode(png: Png, takeRow: RowTaker): Rect | undefined {
    const portions = this.decodeInPortions(png, takeRow);
    for (;;) {
      const { done, value } = portions.next();
      if (done) return value;
    }
  }

  /** Stops after each portion, for whoever has other work in between. */
  *decodeInPortions(png: Png, takeRow: RowTaker): Generator<void, Rect | undefined> {
    const inflater = openInflater(png.compressed);
    try {
      return yield* this.#decodeRows(png, inflater, takeRow);
    } finally {
      inflater.close();
    }
  }

  *#decodeRows(
    { width, height, channels }: Png,
    inflater: Inflater,
    takeRow: RowTaker,
  ): Generator<void, Rect | undefined> {
    const rowLength = width * channels;
    const row = Buffer.alloc(Math.ceil(rowLength / 4) * 4);
    const filtered = Buffer.alloc(rowLength + 1);
    const isFirst = this.#filtered.length !== filtered.length * height;
    if (isFirst) {
      this.#filtered = Buffer.alloc(filtered.length * height);
      this.#colours = Buffer.alloc(row.length * (height + 1));
    }
    const coloursOf = (y: number) => this.#colours.subarray((y + 1) * row.length, (y + 2) * row.length);

    const changed = { left: width, right: 0, top: height, bottom: 0 };
    for (let y = 0; y < height; y++) {
      if (y > 0 && y % ROWS_OF_A_PORTION === 0) yield;
      if (!inflater.fill(filtered)) throw new Error('the PNG is damaged');
      const start = y * filtered.length;
      const mayDiffer = isFirst || (y > 0 && changed.bottom === y);
      if (!mayDiffer && filtered.compare(this.#filtered, start, start + filtered.length) === 0) continue;

      filtered.copy(this.#filtered, start);
      filtered.copy(row, 0, 1);
      unfilter(filtered[0]!, row, coloursOf(y - 1), channels);
      row.fill(0, rowLength);
      const old = coloursOf(y);
      if (!isFirst && row.equals(old)) continue;

      const [left, beyond] = isFirst ? [0, width] : differingPixels(row, old, channels);
      const right = Math.min(beyond, width);
      row.copy(old);
      takeRow(y, row, left, right);
      changed.left = Math.min(changed.left, left);
      changed.right = Math.max(changed.right, right);
      changed.top = Math.min(changed.top, y);
      changed.bottom = y + 1;
    }
    const { left, right, top, bottom } = changed;
    return bottom > 0 ? { x: left, y: top, width: right - left, height: bottom - top } : undefined;
  }
}

const wordsOf = (bytes: Buffer) => new Int32Array(bytes.buffer, bytes.byteOffset, bytes.length / 4);

function unfilter(filter: number, row: Buffer, upper: Buffer, channels: number): void {
  if (filter === UP) return addBytes(wordsOf(row), wordsOf(upper));
  if (filter > PAETH) throw new Error(`unknown PNG filter ${filter}`);
  for (let at = 0; at < row.length; at++) {
    const left = at < channels ? 0 : row[at - channels]!;
    if (filter === SUB) row[at]! += left;
    else if (filter === AVERAGE) row[at]! += (left + upper[at]!) >> 1;
    else if (filter === PAETH) row[at]! += paeth(left, upper[at]!, at < channels ? 0 : upper[at - channels]!);
  }
}

/** Four bytes at a time, with no carry from one into the next. Browsers use this filter for every row. */
function addBytes(row: Int32Array, upper: Int32Array): void {
  for (let at = 0; at < row.length; at++) {
    const a = row[at]!;
    const b = upper[at]!;
    row[at] = ((a & 0x7f7f7f7f) + (b & 0x7f7f7f7f)) ^ ((a ^ b) & 0x80808080);
  }
}

function paeth(left: number, up: number, corner: number): number {
  const toLeft = Math.abs(up - corner);
  const toUp = Math.abs(left - corner);
  const toCorner = Math.abs(left + up - 2 * corner);
  if (toLeft <= toUp && toLeft <= toCorner) return left;
  return toUp <= toCorner ? up : corner;
}

/** The first pixel that may differ and the one after the last, of two rows that do differ. */
function differingPixels(row: Buffer, old: Buffer, channels: number): [number, number] {
  const [a, b] = [wordsOf(row), wordsOf(old)];
  let [first, last] = [0, a.length - 1];
  while (a[first] === b[first]) first++;
  while (a[last] === b[last]) last--;
  return [Math.floor((first * 4) / channels), Math.ceil(((last + 1) * 4) / channels)];
}
