// The orders of TFT's lists. No sorter changes the list that it is given. Synergies and patches are sorted
// beside their other rules.

import type { TierLevel } from '@corvantile/corv-shared/common/types/globalTypes';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { SortDirection } from '@corvantile/corv-shared/common/types/sorting';
import {
  type Comparator,
  numberComparator,
  sortBy,
  stringComparator,
  tierComparator,
  tierLevelComparator,
} from '@corvantile/corv-shared/common/utils/sorting';
import type { BySlug } from './content';

const { ASC, DESC } = SortDirection;

type List<T> = Nullable<readonly T[]>;
type Named = { name?: Nullable<string> };
type Champion = Named & { cost?: Nullable<number> };
type Item = Named & { tier?: Nullable<string> };
type ArchetypeFigure = 'games' | 'top4games' | 'avgPlace' | 'avgRound' | 'avgTime' | 'lpDiff';
type Composition = { tier?: Nullable<string>; lastModified?: Nullable<number>; expertVideoGuide?: unknown };

function sorted<T>(list: readonly T[], comparator: Comparator<T>, direction: SortDirection = ASC): T[] {
  return sortBy(list, (entry) => entry, comparator, direction);
}

export function sortEntityByName<T extends Named>(entities: readonly T[]): T[] {
  return sortBy(entities, ({ name }) => name, stringComparator, ASC);
}

// @unused
export function sortTiers(tiers: List<TierLevel>, sortDirection: SortDirection = DESC): TierLevel[] | null {
  return tiers?.length ? sorted(tiers, tierLevelComparator, sortDirection) : null;
}

/** The cheaper first, then by name. */
export function championsComparator(a: Nullable<Champion>, b: Nullable<Champion>): number {
  return a && b ? numberComparator(a.cost, b.cost) || stringComparator(a.name, b.name) : 0;
}

/** The cheaper first, then by name from Z to A: it is meant for a descending sort. */
export function championsWithAbilityComparator(a: Nullable<Champion>, b: Nullable<Champion>): number {
  return a && b ? numberComparator(a.cost, b.cost) || stringComparator(b.name, a.name) : 0;
}

function dearerFirst(a: Champion, b: Champion): number {
  return championsWithAbilityComparator(b, a);
}

/** The one with more items first, then the dearer, then by slug. */
// @unused
export function compareChampions<T extends Champion & BySlug & { items?: List<unknown> }>(
  a: Nullable<T>,
  b: Nullable<T>,
): number {
  return (
    (b?.items?.length ?? 0) - (a?.items?.length ?? 0) ||
    numberComparator(b?.cost, a?.cost) ||
    stringComparator(a?.slug, b?.slug)
  );
}

// @unused
export function sortChampions<T extends Champion>(champions: readonly T[]): T[] {
  return sorted<T>(champions, championsComparator);
}

// @unused
export function sortChampionsByCost<T extends Champion>(
  champions: readonly T[],
  sortDirection: SortDirection = ASC,
): T[] {
  return sortBy(champions, ({ cost }) => cost, numberComparator, sortDirection);
}

// @unused
export function sortChampionsWithAbility<T extends { champion?: Nullable<Champion> }>(
  entries: readonly T[],
): T[] {
  return sortBy(entries, ({ champion }) => champion, championsWithAbilityComparator);
}

/** A team's items go to its strongest champions, so those with more items lead; then the dearer, then by name. */
export function sortCompositionChampions<T extends Champion & { carryItems?: List<unknown> }>(
  champions: readonly T[],
): T[];
export function sortCompositionChampions<T extends Champion & { carryItems?: List<unknown> }>(
  champions: List<T>,
): Nullable<T[]>;
export function sortCompositionChampions<T extends Champion & { carryItems?: List<unknown> }>(
  champions: List<T>,
): Nullable<T[]> {
  const itemsOf = ({ carryItems }: T) => carryItems?.length ?? 0;
  return champions && sorted(champions, (a, b) => itemsOf(b) - itemsOf(a) || dearerFirst(a, b));
}

// @unused
export function sortArchetypeChampions<T extends Champion>(champions: readonly T[]): T[];
export function sortArchetypeChampions<T extends Champion>(champions: List<T>): Nullable<T[]>;
export function sortArchetypeChampions<T extends Champion>(champions: List<T>): Nullable<T[]> {
  return champions && sorted<T>(champions, dearerFirst);
}

function archetypeSorter<Figure extends ArchetypeFigure>(figure: Figure) {
  return <T extends { [Name in Figure]?: Nullable<number> }>(
    archetypes: List<T>,
    sortDirection?: Nullable<SortDirection>,
  ): T[] | null =>
    archetypes?.length && isDef(sortDirection)
      ? sortBy<T, Nullable<number>>(
          archetypes,
          (archetype) => archetype[figure],
          numberComparator,
          sortDirection,
        )
      : null;
}

// @unused
export const sortArchetypesByGames = archetypeSorter('games');
// @unused
export const sortArchetypesByTop4 = archetypeSorter('top4games');
// @unused
export const sortArchetypesByAvgPlace = archetypeSorter('avgPlace');
// @unused
export const sortArchetypesByAvgRound = archetypeSorter('avgRound');
// @unused
export const sortArchetypesByAvgTime = archetypeSorter('avgTime');
// @unused
export const sortArchetypesByLP = archetypeSorter('lpDiff');

/** By the name read backwards, which keeps items of one kind ("… Emblem") together. */
export function sortItemsByCombinedAndName<T extends Named>(
  items: List<T>,
  sortDirection: SortDirection = DESC,
): T[] | null {
  if (!items?.length) return null;
  const keyed = items.map((item) => ({ item, key: item.name?.split('').reverse().join('') }));
  return sortBy(keyed, ({ key }) => key, stringComparator, sortDirection).map(({ item }) => item);
}

// @unused
export function sortItemsByName<T extends Named>(
  items: List<T>,
  sortDirection: SortDirection = ASC,
): T[] | null {
  return items?.length ? sortBy(items, ({ name }) => name, stringComparator, sortDirection) : null;
}

/** The better tier first, then by name. */
export function itemsComparatorByTierAndName(a: Nullable<Item>, b: Nullable<Item>): number {
  return a && b ? tierComparator(b.tier, a.tier) || stringComparator(a.name, b.name) : 0;
}

// @unused
export function sortItemsByTierAndName<T extends Item>(
  items: List<T>,
  sortDirection: SortDirection = ASC,
): T[] | null {
  return items?.length ? sorted<T>(items, itemsComparatorByTierAndName, sortDirection) : null;
}

/** Puts the component whose recipes are being shown first. */
// @unused
export function sortRecipeItem<T extends BySlug>(
  components: readonly T[],
  recipesForItemSlug: Nullable<string>,
): T[] {
  return sortBy(components, ({ slug }) => Number(slug === recipesForItemSlug), numberComparator);
}

/** Descending, it gives the better tier first, then the newer, then one with a video. */
// @unused
export function compareCompositions(a: Nullable<Composition>, b: Nullable<Composition>): number {
  if (!a || !b) return a ? -1 : 1;
  return (
    tierComparator(a.tier, b.tier) ||
    numberComparator(a.lastModified, b.lastModified) ||
    Number(Boolean(a.expertVideoGuide)) - Number(Boolean(b.expertVideoGuide))
  );
}
