import { constants, createInflate, deflateSync, inflateSync } from 'node:zlib';

/** Gives compressed data piece by piece. */
export interface Inflater {
  /** False when the input is damaged or too short for that. */
  fill(output: Buffer): boolean;
  close(): void;
}

/** The part of Node's inflate stream that does the work. Node does not document it, so it is tried before use. */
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

let isEngineUsable: boolean | undefined;

export function openInflater(input: Buffer): Inflater {
  isEngineUsable ??= tryEngine();
  return isEngineUsable ? inflateInPlace(input) : inflateAtOnce(input);
}

function tryEngine(): boolean {
  const [first, second] = [Buffer.alloc(3), Buffer.alloc(3)];
  try {
    const inflater = inflateInPlace(deflateSync('onetwo'));
    const isFilled = inflater.fill(first) && inflater.fill(second);
    inflater.close();
    return isFilled && `${first} ${second}` === 'one two';
  } catch {
    return false;
  }
}

/** Writes straight into the caller's buffer. */
function inflateInPlace(input: Buffer): Inflater {
  const stream = createInflate().on('error', () => {});
  let left = input.length;
  return {
    fill(output) {
      const { _handle: handle, _writeState: state } = stream as unknown as Engine;
      handle?.writeSync(constants.Z_NO_FLUSH, input, input.length - left, left, output, 0, output.length);
      left = state[1]!;
      return !stream.destroyed && state[0] === 0;
    },
    close: () => void stream.destroy(),
  };
}

/** Takes eight megabytes of fresh memory for every frame, which costs more than all the decoding. */
function inflateAtOnce(input: Buffer): Inflater {
  let rest = Buffer.alloc(0);
  try {
    rest = inflateSync(input);
  } catch {
    // The first `fill` tells of it.
  }
  return {
    fill(output) {
      const copied = rest.copy(output);
      rest = rest.subarray(copied);
      return copied === output.length;
    },
    close() {},
  };
}
