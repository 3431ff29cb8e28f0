import { posix } from 'node:path';
import type { HighlightRecord } from '@corvantile/game-lol/highlights/highlight-record';

// Joined with "/" on every system, which Windows accepts and the capture helper needs. Records can come from an
// earlier edition's dump, so only numbers of theirs enter a final path: none leads out of the folder.

export type FinalClip = Pick<HighlightRecord, 'matchId' | 'index'>;

export const getHighlightVideoFilename = (name: string) => `${name}.mp4`;
export const getHighlightThumbnailFilename = (name: string) => `${name}.jpeg`;
export const calcFinalHighlightName = (index: number) => `highlight_${Number(index) + 1}`;

/** The folder of a match's clips. */
export function constructHighlightGamePath(
  storagePath: string,
  { matchId }: Pick<FinalClip, 'matchId'>,
): string {
  return posix.join(storagePath, String(Number(matchId)));
}

/** Without an extension. */
export function constructFinalHighlightPath(storagePath: string, clip: FinalClip): string {
  return posix.join(constructHighlightGamePath(storagePath, clip), calcFinalHighlightName(clip.index));
}

export function getHighlighVideoPath(storagePath: string, clip: FinalClip): string {
  return getHighlightVideoFilename(constructFinalHighlightPath(storagePath, clip));
}

/** What the capture helper writes, and ends with the app, gets its own name only when it is whole. */
export function getUnfinishedVideoPath(storagePath: string, clip: FinalClip): string {
  return getHighlightVideoFilename(`${constructFinalHighlightPath(storagePath, clip)}.unfinished`);
}

export function getHighlighThumbnailPath(storagePath: string, clip: FinalClip): string {
  return getHighlightThumbnailFilename(constructFinalHighlightPath(storagePath, clip));
}

/** Where the capture helper writes a raw clip. */
export function constructHighlightTMPPath(
  storagePath: string,
  matchId: number,
  id: string,
): [folder: string, file: string] {
  const folder = posix.join(constructHighlightGamePath(storagePath, { matchId }), 'raw');
  return [folder, posix.join(folder, getHighlightVideoFilename(`${matchId}_${id}`))];
}
