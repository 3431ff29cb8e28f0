/*
 * Pins what is derived from a set's slug, half sets included: `set5-5` gives 5.5 and
 * `TFTSet5_Revival`.
 */
import { expect, test } from 'vitest';
import { GameSetNumMap, GameSetSizeMap, RiotGameSet } from './game-set';

test.each([
  ['set1', 1, 'TFTSet1', 21],
  ['set5', 5, 'TFTSet5', 28],
  ['set5-5', 5.5, 'TFTSet5_Revival', 28],
  ['set15', 15, 'TFTSet15', 28],
] as const)('the number, game id and board of %s', (set, ...expected) => {
  expect([GameSetNumMap[set], RiotGameSet[set], GameSetSizeMap[set]]).toEqual(expected);
});
