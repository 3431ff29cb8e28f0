// Which of the user's clips go. In doubt one stays.

import type { HighlightEntry } from './highlights-db';

/** The folder that holds the clips now. */
export interface ClipsFolder {
  /** By the user; else it is the default one. */
  isChosen: boolean;
  createdAt: number;
}

/** What the disk shows of a clip. */
export interface Traces {
  /** The size of video and thumbnail in the present folder; null when there is no video. */
  bytes: number | null;
  /** The video is being made, or will be once more after a kill. */
  hasRawClip: boolean;
  /** Whether the clip was saved in the present folder. */
  isOfThisFolder: boolean;
  /** Whether that still has a folder of the clip's match. */
  hasMatchFolder: boolean;
}

export type ClipOnDisk = Traces & Pick<HighlightEntry, 'matchId' | 'dateAt'>;

/** Those whose video is gone for good, and of the others all but the newest that fit the limit. */
export function findClipsToRemove<Clip extends ClipOnDisk>(
  clips: readonly Clip[],
  folder: ClipsFolder,
  limitInBytes: number,
): Clip[] {
  const newestFirst = clips.toSorted((a, b) => (b.dateAt ?? b.matchId) - (a.dateAt ?? a.matchId));
  const kept = pickThatFit(newestFirst, limitInBytes);
  return newestFirst.filter((clip) => (clip.bytes === null ? isGone(clip, folder) : !kept.includes(clip)));
}

/** The first ones that fit the limit together. After one that is too large, a smaller one may still fit. */
export function pickThatFit<Item extends { bytes: number | null }>(
  items: readonly Item[],
  limitInBytes: number,
): Item[] {
  let total = 0;
  return items.filter(({ bytes }) => {
    const fits = total + (bytes ?? 0) < limitInBytes;
    if (fits) total += bytes ?? 0;
    return fits;
  });
}

function isGone({ hasRawClip, isOfThisFolder, hasMatchFolder, dateAt }: ClipOnDisk, folder: ClipsFolder) {
  if (hasRawClip || !isOfThisFolder) return false;
  // The player has deleted the video alone.
  if (hasMatchFolder) return true;
  // A chosen folder may have been renamed, or lie on a drive that is away. The default one comes anew with the next
  // clip, and then never held the older ones.
  return !folder.isChosen && folder.createdAt <= (dateAt ?? 0);
}
