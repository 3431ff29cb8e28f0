// As little of H.264 as a player needs: blocks of 16 × 16 pixels that are stored uncompressed or left as they were.
import type { Size } from '@corvantile/framework/geometry';

/** Luma, blue difference, red difference. None may be 0. */
export type Colour = [y: number, cb: number, cr: number];

export interface Block {
  /** Row by row from the top left. */
  index: number;
  colour: Colour;
}

const BLOCK = 16;
const Header = { ChangedFrame: 0x41, KeyFrame: 0x65, Sequence: 0x67, Picture: 0x68 };
const Slice = { Predicted: 5, Intra: 7 };
const UncompressedIn = { Intra: 25, Predicted: 30 };
const FRAME_NUMBER_BITS = 16;
/** Constrained Baseline at level 5.1. */
const PROFILE_AND_LEVEL = 0x42c033;

/** One unit of the stream, written bit by bit. */
class Unit {
  readonly #written: Buffer[] = [];
  #bytes: number[];
  #bits = '';

  constructor(header: number) {
    this.#bytes = [header];
  }

  fixed(value: number, bits: number): this {
    return this.#append(value.toString(2).padStart(bits, '0'));
  }

  /** In the exponential Golomb code, where a signed 0 is written like an unsigned one. */
  numbers(...values: number[]): this {
    for (const value of values) {
      const digits = (value + 1).toString(2);
      this.#append('0'.repeat(digits.length - 1) + digits);
    }
    return this;
  }

  pixels([y, cb, cr]: Colour): this {
    this.#align();
    this.#push(y);
    // As no colour is 0, only the first sample can look like the start of a unit. The app does not wait long for a clip.
    this.#written.push(Buffer.from(this.#bytes), Buffer.alloc(383, y).fill(cb, 255, 319).fill(cr, 319));
    this.#bytes = [];
    return this;
  }

  end(): Buffer {
    this.#append('1').#align();
    return Buffer.concat([...this.#written, Buffer.from(this.#bytes)]);
  }

  #align(): void {
    if (this.#bits) this.#append('0'.repeat(8 - this.#bits.length));
  }

  #append(bits: string): this {
    for (this.#bits += bits; this.#bits.length >= 8; this.#bits = this.#bits.slice(8)) {
      this.#push(Number.parseInt(this.#bits.slice(0, 8), 2));
    }
    return this;
  }

  /** Two zeros and a small byte would look like the start of the next unit. */
  #push(byte: number): void {
    if (byte <= 3 && this.#bytes.at(-1) === 0 && this.#bytes.at(-2) === 0) this.#bytes.push(3);
    this.#bytes.push(byte);
  }
}

export function blocksOf({ width, height }: Size) {
  const [columns, rows] = [Math.ceil(width / BLOCK), Math.ceil(height / BLOCK)];
  return { columns, rows, count: columns * rows };
}

export function parameterSets(size: Size): { sequence: Buffer; picture: Buffer } {
  const { columns, rows } = blocksOf(size);
  const sequence = new Unit(Header.Sequence)
    .fixed(PROFILE_AND_LEVEL, 24)
    .numbers(0, FRAME_NUMBER_BITS - 4, 2, 1) // id, frame numbers, shown as decoded, one reference frame
    .fixed(0, 1) // no gaps in the frame numbers
    .numbers(columns - 1, rows - 1)
    .fixed(0b111, 3) // whole frames, direct inference, cropped by pairs of pixels:
    .numbers(0, (columns * BLOCK - size.width) >> 1, 0, (rows * BLOCK - size.height) >> 1)
    .fixed(0, 1); // no display hints
  const picture = new Unit(Header.Picture)
    .numbers(0, 0) // ids
    .fixed(0, 2) // variable-length codes, no field order
    .numbers(0, 0, 0) // one slice group, one reference in each list
    .fixed(0, 3) // no weighted prediction
    .numbers(0, 0, 0) // the default quantisers
    .fixed(0b100, 3); // slices may switch the deblocking filter off
  return { sequence: sequence.end(), picture: picture.end() };
}

export function keyFrame(size: Size, colourOf: (index: number) => Colour): Buffer {
  const unit = new Unit(Header.KeyFrame)
    .numbers(0, Slice.Intra, 0)
    .fixed(0, FRAME_NUMBER_BITS)
    .numbers(0) // the key frame's id
    .fixed(0, 2) // an ordinary reference
    .numbers(0, 1); // quantiser unchanged, no deblocking
  const { count } = blocksOf(size);
  for (let index = 0; index < count; index++) unit.numbers(UncompressedIn.Intra).pixels(colourOf(index));
  return unit.end();
}

/** The frame before it with some blocks, in rising order, painted over. */
export function changedFrame(size: Size, frameNumber: number, blocks: Block[]): Buffer {
  const unit = new Unit(Header.ChangedFrame)
    .numbers(0, Slice.Predicted, 0)
    .fixed(frameNumber % 2 ** FRAME_NUMBER_BITS, FRAME_NUMBER_BITS)
    .fixed(0, 3) // the default references
    .numbers(0, 1); // quantiser unchanged, no deblocking
  let next = 0;
  for (const { index, colour } of blocks) {
    unit.numbers(index - next, UncompressedIn.Predicted).pixels(colour);
    next = index + 1;
  }
  const unchanged = blocksOf(size).count - next;
  return (unchanged > 0 ? unit.numbers(unchanged) : unit).end();
}
