// The item lists of the web app's pages and its comp builder. Unlike the `connect…` builders, these keep only
// the fields that are shown, and let empty texts pass. Each gives null for an empty list.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import { dictByKey, resultOrNull } from '@corvantile/corv-shared/common/utils/list';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { firstRecordOf, recordsOf, type References, slugsOf } from '@corvantile/game-lol/rules/content';
import type { TftConnectedChampion } from '../rules/champions';
import type { Finder, MaybeList } from '../rules/content';
import {
  connectGameItem,
  findGameItemInListBySlug,
  isRawAdvanced,
  isRawBasic,
  type RawGameItem,
  type TftGameItem,
  type ValidRawItem,
} from '../rules/items/items';
import { sortItemsByCombinedAndName } from '../rules/sorting';
import type { TftSynergy } from '../rules/synergies';
import { GameItemType } from '../types/set-content';

type RawItems = MaybeList<RawGameItem>;
type ItemFilter = (item: RawGameItem) => boolean;
type FindItem = Finder<TftGameItem>;
type FindSynergy = Finder<TftSynergy>;

/** The component that makes emblems, which give their bearer a further synergy. */
const SPATULA = 'spatula';

/**
 * Gives a predicate for raw items, to be passed as the `filter` of the builders below. An item of
 * several categories matches each of them.
 */
export function filterItemByCategory(slug: string): ItemFilter {
  return ({ category }) => slugsOf(category).includes(slug);
}

export function filterItemByBuildPath(slug: string): ItemFilter {
  return ({ buildsFrom }) => slugsOf(buildsFrom).includes(slug);
}

export function genBasicGameItems(
  items: RawItems,
  findSynergy: FindSynergy,
  filter: ItemFilter = () => true,
): TftGameItem[] | null {
  // Validity comes first, because connecting needs an id, a slug and a name. The filter still sees
  // the whole raw item, `isHidden` included, since that field is removed only afterwards.
  return sortItemsByCombinedAndName(
    validItems(items)
      .filter((item) => isRawBasic(item) && filter(item))
      .map((item) => connectGameItem(shownFields(item), GameItemType.BASIC, findSynergy)),
  );
}

/**
 * `findBasicItem` supplies the components of each recipe, so the basic items have to be available
 * before this is called.
 */
export function genAdvancedGameItems(
  items: RawItems,
  findBasicItem: FindItem,
  findSynergy: FindSynergy,
  filter: ItemFilter = () => true,
): TftGameItem[] | null {
  // The category is cleared after filtering, so a filter may still use it, but the resulting items
  // never fall into a category group.
  return sortItemsByCombinedAndName(
    validItems(items)
      .filter((item) => isRawAdvanced(item) && filter(item))
      .map((item) => ({ ...shownFields(item), category: null }))
      .map((item) => connectGameItem(item, GameItemType.ADVANCED, findSynergy, findBasicItem)),
  );
}

export function genBasicGameItemsNoCategory(items: RawItems, findSynergy: FindSynergy): TftGameItem[] | null {
  // A missing category and an empty one count the same.
  return genBasicGameItems(items, findSynergy, ({ category }) => !category?.length);
}

export function genAdvancedGameItemsNoSpatula(
  items: RawItems,
  findBasicItem: FindItem,
  findSynergy: FindSynergy,
): TftGameItem[] | null {
  // The exact complement of the spatula filter. Together the two split the recipes without
  // overlap, which the palette relies on.
  const hasSpatula = filterItemByBuildPath(SPATULA);
  return genAdvancedGameItems(items, findBasicItem, findSynergy, (item) => !hasSpatula(item));
}

/** The components that some recipe needs. */
export function genGameItemsForBuild(
  items: RawItems,
  findBasicItem: FindItem,
  findSynergy: FindSynergy,
): TftGameItem[] | null {
  // Only components that `findBasicItem` knows can appear here, as they are taken from the
  // connected recipes.
  const components = genAdvancedGameItems(items, findBasicItem, findSynergy)?.flatMap(
    (item) => item.buildsFrom ?? [],
  );
  // Many recipes share a component, so the list is reduced to one per slug before it is sorted.
  return sortItemsByCombinedAndName(Object.values(dictByKey(components, 'slug')));
}

/** The comp builder's palette. */
export function genCompBuilderItems(
  items: RawItems,
  findBasicItem: FindItem,
  findSynergy: FindSynergy,
): TftGameItem[] | null {
  if (!items?.length) return null;
  const ofCategory = (slug: string) => genBasicGameItems(items, findSynergy, filterItemByCategory(slug));
  // The order of the groups is the order of the palette; sorting happens only within a group.
  // Basic items whose category is not named here do not appear at all, and one that has two of the
  // named categories would appear twice. If no group has items, the result is an empty list, not
  // null.
  return [
    ofCategory('tome-of-traits'),
    genAdvancedGameItems(items, findBasicItem, findSynergy, filterItemByBuildPath(SPATULA)),
    genAdvancedGameItemsNoSpatula(items, findBasicItem, findSynergy),
    ofCategory('shimmerscale'),
    genBasicGameItemsNoCategory(items, findSynergy),
    ofCategory('elusive'),
  ].flatMap((group) => group ?? []);
}

export function genGameItems(
  basicItems: Nullable<readonly TftGameItem[]>,
  advancedItems: Nullable<readonly TftGameItem[]>,
): TftGameItem[] | null {
  // Basic items come first. Either list may be null, and two empty ones give null.
  return resultOrNull([...(basicItems ?? []), ...(advancedItems ?? [])]);
}

export function genGameItemsGroupedByCategory<Item extends Pick<RawGameItem, 'category'>>(
  items: MaybeList<Item>,
): Record<string, Item[]> | null {
  if (!items?.length) return null;
  const groups = createDict<Item[]>();
  // An item is listed under each of its categories and left out if it has none. If no item has a
  // category, the result is an empty record and not null.
  for (const item of items.filter(isDef))
    for (const slug of slugsOf(item.category)) if (slug) (groups[slug] ??= []).push(item);
  return groups;
}

/** The items that only one champion can have, in the order given. */
export function genGameItemsByChampion(
  champions: MaybeList<TftConnectedChampion>,
  items: RawItems,
  findBasicItem: FindItem,
  findSynergy: FindSynergy,
): TftGameItem[] | null {
  if (!items?.length) return null;
  // Items are picked by `buildsBy` alone and marked as advanced without the check for a recipe.
  // The raw `buildsBy` is then replaced by the connected champion; only its first record counts.
  return validItems(items)
    .filter(({ buildsBy }) => buildsBy?.length)
    .map((item) => ({
      ...connectGameItem(shownFields(item), GameItemType.ADVANCED, findSynergy, findBasicItem),
      buildsBy: findBySlug(firstRecordOf(item.buildsBy)?.slug, champions),
    }));
}

export function genGameItemsGroupedByChampion(
  champions: MaybeList<TftConnectedChampion>,
  itemsByChampion: MaybeList<TftGameItem>,
): { champion: TftConnectedChampion; gameItems: TftGameItem[] }[] | null {
  if (!itemsByChampion?.length) return null;
  // Groups keep the order in which their champions first appear among the items. Items without a
  // champion gather under undefined.
  const groups = Map.groupBy(itemsByChampion.filter(isDef), (item) => item.buildsBy?.slug);
  return [...groups].flatMap(([slug, gameItems]) => {
    // The champion is looked up in the list given here, so a group whose champion is not in it is
    // dropped together with its items.
    const champion = findBySlug(slug, champions);
    return champion ? { champion, gameItems } : [];
  });
}

/** Hidden items stay. */
export function formatStaticGameItems(entries: References<RawGameItem>, findSynergy: FindSynergy) {
  const items = recordsOf(entries);
  // Basic items must be built first, because the advanced ones look up their components among
  // them. As that lookup covers hidden items too, a recipe keeps its hidden components.
  const basicItems = genBasicGameItems(items, findSynergy);
  const advancedItems = genAdvancedGameItems(
    items,
    (slug) => findGameItemInListBySlug(slug, basicItems),
    findSynergy,
  );
  const gameItems = genGameItems(basicItems, advancedItems);
  // Searches both kinds, unlike the lookup passed above, which knows only basic items.
  const findGameItemBySlug: FindItem = (slug) => findGameItemInListBySlug(slug, gameItems);
  return { basicItems, advancedItems, gameItems, findGameItemBySlug };
}

/**
 * Drops null entries and items lacking an id, slug or name, but lets an id of 0 and empty texts
 * pass. Always gives a list, so the callers can chain on it.
 */
function validItems(items: RawItems): ValidRawItem[] {
  return (
    items?.filter((item): item is ValidRawItem => isDef(item?.id) && isDef(item.slug) && isDef(item.name)) ??
    []
  );
}

/**
 * Without `isHidden` a hidden item is connected like any other. The copy leaves the raw item
 * untouched.
 */
function shownFields({ isHidden: _isHidden, ...shown }: ValidRawItem): ValidRawItem {
  return shown;
}
