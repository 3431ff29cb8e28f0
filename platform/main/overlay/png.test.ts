/*
 * Checks the decoder against pictures that the fixture paints: each filter with three and four
 * channels, successive frames of which only a part changes, damaged files, and an inflate stream
 * of another build.
 */
import { PassThrough } from 'node:stream';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { decodePng, FrameDecoder, readPng } from './png';
import { paintPng, type Rgba } from './png.fixture';

/**
 * Thirteen pixels of three channels make 39 bytes, which is no whole number of four-byte words, so
 * the padding of rows is tested too.
 */
const SIZE = { width: 13, height: 9 };
const noise = (x: number, y: number): Rgba => [(x * 97 + y * y * 31) % 256, (x * y * 53) % 256, 250, x * 21];
const KINDS = [0, 1, 2, 3, 4].flatMap((filter) => [3, 4].map((channels) => ({ filter, channels })));

describe.each(KINDS)('filter $filter with $channels channels', (kind) => {
  test('gives every pixel', () => {
    const { rgba, ...size } = decodePng(paintPng(SIZE, noise, kind));
    const expected = Array.from({ length: 13 * 9 }, (_, at) => noise(at % 13, Math.floor(at / 13)));
    expect(size).toEqual(SIZE);
    expect([...rgba]).toEqual(expected.flatMap(([r, g, b, a]) => [r, g, b, kind.channels === 4 ? a : 255]));
  });

  test('reports only what differs from the frame before', () => {
    const decoder = new FrameDecoder();
    const taken = new Map<number, number[]>();
    const decode = (colourAt: typeof noise) =>
      decoder.decode(readPng(paintPng(SIZE, colourAt, kind)), (y, row) =>
        taken.set(y, [...row.subarray(4 * kind.channels, 4 * kind.channels + 3)]),
      );
    // A first frame is reported whole, even if it is empty; the same frame again gives nothing.
    expect(decode(() => [0, 0, 0, 0])).toEqual({ x: 0, y: 0, ...SIZE });
    expect(decode(() => [0, 0, 0, 0])).toBeUndefined();

    taken.clear();
    // Below its first row, a bar's filtered bytes can be those of the empty frame.
    const changed = decode((x, y) => (x >= 4 && x < 8 && y >= 2 && y < 6 ? [9, 8, 7, 6] : [0, 0, 0, 0]));
    // With three channels the bar covers bytes 12 to 23 of a row, which are whole words, so
    // comparing by words does not widen the result.
    expect(changed).toEqual({ x: 4, y: 2, width: 4, height: 4 });
    expect([...taken]).toEqual([2, 3, 4, 5].map((y) => [y, [9, 8, 7]]));
  });
});

test('refuses what is no PNG, or a damaged one', () => {
  const tooHigh = paintPng(SIZE, noise);
  // Bytes 20 to 23 hold the height. The header now claims ten rows while the data ends after nine.
  tooHigh.writeUInt32BE(10, 20);
  expect(() => decodePng(Buffer.alloc(64))).toThrow('not a PNG');
  expect(() => decodePng(tooHigh)).toThrow('damaged');
  // The signature takes 8 bytes, the header chunk 25, and the length and type of the first data
  // chunk 8. Bytes 41 to 45 are therefore the start of the compressed data.
  expect(() => decodePng(paintPng(SIZE, noise).fill(255, 41, 46))).toThrow('damaged');
});

test('decodes alike on a Node whose inflate stream is built otherwise', async () => {
  // Makes the import below load the decoder afresh with the replaced zlib, while the one imported
  // at the top keeps the real one and gives the expected pixels.
  vi.resetModules();
  vi.doMock('node:zlib', async (original) => ({
    ...(await original()),
    createInflate: () => new PassThrough(),
  }));
  onTestFinished(() => vi.doUnmock('node:zlib'));
  const other = await import('./png');
  expect(other.decodePng(paintPng(SIZE, noise))).toEqual(decodePng(paintPng(SIZE, noise)));
  expect(() => other.decodePng(paintPng(SIZE, noise).fill(255, 41, 46))).toThrow('damaged');
});
