/*
 * Checks the item lists on the raw items of the small fixture set: their order, what they keep or
 * leave out, and how recipes are tied to components and champions.
 */
import { expect, test } from 'vitest';
import { isItemBasic } from '../rules/items/items';
import { entries, RAW_ITEMS, slugs, SOURCES } from '../rules/small-set.fixture';
import {
  formatStaticGameItems,
  genCompBuilderItems,
  genGameItemsByChampion,
  genGameItemsForBuild,
  genGameItemsGroupedByCategory,
  genGameItemsGroupedByChampion,
} from './item-lists';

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
  // The rod is missing although the staff needs it, because `findBasic` does not return it. The
  // next test builds its own lookup from the raw items, and there the rod is found.
  expect(slugs(genGameItemsForBuild(RAW_ITEMS, findBasic, findSynergy))).toEqual(['bow', 'sword', 'spatula']);
});

test("the web app's lists keep hidden items, and categories only of basic ones", () => {
  const { gameItems, findGameItemBySlug } = formatStaticGameItems(entries(...RAW_ITEMS), findSynergy);
  expect(slugs(findGameItemBySlug('staff')?.buildsFrom)).toEqual(['rod', 'bow']);
  // Recipes lose their category when connected, so only basic items can open a group.
  expect(Object.keys(genGameItemsGroupedByCategory(gameItems)!)).toEqual(['tome-of-traits', 'artifacts']);
  const isBasic = ['rod', 'relic', 'staff', 'heirloom'].map((slug) => isItemBasic(findGameItemBySlug(slug)));
  expect(isBasic).toEqual([true, false, false, null]);
});

test("a champion's own items are listed under it", () => {
  // The second call takes the output of the first, where `buildsBy` is already a connected
  // champion.
  const items = genGameItemsByChampion(champions, RAW_ITEMS, findBasic, findSynergy);
  expect(genGameItemsGroupedByChampion(champions, items)).toMatchObject([
    { champion: { slug: 'ada' }, gameItems: [{ slug: 'heirloom', buildsFrom: [{ slug: 'sword' }] }] },
  ]);
});
