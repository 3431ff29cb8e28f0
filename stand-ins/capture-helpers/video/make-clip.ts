/*
 * Builds a silent clip from one full key frame and a row of frames that pass on only the blocks by
 * which the bar grew. Each later frame thus relies on those before it, and order matters.
 */
import type { Size } from '@corvantile/framework/geometry';
import { type Block, blocksOf, changedFrame, type Colour, keyFrame, parameterSets } from './h264';
import { mp4 } from './mp4';

export interface VideoFormat extends Size {
  fps: number;
}

const BAR: Colour = [200, 128, 128];
const backdrop = (depth: number): Colour => [
  48 + Math.round(36 * depth),
  146 + Math.round(20 * depth),
  124 + Math.round(12 * depth),
];

/** An MP4 without sound, in which a light bar crosses the middle of the picture from the first frame to the last. */
export function makeClip(format: VideoFormat, frameCount: number): Buffer {
  const { columns, rows } = blocksOf(format);
  // In blocks: with 30 columns and 4 frames the lengths are 0, 10, 20 and 30.
  const barLength = (frame: number) => Math.round((columns * frame) / Math.max(frameCount - 1, 1));
  const frames = [keyFrame(format, (index) => backdrop(Math.floor(index / columns) / rows))];
  for (let frame = 1; frame < frameCount; frame++) {
    const grown: Block[] = [];
    // Covers only the new stretch; equal lengths give an unchanged frame.
    for (let column = barLength(frame - 1); column < barLength(frame); column++) {
      grown.push({ index: (rows >> 1) * columns + column, colour: BAR });
    }
    frames.push(changedFrame(format, frame, grown));
  }
  return mp4({ ...format, ...parameterSets(format), frames });
}
