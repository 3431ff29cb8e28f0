/*
 * Checks the patch and set filters around a release, using one fixed moment and offsets from it,
 * so no test depends on the real clock.
 */
import { HOUR } from '@corvantile/corv-shared/common/consts/time';
import { expect, test } from 'vitest';
import { calcCurrentGamePatches, calcFirstGamePatch, genPatchFilter, genSetsFilter } from './patches';

const RELEASE = Date.parse('2026-03-01T12:00:00Z');
/**
 * Out of order on purpose, as the code has to sort them. The last two have no readable date and
 * must never turn up in a result.
 */
const PATCHES = [
  { patch: '18.1', set: 'set18', releaseDate: '2026-03-01T12:00:00Z' },
  { patch: '18.2', set: 'set18', releaseDate: '2026-03-15T12:00:00Z' },
  { patch: '17.9', set: 'set17', releaseDate: '2026-02-15T12:00:00Z' },
  { patch: 'undated', set: 'set18', releaseDate: '' },
  { patch: 'garbled', set: 'set18', releaseDate: 'soon' },
];

// The 48 hours exclude their end: one millisecond before it both patches count, at it only the new
// one. In the last row 18.2 is fresh, but 18.1 belongs to the same set, so no previous set is
// named.
test.each([
  [-1, 'set17', ['17.9'], { current: '17', previous: null }],
  [0, 'set18', ['18.1', '17.9'], { current: '18', previous: '17' }],
  [0, 'set19', ['18.1', '17.9'], { current: '19', previous: null }],
  [48 * HOUR - 1, 'set18', ['18.1', '17.9'], { current: '18', previous: '17' }],
  [48 * HOUR, 'set18', ['18.1'], { current: '18', previous: null }],
  [14 * 24 * HOUR, 'set18', ['18.2', '18.1'], { current: '18', previous: null }],
] as const)('%i ms after the first patch of a set, playing %s', (elapsed, set, patchFilter, setsFilter) => {
  const now = RELEASE + elapsed;
  const patches = calcCurrentGamePatches(PATCHES, now);
  expect(genPatchFilter(patches, now)).toEqual(patchFilter);
  expect(genSetsFilter(patches, set, now)).toEqual(setsFilter);
});

test('before any release there are no filters, and of two equal dates the later entry is current', () => {
  expect(calcCurrentGamePatches(PATCHES, 0)).toBeNull();
  expect([genPatchFilter(null, 0), genSetsFilter(null, 'set18', 0)]).toEqual([[], null]);
  // The copy shares its date with 18.1 and stands after it. A stable sort followed by a reversal
  // puts it first.
  const withHotfix = [...PATCHES, { ...PATCHES[0], patch: '18.1b' }];
  expect(calcCurrentGamePatches(withHotfix, RELEASE)?.current.patch).toBe('18.1b');
  expect(calcFirstGamePatch(withHotfix, RELEASE)?.patch).toBe('17.9');
});
