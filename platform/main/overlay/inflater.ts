import { constants, createInflate } from 'node:zlib';

/** The part of Node's inflate stream that does the work. Node does not document it; the decoder's tests guard it. */
interface Engine {
  _handle: {
    writeSync(
      flush: number,
      input: Buffer,
      at: number,
      length: number,
      output: Buffer,
      to: number,
      room: number,
    ): void;
  } | null;
  /** After each call: the room that is left in the output, and the input that is left. */
  _writeState: Uint32Array;
}

/**
 * Inflates piece by piece into the caller's own buffer. `inflateSync` would take eight megabytes of fresh memory for
 * every frame, which costs more than all the decoding.
 */
export class Inflater {
  readonly #stream = createInflate().on('error', () => {});
  readonly #input: Buffer;
  #left: number;

  constructor(input: Buffer) {
    this.#input = input;
    this.#left = input.length;
  }

  /** False when the input is damaged or too short for that. */
  fill(output: Buffer): boolean {
    const { _handle: handle, _writeState: state } = this.#stream as unknown as Engine;
    const at = this.#input.length - this.#left;
    handle?.writeSync(constants.Z_NO_FLUSH, this.#input, at, this.#left, output, 0, output.length);
    this.#left = state[1]!;
    return !this.#stream.destroyed && state[0] === 0;
  }

  close(): void {
    this.#stream.destroy();
  }
}
