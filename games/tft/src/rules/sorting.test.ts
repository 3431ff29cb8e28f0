/*
 * Runs the sorters over small lists and compares the resulting names or slugs. The inputs are
 * built so that ties occur, which shows the second and third criteria of an order as well as the
 * first.
 */
import { SortDirection } from '@corvantile/corv-shared/common/types/sorting';
import { sortBy } from '@corvantile/corv-shared/common/utils/sorting';
import { expect, test } from 'vitest';
import { augmentTierComparator } from './augments';
import { bySlugs, slugs } from './small-set.fixture';
import * as sorting from './sorting';

const names = (list: readonly { name: string }[] | null) => list?.map(({ name }) => name).join();
/**
 * Frozen, so a sorter that worked in place would throw. The names mix upper and lower case to show
 * that case doesn't decide: "a" comes before "B".
 */
const champions = Object.freeze([
  { name: 'B', cost: 1 },
  { name: 'c', cost: 3, carryItems: [] },
  { name: 'a', cost: 1 },
  { name: 'D', cost: 2, carryItems: [1] },
]);
const items = Object.freeze([
  { name: 'Iron Rod', tier: 's' },
  { name: 'Steel Sword', tier: 'B' },
  { name: 'Alpha Bow', tier: 'B' },
]);

// By cost alone "B" stays ahead of "a", because equal entries keep their order. For the combined
// order the names are read backwards: "woB…", "drowS…" and "doR…", descending, put the bow first
// and the rod last.
test.each([
  ['sortCompositionChampions', sorting.sortCompositionChampions(champions), 'D,c,a,B'],
  ['sortArchetypeChampions', sorting.sortArchetypeChampions(champions), 'c,D,a,B'],
  ['sortChampions', sorting.sortChampions(champions), 'a,B,D,c'],
  ['sortChampionsByCost', sorting.sortChampionsByCost(champions), 'B,a,D,c'],
  [
    'sortChampionsWithAbility',
    sorting.sortChampionsWithAbility(champions.map((champion) => ({ champion, name: champion.name }))),
    'c,D,a,B',
  ],
  ['sortItemsByCombinedAndName', sorting.sortItemsByCombinedAndName(items), 'Alpha Bow,Steel Sword,Iron Rod'],
  ['sortItemsByName', sorting.sortItemsByName(items), 'Alpha Bow,Iron Rod,Steel Sword'],
  ['sortItemsByTierAndName', sorting.sortItemsByTierAndName(items), 'Iron Rod,Alpha Bow,Steel Sword'],
])('%s', (_, sorted, order) => {
  expect(names(sorted)).toBe(order);
});

test('tiers, recipes and archetypes', () => {
  expect(sorting.sortTiers(['No Tier', 'M', 'S', 'B'])).toEqual(['S', 'B', 'M', 'No Tier']);
  expect(['1', 'hero', '3'].sort(augmentTierComparator)).toEqual(['hero', '3', '1']);
  // Only "bow" moves; the other two tie and stay as they were.
  expect(slugs(sorting.sortRecipeItem(bySlugs('sword', 'rod', 'bow'), 'bow'))).toEqual([
    'bow',
    'sword',
    'rod',
  ]);
  const archetypes = [{ games: 2 }, { games: 1 }];
  expect(sorting.sortArchetypesByGames(archetypes, SortDirection.ASC)).toEqual(archetypes.toReversed());
  // Both give null, one for want of a direction and the other for an empty list.
  expect([sorting.sortArchetypesByGames(archetypes), sorting.sortItemsByName([])]).toEqual([null, null]);
});

test('compositions go by tier, then by date, then by their video', () => {
  // Each entry settles one step: "best" leads despite the oldest date, "old" comes last despite
  // its video, and "a" equals "A", so the video decides between "filmed" and "plain".
  const compositions = [
    { name: 'old', tier: 'A', lastModified: 1, expertVideoGuide: {} },
    { name: 'plain', tier: 'A', lastModified: 2 },
    { name: 'filmed', tier: 'a', lastModified: 2, expertVideoGuide: {} },
    { name: 'best', tier: 'S', lastModified: 0 },
  ];
  // No direction is passed, as the comparator is written for the descending default.
  expect(names(sortBy(compositions, (each) => each, sorting.compareCompositions))).toBe(
    'best,filmed,plain,old',
  );
});
