/*
 * Wraps H.264 frames in an MP4 container: the file type, then the frames, then the index that says
 * where they lie and how long they last. Boxes are built from the inside out, because a box begins
 * with its length. The index holds an absolute file offset, so it depends on the order in which
 * `mp4` joins the boxes.
 */
import type { Size } from '@corvantile/framework/geometry';

/** H.264 units, of which only the first frame is a key frame. */
export interface Video extends Size {
  fps: number;
  sequence: Buffer;
  picture: Buffer;
  frames: Buffer[];
}

/**
 * At 10 fps the time scale is 10000 ticks a second, so a frame lasts 0.1 s; 29.97 fps still gives
 * a whole 29970.
 */
const TICKS_PER_FRAME = 1000;
/**
 * The number one in 16.16 fixed point.
 */
const ONE = 0x10000;

function u32(...values: number[]): Buffer {
  const bytes = Buffer.alloc(values.length * 4);
  values.forEach((value, index) => bytes.writeUInt32BE(value, index * 4));
  return bytes;
}

/**
 * Keeps the low two bytes, so a value above 65535 loses its upper part without an error.
 */
const u16 = (value: number) => u32(value).subarray(2);
const zeros = (count: number) => Buffer.alloc(count);
const UNTURNED = u32(ONE, 0, 0, 0, ONE, 0, 0, 0, 0x40000000);

function box(type: string, ...parts: Buffer[]): Buffer {
  const content = Buffer.concat(parts);
  // The length counts its own four bytes and the four of the type.
  return Buffer.concat([u32(content.length + 8), Buffer.from(type), content]);
}

export function mp4(video: Video): Buffer {
  const { width, height, fps, frames } = video;
  // Takes 24 bytes; with the 8-byte header of `mdat` the first frame's length prefix lies at
  // offset 32.
  const start = box('ftyp', Buffer.from('isom'), u32(0), Buffer.from('isomavc1'));
  const [timeScale, duration] = [Math.round(fps * TICKS_PER_FRAME), frames.length * TICKS_PER_FRAME];
  const media = box(
    'mdia',
    box('mdhd', zeros(12), u32(timeScale, duration, 0x55c40000)),
    box('hdlr', zeros(8), Buffer.from('vide'), zeros(13)),
    box(
      'minf',
      box('vmhd', u32(1), zeros(8)),
      box('dinf', box('dref', u32(0, 1), box('url ', u32(1)))),
      sampleTable(video, start.length + 8),
    ),
  );
  const trackHeader = box(
    'tkhd',
    u32(3, 0, 0, 1, 0, duration),
    zeros(16),
    UNTURNED,
    u32(width * ONE, height * ONE),
  );
  const movieHeader = box(
    'mvhd',
    zeros(12),
    u32(timeScale, duration, ONE, 1 << 24, 0, 0),
    UNTURNED,
    zeros(24),
    u32(2),
  );
  // `mdat` must follow `start` directly, or the chunk offset is wrong.
  return Buffer.concat([
    start,
    box('mdat', ...frames.flatMap((frame) => [u32(frame.length), frame])),
    box('moov', movieHeader, box('trak', trackHeader, media)),
  ]);
}

/** All frames lie in one chunk. */
function sampleTable({ width, height, sequence, picture, frames }: Video, chunkOffset: number): Buffer {
  const decoderSetup = box(
    'avcC',
    Buffer.of(1, ...sequence.subarray(1, 4), 0xff, 0xe1),
    u16(sequence.length),
    sequence,
    Buffer.of(1),
    u16(picture.length),
    picture,
  );
  const size = [u16(width), u16(height), u32(72 * ONE, 72 * ONE, 0)];
  const format = box(
    'avc1',
    u32(0, 1),
    zeros(16),
    ...size,
    u16(1),
    zeros(32),
    u16(24),
    u16(0xffff),
    decoderSetup,
  );
  return box(
    'stbl',
    box('stsd', u32(0, 1), format),
    box('stts', u32(0, 1, frames.length, TICKS_PER_FRAME)),
    box('stss', u32(0, 1, 1)),
    box('stsc', u32(0, 1, 1, frames.length, 1)),
    box('stsz', u32(0, 0, frames.length, ...frames.map(({ length }) => length + 4))),
    box('stco', u32(0, 1, chunkOffset)),
  );
}
