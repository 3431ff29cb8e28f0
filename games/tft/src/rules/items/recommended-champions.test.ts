/*
 * Runs the joining of raw recommendations, items and statistics on the small set and checks the
 * whole result. Of four items only two come out: "sword" is a plain component and "unknown"
 * matches no item.
 */
import { expect, test } from 'vitest';
import { bySlugs, SOURCES } from '../small-set.fixture';
import { connectRecommendedChampionsPerItem } from './recommended-champions';

test('champions are recommended for advanced and special items, with their statistics', () => {
  // The item's own tier "s" is raised to "S", but the same text in the statistics is no valid tier
  // and gives null. Of the two "greatsword" rows the later one wins.
  const list = connectRecommendedChampionsPerItem({
    ...SOURCES,
    rawData: bySlugs('sword', 'relic', 'unknown', 'greatsword').map((item) => ({
      item,
      champions: bySlugs('nobody', 'bo'),
    })),
    metricsItems: [
      { slug: 'greatsword', tier: 'C', avgPlacement: 5 },
      { slug: 'greatsword', tier: 'A', avgPlacement: 4.1 },
      { slug: 'relic', tier: 's' },
    ],
  });
  // "nobody" is left out of the champions without costing the item its entry.
  expect(list).toMatchObject([
    {
      item: { slug: 'relic', tier: 'S', metricsTier: null, avgPlacement: null },
      champions: [{ slug: 'bo' }],
    },
    {
      item: { slug: 'greatsword', tier: null, metricsTier: 'A', avgPlacement: 4.1, riotapiV2: 'Greatsword' },
    },
  ]);
});
