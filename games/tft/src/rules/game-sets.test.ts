/*
 * Checks how a game version is matched to its set, and how set names and versions convert to and
 * from the backend's forms.
 */
import { expect, test } from 'vitest';
import { DEFAULT_GAME_SET } from '../types/game-set';
import {
  formatGameVersion,
  getFloatByGameSet,
  getGameSetByString,
  isValidGameSet,
  mapTftSet,
  processGameSetMapping,
} from './game-sets';

/**
 * Set18 comes twice and the later 15.2 wins; with 15.20, version 15.12 would not reach it. The
 * last three entries are skipped: no version, no set name, and null.
 */
const mapping = processGameSetMapping([
  { gameSet: 'set17', minGameVersion: '' },
  { gameSet: 'set18', minGameVersion: '15.20' },
  { gameSet: 'set19', minGameVersion: '15.13' },
  { gameSet: 'set18', minGameVersion: '15.2' },
  { gameSet: 'set99', minGameVersion: '16.1' },
  { gameSet: 'set16' },
  { gameSet: 'settings', minGameVersion: '16.1' },
  null,
]);

// Order follows versions, not set numbers: set19 starts at 15.13, after set18.
test.each([
  ['15.12.700.1234', 'set18'],
  ['15.13.1.1', 'set19'],
  ['16.2', 'set99'],
  ['14.24', null],
])('version %s plays %s', (version, set) => {
  expect(mapTftSet(mapping, version)).toBe(set);
  expect(mapTftSet({}, version)).toBeNull();
});

test('sets and versions convert to their texts and numbers', () => {
  expect(['15.12.700.1234', '15', '', null].map(formatGameVersion)).toEqual(['15.12', '15', null, null]);
  // Only "3-5" names a known set; the other three give the default.
  expect(['3-5', '99', '', null].map(getGameSetByString)).toEqual([
    'set3-5',
    ...Array(3).fill(DEFAULT_GAME_SET),
  ]);
  expect(getFloatByGameSet('set9-5')).toBe(9.5);
  expect(['set1', 'set19', "set18' or 1", null].map(isValidGameSet)).toEqual([true, true, false, false]);
});
