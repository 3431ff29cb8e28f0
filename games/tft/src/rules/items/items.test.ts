/*
 * Checks the item lists built from one small set of raw items: the builder's palette, the web
 * app's groups and the champions recommended for each item. Most lists are compared by slug, so
 * both their order and what they leave out are tested.
 */
import { expect, test } from 'vitest';
import {
  formatStaticGameItems,
  genCompBuilderItems,
  genGameItemsByChampion,
  genGameItemsForBuild,
  genGameItemsGroupedByCategory,
  genGameItemsGroupedByChampion,
} from '../../web/item-lists';
import { bySlugs, entries, RAW_ITEMS, slugs, SOURCES } from '../small-set.fixture';
import { isItemBasic } from './items';
import { connectRecommendedChampionsPerItem } from './recommended-champions';

const { champions, findBasicGameItemBySlug: findBasic, findSynergyBySlug: findSynergy } = SOURCES;

test('the palette has tomes, emblems, other recipes and plain components, in that order', () => {
  expect(slugs(genCompBuilderItems(RAW_ITEMS, findBasic, findSynergy))).toEqual([
    'tome',
    'emblem',
    'slayer',
    'staff',
    'greatsword',
    'bow',
    'sword',
    'rod',
    'spatula',
  ]);
  // The list for builds is narrower than the palette: it has no combined items, and the rod is
  // missing too.
  expect(slugs(genGameItemsForBuild(RAW_ITEMS, findBasic, findSynergy))).toEqual(['bow', 'sword', 'spatula']);
});

test("the web app's lists keep hidden items, and categories only of basic ones", () => {
  const { gameItems, findGameItemBySlug } = formatStaticGameItems(entries(...RAW_ITEMS), findSynergy);
  // The recipe's slugs have become item records, in the recipe's own order.
  expect(slugs(findGameItemBySlug('staff')?.buildsFrom)).toEqual(['rod', 'bow']);
  expect(Object.keys(genGameItemsGroupedByCategory(gameItems)!)).toEqual(['tome-of-traits', 'artifacts']);
  const isBasic = ['rod', 'relic', 'staff', 'heirloom'].map((slug) => isItemBasic(findGameItemBySlug(slug)));
  // Null is a third answer, distinct from the false that the relic and the staff get.
  expect(isBasic).toEqual([true, false, false, null]);
});

test("a champion's own items are listed under it", () => {
  const items = genGameItemsByChampion(champions, RAW_ITEMS, findBasic, findSynergy);
  // An array must match in length too, so this also proves that champions without items of their
  // own get no group.
  expect(genGameItemsGroupedByChampion(champions, items)).toMatchObject([
    { champion: { slug: 'ada' }, gameItems: [{ slug: 'heirloom', buildsFrom: [{ slug: 'sword' }] }] },
  ]);
});

test('champions are recommended for advanced and special items, with their statistics', () => {
  // The sword is a plain component and "unknown" is not in the set, so only two of the four
  // entries remain. Greatsword has two rows of statistics, of which the one with tier A and 4.1 is
  // expected.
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
  // The statistics' tier lands in different fields: the relic's "s" becomes tier "S", while
  // greatsword's "A" goes to metricsTier and leaves tier null. A missing placement is null.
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
