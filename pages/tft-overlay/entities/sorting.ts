/*
 * Puts champions and items in order for display. The item functions accept a missing list and
 * build on each other: basic items first lose those with a category, then each list is sorted by
 * name on its own.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { SortDirection } from '@corvantile/corv-shared/common/types/sorting';
import { sortBy, stringComparator } from '@corvantile/corv-shared/common/utils/sorting';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { championsComparator } from '@corvantile/game-tft/rules/sorting';

type List<Item> = Nullable<readonly Item[]>;
type Named = { name?: Nullable<string> };
type Priced = Named & { cost?: Nullable<number> };

export function sortChampionsByCostAndName<Champion extends Priced>(
  champions: readonly Champion[],
): Champion[] {
  // `toSorted` returns a new array, so the readonly input keeps its order.
  return champions.toSorted(championsComparator);
}

/** Null for an empty list. */
export function sortByName<Item extends Named>(
  list: List<Item>,
  direction: SortDirection = SortDirection.ASC,
): Item[] | null {
  return list?.length ? sortBy(list, (item) => item.name, stringComparator, direction) : null;
}

export function filterItemsWithoutCategory(items: List<TftGameItem>): TftGameItem[] | undefined {
  // An item with a missing or empty category stays. A missing list gives undefined, which
  // `sortByName` turns into null.
  return items?.filter((item) => !item.category?.length);
}

/** A basic item with a category is a reward or the like, and no component. */
export function sortBasicAndAdvancedItems(basic: List<TftGameItem>, advanced: List<TftGameItem>) {
  return {
    basicGameItemsSorted: sortByName(filterItemsWithoutCategory(basic)),
    advancedGameItemsSorted: sortByName(advanced),
  };
}
