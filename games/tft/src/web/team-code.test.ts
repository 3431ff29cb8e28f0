/*
 * Pins down the exact text of planner codes on both sides of the version change, and what happens
 * to ids of the wrong length.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { GameSet } from '../types/game-set';
import { getRiotTeamCode } from './team-code';

const codeOf = (gameSet: GameSet, ids: string[]) =>
  getRiotTeamCode({
    gameSet,
    compChampions: ids.map((riotCompositionId) => ({ slug: 'ada', riotCompositionId })),
  });

// Three ids are padded with zeros to ten, and of the twelve ids 10 to 21 only 10 to 19 are kept.
// Sets 3-5 and 13 use two characters for an id, set 14 three.
test.each<[GameSet, string[], string]>([
  ['set14', ['001', '017', '1a5'], '020010171a5000000000000000000000TFTSet14'],
  ['set3-5', ['0a'], '010a000000000000000000TFTSet3_Revival'],
  ['set13', Array.from({ length: 12 }, (_, index) => String(10 + index)), '0110111213141516171819TFTSet13'],
])('the planner of %s takes ten ids', (set, ids, code) => {
  expect(codeOf(set, ids)).toBe(code);
});

test('an id of the wrong length is reported and left out', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  // Registered before the assertions, so the console is restored even when one of them fails.
  onTestFinished(() => error.mockRestore());
  expect(codeOf('set18', ['01', '002'])).toBe(`02002${'000'.repeat(9)}TFTSet18`);
  expect(error).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('set18'), [
    { slug: 'ada', riotCompositionId: '01' },
  ]);
  // With no valid id left the answer is null, not a code of ten blanks.
  expect(codeOf('set18', ['01'])).toBeNull();
});
