/*
 * Checks that the layout changes a tracker's title but not its description, and that the tier list
 * is complete and ordered.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { expect, test } from 'vitest';
import { getPerformanceTrackerTexts, PerformanceTrackerVsTierList } from './performance-tracker';

cases(
  getPerformanceTrackerTexts,
  [['GOLD_PER_MINUTE', 'HORIZONTAL'], { title: 'Gold / min', description: 'Gold per min' }],
  [['GOLD_PER_MINUTE', 'VERTICAL'], { title: 'GPM', description: 'Gold per min' }],
);

test('the tiers to compare with rise from Iron to Challenger', () => {
  // Joined into one string, a missing, extra or misplaced tier fails alike.
  expect(PerformanceTrackerVsTierList.join(' ')).toBe(
    'IRON BRONZE SILVER GOLD PLATINUM EMERALD DIAMOND MASTER GRANDMASTER CHALLENGER',
  );
});
