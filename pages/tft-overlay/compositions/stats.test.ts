/*
 * The tests vary one fixture to check which statistics are left out, how a missing part is shown
 * as null, and how the boards of a level are reshaped.
 */
import { COMPOSITIONS_STATS } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { expect, test } from 'vitest';
import { formatCompositionsMetrics, formatCompStats } from './stats';

const stats = COMPOSITIONS_STATS[0]!;

test('statistics without a tier or a champion get no card', () => {
  const list = [
    { ...stats, tier: null },
    { ...stats, champions: [] },
    { ...stats, synergies: null },
  ];
  // Only the third entry survives: missing synergies do not cost a composition its card, and its
  // `top4` is read from `top4Rate`.
  expect(formatCompositionsMetrics(list, 'set18')).toMatchObject([
    { id: stats.slug, top4: stats.top4Rate, synergies: null },
  ]);
  expect(formatCompStats([], list[0], 'set18')).toBeNull();
});

test('a board highlights who differs from the main one, and a level without boards is null', () => {
  const champions = [true, false].map((isDifferentFromMainComp) => ({
    champion: stats.champions[0]!,
    isDifferentFromMainComp,
  }));
  const detailedInformation = { level8: [], level9: [{ averagePlace: 3, champions }] };
  expect(formatCompStats([], { ...stats, detailedInformation }, 'set18')).toMatchObject({
    level8: null,
    level9: [{ averagePlace: 3, champions: [{ isHighlighted: true }, { isHighlighted: false }] }],
  });
});
