/*
 * Checks findClipsToRemove against a table of disk traces and a table of limits, with no disk
 * involved. The clip helper builds a clip whose match folder is in the present folder, and each
 * case overrides only what it is about. A null size sends a clip down the path for lost videos, a
 * number down the one for the limit.
 */
import { expect, test } from 'vitest';
import { type ClipOnDisk, type ClipsFolder, findClipsToRemove } from './storage-rules';

const clip = (dateAt: number, bytes: number | null, more: Partial<ClipOnDisk> = {}): ClipOnDisk => ({
  matchId: 1,
  dateAt,
  bytes,
  hasRawClip: false,
  isOfThisFolder: true,
  hasMatchFolder: true,
  ...more,
});

test.for<[string, Partial<ClipOnDisk>, Partial<ClipsFolder>, boolean]>([
  ['the player has deleted', {}, {}, true],
  ['the player has deleted with all of its match', { hasMatchFolder: false }, {}, true],
  ['is still being made', { hasRawClip: true }, {}, false],
  ['lies in another folder', { isOfThisFolder: false }, {}, false],
  ['may be on a drive that is away', { hasMatchFolder: false }, { isChosen: true }, false],
  ['was in a default folder before this one', { hasMatchFolder: false }, { createdAt: 101 }, false],
])('a clip whose video %s is forgotten: %s', ([, traces, folder, isForgotten]) => {
  const found = [clip(100, null, traces)];
  const removed = findClipsToRemove(found, { isChosen: false, createdAt: 50, ...folder }, Infinity);
  expect(removed).toEqual(isForgotten ? found : []);
});

test.for<[number, number[]]>([
  [10, []],
  [9, [1]],
  [7, [3]],
  [3, [3, 2, 1]],
  [0, [4, 3, 2, 1]],
])('of videos with 9 bytes, the limit of %i removes %j', ([limit, removed]) => {
  // The sum must stay below the limit. At 7, clip 4 makes 2, clip 3 would make 7 and goes, then
  // clips 2 and 1 make 3 and 4. Clip 5 has no video yet and stays even at 0.
  const clips = [clip(1, 1), clip(2, 1), clip(3, 5), clip(4, 2), clip(5, null, { hasRawClip: true })];
  const found = findClipsToRemove(clips, { isChosen: false, createdAt: 0 }, limit);
  expect(found.map(({ dateAt }) => dateAt)).toEqual(removed);
});
