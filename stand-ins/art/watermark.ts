import { crc32, deflateSync } from 'node:zlib';

const VIOLET = [0x9c, 0x7e, 0xfa];
const CLEAR = [0, 0, 0, 0];

/** A violet "C". The one picture that is no SVG: the capture helper reads it, and not a browser. */
export function watermark(size: number): Buffer {
  const colourAt = (x: number, y: number) => {
    const [right, down] = [(2 * x + 1) / size - 1, (2 * y + 1) / size - 1];
    const radius = Math.hypot(right, down);
    const isInLetter = radius > 0.55 && radius < 0.95 && Math.abs(down) > right * 0.7;
    return isInLetter ? [...VIOLET, 220] : CLEAR;
  };
  const places = Array.from({ length: size }, (_, place) => place);
  // Each row begins with the number of its filter: none.
  const rows = places.flatMap((y) => [0, ...places.flatMap((x) => colourAt(x, y))]);
  const eightBitRgba = Buffer.from([8, 6, 0, 0, 0]);
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    chunk('IHDR', uint32(size), uint32(size), eightBitRgba),
    chunk('IDAT', deflateSync(Buffer.from(rows))),
    chunk('IEND'),
  ]);
}

function chunk(type: string, ...data: Buffer[]): Buffer {
  const body = Buffer.concat([Buffer.from(type), ...data]);
  return Buffer.concat([uint32(body.length - type.length), body, uint32(crc32(body))]);
}

function uint32(value: number): Buffer {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32BE(value);
  return bytes;
}
