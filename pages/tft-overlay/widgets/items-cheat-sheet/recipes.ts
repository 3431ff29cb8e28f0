/*
 * Looks up which items a component builds into and which champions an item suits. Both are pure
 * functions over lists that may be missing, and they answer null when there is nothing to search.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { ChampionRecord, ItemRef } from '@corvantile/kit/tft/records';

type List<Entry> = Nullable<readonly Entry[]>;

export function getItemsBuiltFrom<Item extends { buildsFrom?: List<ItemRef> }>(
  items: List<Item>,
  slug: string,
): Item[] | null {
  // Null means that there were no items to search, an empty array that none of them uses the part.
  return items?.length ? items.filter((item) => item.buildsFrom?.some((part) => part.slug === slug)) : null;
}

/**
 * Champions and recommended items are compared by slug in lower case, so "STAFF" matches "staff".
 */
const keyOf = (record: Nullable<ItemRef>) => record?.slug?.toLowerCase();

function without(champions: readonly ChampionRecord[], listed: readonly ChampionRecord[]): ChampionRecord[] {
  const slugs = new Set(listed.map(keyOf));
  return champions.filter((champion) => !slugs.has(keyOf(champion)));
}

/** Whom an item suits: the composition's champions, carries first, and then all others. Null without a composition. */
export function getChampionsByItem(
  carry: List<ChampionRecord>,
  comp: List<ChampionRecord>,
  all: List<ChampionRecord>,
  slug: string,
) {
  if (!comp || !all?.length) return null;
  const isSuited = (champion: ChampionRecord) =>
    champion.recommendedItems?.some((item) => keyOf(item) === slug.toLowerCase());
  const carries = carry ?? [];
  // Carries [nyx] and members [ulla, nyx] give [nyx, ulla]: a carry leads and appears once.
  const championsFromCompositionByItem = [...carries, ...without(comp, carries)].filter(isSuited);
  return {
    championsFromCompositionByItem,
    allChampionsByItem: without(all.filter(isSuited), championsFromCompositionByItem),
  };
}
