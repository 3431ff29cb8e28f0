/*
 * Paints a PNG from a colour function, with a chosen row filter and three or four channels, as
 * input for the decoder's tests. The rows are filtered, deflated and split over two data chunks,
 * so that a reader has to join them.
 */
import { deflateSync } from 'node:zlib';
import type { Size } from '@corvantile/framework/geometry';

export type Rgba = readonly [red: number, green: number, blue: number, alpha: number];

function predict(filter: number, left: number, up: number, corner: number): number {
  const guess = left + up - corner;
  // The sort is stable, so a tie goes to left, then up, then corner, as PNG demands. With left 10,
  // up 20 and corner 5 the guess is 25, and up is nearest.
  const [nearest = 0] = [left, up, corner].sort((a, b) => Math.abs(guess - a) - Math.abs(guess - b));
  return [0, left, up, (left + up) >> 1, nearest][filter]!;
}

/** Without its check sum, which our decoder does not read. */
function chunk(type: string, data: Uint8Array): Buffer {
  const head = Buffer.from(`0000${type}`);
  head.writeUInt32BE(data.length);
  return Buffer.concat([head, data, Buffer.alloc(4)]);
}

export function paintPng(
  { width, height }: Size,
  colourAt: (x: number, y: number) => Rgba,
  { filter = 0, channels = 4 } = {},
): Buffer {
  const rows: number[][] = [];
  for (let y = 0; y < height; y++) {
    rows.push(Array.from({ length: width }, (_, x) => colourAt(x, y).slice(0, channels)).flat());
  }
  const filtered = rows.map((row, y) => {
    const upper = rows[y - 1] ?? [];
    const predicted = (at: number) =>
      filter && predict(filter, row[at - channels] ?? 0, upper[at] ?? 0, upper[at - channels] ?? 0);
    // `Buffer.from` keeps the low eight bits, so a value of 5 with a prediction of 10 is stored as
    // 251.
    return Buffer.from([filter, ...row.map((value, at) => value - predicted(at))]);
  });
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, channels === 4 ? 6 : 2, 0, 0, 0]);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  const data = deflateSync(Buffer.concat(filtered));
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    chunk('IHDR', header),
    chunk('IDAT', data.subarray(0, 5)),
    chunk('IDAT', data.subarray(5)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}
