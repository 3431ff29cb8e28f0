/*
 * Checks which ability gets the next point, and for whom the highlighter may show at all. Each
 * case sets the ranks that the player has against those that the order expects by that level.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { expect, test, vi } from 'vitest';
import { mapSkillOrderIds } from '../champions/skill-keys';
import type { PlayerAbilities } from './ability-points';
import { getSkillToLearn, isHighlighterAllowed } from './skill-to-learn';

/**
 * One entry for each champion level: the ultimate is due at levels 6, 11 and 16.
 */
const skillOrder = mapSkillOrderIds([1, 2, 3, 1, 1, 4, 1, 3, 1, 3, 4, 3, 3, 2, 2, 4, 2, 2]);

function ranks(...[Q, W, E, R]: number[]): PlayerAbilities {
  return { Q: { abilityLevel: Q }, W: { abilityLevel: W }, E: { abilityLevel: E }, R: { abilityLevel: R } };
}

// In the fourth case five points are spent at level 6. Q is found behind first, with 2 ranks of 3,
// but the loop goes on and returns R.
test.each([
  ['the first point', 'ahri', 1, ranks(0, 0, 0, 0), 'Q'],
  ['the ultimate at its level', 'ahri', 6, ranks(3, 1, 1, 0), 'R'],
  ['the order goes on after it', 'ahri', 7, ranks(3, 1, 1, 1), 'Q'],
  ['a due ultimate comes before a missed rank', 'ahri', 6, ranks(2, 1, 2, 0), 'R'],
  ['so does its second rank', 'ahri', 11, ranks(3, 4, 2, 1), 'R'],
  ['the earliest missed rank comes first', 'ahri', 5, ranks(2, 0, 1, 0), 'W'],
  ['an ultimate that was given costs no point', 'Karma', 6, ranks(3, 1, 1, 1), 'R'],
  ['nor does one that grows by itself', 'aphelios', 7, ranks(3, 1, 2, 1), 'Q'],
  ['nothing without a point', 'ahri', 6, ranks(3, 2, 1, 0), null],
])('%s', (_name, championSlug, level, abilities, skill) => {
  // Even the null of the last case must stay silent, since having no point is no failure.
  const log = vi.fn();
  expect(getSkillToLearn({ championSlug, level, abilities, skillOrder }, log)).toBe(skill);
  expect(log).not.toHaveBeenCalled();
});

test('an order that has no answer for a free point is reported', () => {
  const log = vi.fn();
  // Q has its rank, 7 stands for no ability yet keeps its place, and the third entry lies beyond
  // level 2.
  const params = {
    championSlug: 'ahri',
    level: 2,
    abilities: ranks(1, 0, 0, 0),
    skillOrder: mapSkillOrderIds([1, 7, 2]),
  };
  expect(getSkillToLearn(params, log)).toBeNull();
  expect(log).toHaveBeenCalledExactlyOnceWith(
    "Game info store | can't find the skill to learn at this level",
    expect.objectContaining({ level: 2, freeAbilitiesPoints: 1 }),
  );
});

cases(
  isHighlighterAllowed,
  [[{}, 'aphelios'], false],
  [[{ Q: { id: 'ViegoQ' }, W: {} }, 'Viego'], true],
  [[{ Q: { id: 'AhriQ' }, R: { id: 'ViegoR' } }, 'viego'], false],
  [[{ Q: { id: 'Feint' } }, 'shen'], true],
);
