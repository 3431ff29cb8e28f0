// Orders on their way through a pipe: the lengths of both parts, the order as JSON, and a frame's bytes as they are.
import type { PresenterOrder } from './presenter-protocol';

const HEAD_LENGTH = 8;

export function encodeOrder(order: PresenterOrder): Uint8Array[] {
  const text = Buffer.from(JSON.stringify({ ...order, png: undefined }));
  const frame = order.kind === 'draw' ? [order.png] : [];
  const head = Buffer.alloc(HEAD_LENGTH);
  head.writeUInt32LE(text.length, 0);
  head.writeUInt32LE(frame[0]?.length ?? 0, 4);
  return [Buffer.concat([head, text]), ...frame];
}

/** Gives the function that takes the pipe's pieces, however they are cut. */
export function orderReader(onOrder: (order: PresenterOrder) => void): (piece: Buffer) => void {
  let pieces: Buffer[] = [];
  let [held, needed] = [0, HEAD_LENGTH];
  return (piece) => {
    pieces.push(piece);
    held += piece.length;
    if (held < needed) return;
    let bytes = Buffer.concat(pieces);
    while (bytes.length >= (needed = lengthOfFirst(bytes))) {
      const textEnd = HEAD_LENGTH + bytes.readUInt32LE(0);
      const order = JSON.parse(bytes.toString('utf8', HEAD_LENGTH, textEnd)) as PresenterOrder;
      onOrder(order.kind === 'draw' ? { ...order, png: bytes.subarray(textEnd, needed) } : order);
      bytes = bytes.subarray(needed);
    }
    pieces = [bytes];
    held = bytes.length;
  };
}

function lengthOfFirst(bytes: Buffer): number {
  return HEAD_LENGTH + (bytes.length < HEAD_LENGTH ? 0 : bytes.readUInt32LE(0) + bytes.readUInt32LE(4));
}
