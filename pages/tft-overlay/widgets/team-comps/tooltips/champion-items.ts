// Which items a champion's tooltip names.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { ItemRef } from '@corvantile/kit/tft/records';

export type ItemList = Nullable<readonly ItemRef[]>;
type Carries = Nullable<readonly { slug: string; carryItems?: ItemList }[]>;
type SectionKind = 'recommended' | 'alternative' | 'best';

/**
 * One titled group of items in the tooltip, built with one to three entries.
 */
export interface ChampionItemSection {
  kind: SectionKind;
  items: ItemRef[];
}

export interface ChampionLookups {
  championsBySlug: ReadonlyMap<string, TftConnectedChampion>;
  carryItemsBySlug: ReadonlyMap<string, ItemList>;
  alternativeItemsBySlug: ReadonlyMap<string, ItemList>;
}

export interface CompCarries {
  compChampions?: Carries;
  championsWithAlternativeItems?: Carries;
}

/** A champion can hold no more. */
const MAX_ITEMS = 3;

/** A champion's generally best items count only where the composition gives it none. */
export function buildChampionItemSections(
  lists: Partial<Record<SectionKind, ItemList>>,
): ChampionItemSection[] {
  // A null or empty list gives no section, so no title stands over an empty row. A longer list
  // loses its end: bow, bow, rod, belt becomes bow, bow, rod.
  const sectionOf = (kind: SectionKind) =>
    lists[kind]?.length ? [{ kind, items: lists[kind].slice(0, MAX_ITEMS) }] : [];
  const advised = [...sectionOf('recommended'), ...sectionOf('alternative')];
  return advised.length > 0 ? advised : sectionOf('best');
}

/**
 * `championsBySlug` is passed on as it is, so the lookups of many compositions can share one map.
 */
export function buildChampionLookups(
  championsBySlug: ChampionLookups['championsBySlug'],
  { compChampions, championsWithAlternativeItems }: CompCarries,
): ChampionLookups {
  return {
    championsBySlug,
    carryItemsBySlug: itemsBySlug(compChampions),
    alternativeItemsBySlug: itemsBySlug(championsWithAlternativeItems),
  };
}

function itemsBySlug(champions: Carries): Map<string, ItemList> {
  // Champions without items are left out, so looking them up gives undefined, the same as for a
  // champion the composition lacks. If a slug comes twice, its last entry with items wins.
  const carries = champions?.filter(({ carryItems }) => carryItems?.length);
  return new Map(carries?.map(({ slug, carryItems }) => [slug, carryItems]));
}
