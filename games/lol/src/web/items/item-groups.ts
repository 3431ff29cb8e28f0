// How the catalogue of items is filtered and laid out.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { groupByKey } from '@corvantile/corv-shared/common/utils/list';
import { type MaybeSlugAndName, type References, type SlugAndName, slugsOf } from '../../rules/content';
import type { ConnectedGameItem } from '../../rules/items/items';
import {
  gameCategoryComparator,
  gameCategorySectionComparator,
  gameItemTypeComparator,
  sortHighestFirst,
  sortItemBuCostAndName,
} from '../../rules/sorting';

/**
 * A category that is complete enough to show and to filter by; `connectGameItemCategory` drops the
 * others.
 */
export interface GameItemCategory extends SlugAndName {
  section: string;
  /** An item belongs to the category when it has one of these tags. */
  tags: string[];
}

/**
 * The same category as the content source gives it, where a name, section or tag may be missing.
 */
type CategoryContent = MaybeSlugAndName & {
  section?: Nullable<string>;
  tags?: References<{ slug?: Nullable<string> }>;
};
type TypedItem = { name: string; cost?: Nullable<number>; type: { slug: string } };

/**
 * Returns null unless the slug, name, section and at least one usable tag are there. Without tags
 * a category could match no item, and choosing it would empty the list.
 */
export function connectGameItemCategory(category: CategoryContent): GameItemCategory | null {
  const { slug, name, section } = category;
  const tags = slugsOf(category.tags).filter(Boolean);
  // The checked values are written again after the spread, because the spread alone would keep
  // their nullable types.
  return slug && name && section && tags.length > 0 ? { ...category, slug, name, section, tags } : null;
}

export function isItemRelatedToAllCategories(
  item: Pick<ConnectedGameItem, 'tags'>,
  categories: readonly Pick<GameItemCategory, 'tags'>[],
): boolean {
  // One common tag is enough within a category, but each category must have one. An item without
  // tags gives `undefined`, which counts as a failure as soon as a category is chosen.
  return categories.every(({ tags }) => item.tags?.some(({ slug }) => tags.includes(slug)));
}

export function groupGameItemsCategoriesBySection<
  Category extends Pick<GameItemCategory, 'slug' | 'section'>,
>(categories: Nullable<readonly Category[]>): { section: string; categories: Category[] }[] | null {
  if (!categories) return null;
  // The members are sorted inside each section first, then the sections themselves, each with its
  // own comparator.
  const groups = Object.entries(groupByKey(categories, 'section')).map(([section, members]) => ({
    section,
    categories: sortHighestFirst(members, ({ slug }) => slug, gameCategoryComparator),
  }));
  return sortHighestFirst(groups, ({ section }) => section, gameCategorySectionComparator);
}

/** The strongest type first; within a type the cheapest item. */
export function groupItemsByType<Item extends TypedItem>(
  items: Nullable<readonly Item[]>,
): { type: Item['type']; items: Item[] }[] | null {
  if (!items) return null;
  // Keyed by slug, because the `type` objects of two items may be different objects for the same
  // type. The group keeps the `type` of the first item it meets.
  const groups = new Map<string, { type: Item['type']; items: Item[] }>();
  for (const item of items) {
    const group = groups.get(item.type.slug) ?? { type: item.type, items: [] as Item[] };
    group.items.push(item);
    groups.set(item.type.slug, group);
  }
  // Sorts each group's array in place. These arrays were created above, so the caller's list keeps
  // its order.
  for (const group of groups.values()) sortItemBuCostAndName(group.items);
  return sortHighestFirst([...groups.values()], ({ type }) => type.slug, gameItemTypeComparator);
}
