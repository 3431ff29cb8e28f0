/*
 * Pins the colour scales at their thresholds and the fallbacks for unusual input. Expected grades
 * are looked up in the shared `winRateColors`, so a changed palette doesn't break the first table,
 * while a moved threshold does.
 */
import { winRateColors } from '@corvantile/corv-shared/common/format/color';
import { expect, test } from 'vitest';
import * as colors from './colors';

test.each([
  [
    colors.genAugmentWinRateColor,
    { POOR: [44.99], AVERAGE: [45, 49.99, null, NaN], GOOD: [50, 54.99], GREAT: [55] },
  ],
  [
    colors.avgPlaceColor,
    { POOR: [0.5, 6.01, null, NaN], AVERAGE: [4.01, 6], GOOD: [3.01, 4], GREAT: [1, 3] },
  ],
  [colors.top1PercentageColor, { AVERAGE: [0, 15, null, NaN], GOOD: [15.01, 25], GREAT: [25.01] }],
  [
    colors.top4PercentageColor,
    { POOR: [25, null, NaN], AVERAGE: [25.01, 50], GOOD: [50.01, 75], GREAT: [75.01] },
  ],
] as const)('scale %# changes at its thresholds', (scale, grades) => {
  // Each grade lists values at the edges of its range: an augment win rate of 44.99 is POOR and 45
  // is AVERAGE. Null and NaN have no common grade; placement and top 4 treat them as POOR, the
  // other two as AVERAGE.
  for (const [grade, values] of Object.entries<readonly (number | null)[]>(grades))
    for (const value of values)
      expect(scale(value), String(value)).toBe(winRateColors[grade as keyof typeof winRateColors]);
});

// Grades match by exact case: `Gold` counts as unknown and gets level 0, the BRONZE style and no
// border, while null has a style of its own.
test.each([
  ['bronze', 1, 'BRONZE', 'var(--placement-third-100)'],
  ['platinum', 4, 'CHROMATIC', 'var(--general-white-100)'],
  ['legendary', 5, 'ORANGE', 'var(--placement-five-100)'],
  [null, 0, 'NO_STYLE', 'var(--general-base-100)'],
  ['Gold', 0, 'BRONZE', undefined],
  ['', 0, 'BRONZE', undefined],
])('the synergy grade %o', (grade, level, style, border) => {
  expect(colors.genSynergyLevelByColor(grade)).toBe(level);
  expect(colors.mapSynergyColorToTFTProfileSynergyStyle(grade)).toBe(style);
  expect(colors.synergyBonusColors(grade)?.border).toBe(border);
});

// Cost 10 has its own colour, but 9 falls back to gold like 0.
test('unusual costs and places', () => {
  expect([7, 10, 9, 0].map(colors.championColorByCost)).toEqual([
    'var(--tft-champion-level-level-5)',
    'var(--tft-champion-level-level-7)',
    'var(--general-gold-200)',
    'var(--general-gold-200)',
  ]);
  expect([4, 5, 0].map(colors.getMatchPlacementColor)).toEqual([
    'var(--placement-fourth-100)',
    'var(--general-grey-300)',
    'var(--general-grey-300)',
  ]);
});
