import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { SortDirection } from '@corvantile/corv-shared/common/types/sorting';
import { numberComparator, sortBy, stringComparator } from '@corvantile/corv-shared/common/utils/sorting';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';

type List<Item> = Nullable<readonly Item[]>;
type Named = { name?: Nullable<string> };
type Priced = Named & { cost?: Nullable<number> };

export function compareChampionsByCostAndName(a: Nullable<Priced>, b: Nullable<Priced>): number {
  return a && b ? numberComparator(a.cost, b.cost) || stringComparator(a.name, b.name) : 0;
}

export function sortChampionsByCostAndName<Champion extends Priced>(
  champions: readonly Champion[],
): Champion[] {
  return champions.toSorted(compareChampionsByCostAndName);
}

/** Null for an empty list. */
export function sortByName<Item extends Named>(
  list: List<Item>,
  direction: SortDirection = SortDirection.ASC,
): Item[] | null {
  return list?.length ? sortBy(list, (item) => item.name, stringComparator, direction) : null;
}

export function filterItemsWithoutCategory(items: List<TftGameItem>): TftGameItem[] | undefined {
  return items?.filter((item) => !item.category?.length);
}

/** A basic item with a category is a reward or the like, and no component. */
export function sortBasicAndAdvancedItems(basic: List<TftGameItem>, advanced: List<TftGameItem>) {
  return {
    basicGameItemsSorted: sortByName(filterItemsWithoutCategory(basic)),
    advancedGameItemsSorted: sortByName(advanced),
  };
}
