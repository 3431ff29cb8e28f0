// Which compositions suit the champions or the items that the player has named.

import { tierComparator } from '@corvantile/corv-shared/common/utils/sorting';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { CompositionsTabType } from '@corvantile/game-tft/types/compositions';
import { sortChampionsByCostAndName } from '../../../entities/sorting';
import { FilterByChampsMode } from '../choices';

type Compositions = readonly TeamComposition[];
type Items = readonly TftGameItem[];
type BySlug = { slug: string };

/**
 * Keeps the count beside its composition, so that `countOf` runs once for each and not at every
 * comparison of the sort.
 */
interface Match {
  composition: TeamComposition;
  count: number;
}

const MAX_RESULTS = 8;

export const slugsOf = (records: readonly BySlug[]) => new Set(records.map(({ slug }) => slug));

/** The best of those with a count above 0. */
export function rankFilteredCompositions(
  compositions: Compositions,
  tab: CompositionsTabType,
  countOf: (composition: TeamComposition) => number,
): TeamComposition[] {
  // `map` and `filter` make new arrays, so the sort leaves the caller's list in its order. The cut
  // has to come after the sort, or good matches late in the list would be lost.
  return compositions
    .map((composition) => ({ composition, count: countOf(composition) }))
    .filter(({ count }) => count > 0)
    .sort(tab === CompositionsTabType.CommunityComps ? compareByCountThenRating : compareByTierThenCount)
    .slice(0, MAX_RESULTS)
    .map(({ composition }) => composition);
}

function compareByCountThenRating(a: Match, b: Match): number {
  // A missing rating counts as 0. With counts of 1 each, a rating of 5 stands before a rating of
  // 1, whatever the tiers.
  return b.count - a.count || (b.composition.rating ?? 0) - (a.composition.rating ?? 0);
}

function compareByTierThenCount(a: Match, b: Match): number {
  // The tier outweighs the count here: an S comp with one match stands before an A comp with
  // eight. The count decides within a tier.
  return tierComparator(b.composition.tier, a.composition.tier) || b.count - a.count;
}

/** Removes the record with that slug, or else adds it. */
export function toggled<Record extends BySlug>(chosen: readonly Record[], record: Record): Record[] {
  // If nothing was filtered out, the record wasn't chosen yet and is added at the end. Either way
  // the result is a new array.
  const others = chosen.filter(({ slug }) => slug !== record.slug);
  return others.length < chosen.length ? others : [...chosen, record];
}

export function getOfferedChampions(
  champions: readonly TftConnectedChampion[],
  compositions: Compositions,
  mode: FilterByChampsMode,
): TftConnectedChampion[] {
  if (mode === FilterByChampsMode.REGULAR) return sortChampionsByCostAndName(champions);
  // In the other mode a champion is offered if at least one of the given compositions has it as a
  // carry.
  const carries = slugsOf(compositions.flatMap(({ carryChampions }) => carryChampions));
  return sortChampionsByCostAndName(champions.filter(({ slug }) => carries.has(slug)));
}

export function countMatchedChampions(
  composition: TeamComposition,
  slugs: ReadonlySet<string>,
  mode: FilterByChampsMode,
): number {
  const team = mode === FilterByChampsMode.CARRY ? composition.carryChampions : composition.compChampions;
  return team.filter(({ slug }) => slugs.has(slug)).length;
}

/**
 * Counts holdings, not distinct items: an item that two carries hold adds 2.
 */
export function countMatchedCarryItems(composition: TeamComposition, slugs: ReadonlySet<string>): number {
  return carryItemsOf(composition).filter(({ slug }) => slugs.has(slug)).length;
}

/** The items with a recipe that some carry holds. */
export function getCarryCombinedItems(items: Items, compositions: Compositions): TftGameItem[] {
  // Both sides are lowercased, so "LONGBOW" on a carry finds the item "longbow".
  const held = new Set(compositions.flatMap(carryItemsOf).map(({ slug }) => slug.toLowerCase()));
  return items.filter(({ slug, buildsFrom }) => buildsFrom?.length && held.has(slug.toLowerCase()));
}

/** Which of its two components the pool has. A recipe of one component twice needs two of it. */
export function getPoolComponentFlags(item: TftGameItem, pool: Items): [first: boolean, second: boolean] {
  // Without a recipe both parts are undefined, no pool item matches them, and both flags are
  // false.
  const [first, second] = item.buildsFrom?.map(({ slug }) => slug) ?? [];
  const held = (part?: string) => pool.filter(({ slug }) => slug === part).length;
  // For bow and bow, one bow gives 1 > 0 and 1 > 1, so [true, false]; two bows give [true, true].
  // For bow and rod each part needs just one.
  return [held(first) > 0, held(second) > (first === second ? 1 : 0)];
}

export function isBuildableFromPool(item: TftGameItem, pool: Items): boolean {
  return getPoolComponentFlags(item, pool).every(Boolean);
}

/** Those of which the pool has a component; the ones that can be built at once stand first. */
export function getSuggestedItems(carryItems: Items, pool: Items): TftGameItem[] {
  const components = slugsOf(pool);
  // The filter's new array is what gets sorted, so `carryItems` keeps its order. The sort is
  // stable: within the buildable ones, and within the rest, items stay in the order given.
  return carryItems
    .filter(({ buildsFrom }) => buildsFrom?.some(({ slug }) => components.has(slug)))
    .sort((a, b) => Number(isBuildableFromPool(b, pool)) - Number(isBuildableFromPool(a, pool)));
}

function carryItemsOf({ carryChampions }: TeamComposition): TftGameItem[] {
  // A carry without a list of items adds nothing.
  return carryChampions.flatMap(({ carryItems }) => carryItems ?? []);
}
