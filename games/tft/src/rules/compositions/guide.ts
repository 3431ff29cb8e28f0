// What a composition's author advises beyond its final board.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { Received } from '@corvantile/framework/bridge/remote';
import type { Dict } from '@corvantile/game-lol/rules/content';
import type { TftCompositionItemBasicFragment } from '../../api/dynamic/operations.generated';
import { TftAugmentTiers } from '../../types/set-content';
import type { TftAugment } from '../augments';
import type { TftConnectedChampion } from '../champions';
import { type BySlug, findAll, type MaybeList } from '../content';
import type { TftGameItem } from '../items/items';
import type { CompBuilderMapState } from './board';
import { type FormationSources, getCompBuilderStateFromFormation } from './formation';

/**
 * Received marks what crosses the bridge, so a guide's fields may be absent as well as null, and
 * the functions below accept both.
 */
export type RawGuide = NonNullable<Received<TftCompositionItemBasicFragment>['guide']>;
type Alternatives = NonNullable<RawGuide['alternatives']>;

/** The first can be swapped for the second. */
export interface ChampionsOption {
  fromChampions: TftConnectedChampion[];
  toChampions: TftConnectedChampion[];
}

export interface ChampionWithItems extends TftConnectedChampion {
  carryItems: TftGameItem[];
}

export interface AugmentTierGroup {
  tier?: TftAugmentTiers | null;
  items: TftAugment[];
}

export interface GamePlan {
  advice?: string | null;
  mapState: CompBuilderMapState;
}

const CAROUSEL_PRIORITIES = 4;

/** On the carousel players pick one component each. These are the ones that the team's items need most. */
export function generateCarouselPriority(
  carryChampions: Nullable<readonly { carryItems?: TftGameItem[] | null }[]>,
): TftGameItem[] | null {
  // No champions at all gives null. Champions that hold no items give an empty list instead, as
  // the steps below then find nothing to count.
  if (!carryChampions?.length) return null;
  // Only one level of a recipe is opened, and an item without buildsFrom adds nothing. Repeated
  // components stay in the list because the next step counts them.
  const components = carryChampions
    .flatMap(({ carryItems }) => carryItems ?? [])
    .flatMap(({ buildsFrom }) => buildsFrom?.filter(isDef) ?? []);
  // A Map keeps the order in which its keys first came, and the sort is stable, so equally needed
  // components stay in order of appearance. For example sword, bow, sword, rod has counts 2, 1, 1
  // and gives sword, bow, rod. A group has at least one member, so its first exists.
  return [...Map.groupBy(components, ({ slug }) => slug).values()]
    .sort((a, b) => b.length - a.length)
    .slice(0, CAROUSEL_PRIORITIES)
    .map(([first]) => first!);
}

export function formatChampionsOptions(
  entries: Alternatives['champions'],
  { findChampionBySlug }: Pick<FormationSources, 'findChampionBySlug'>,
): ChampionsOption[] | null {
  if (!entries?.length) return null;
  // The filter looks at the raw lists, before the lookup. A side that names only champions the set
  // lacks therefore stays as an empty list, while an entry with no alternative at all is dropped.
  return entries
    .filter((entry) => entry?.base?.length && entry.alternative?.length)
    .map((entry) => ({
      fromChampions: findAll(entry?.base, findChampionBySlug),
      toChampions: findAll(entry?.alternative, findChampionBySlug),
    }));
}

export function formatChampionsWithAlternativeItems(
  entries: Alternatives['items'],
  {
    findChampionBySlug,
    findGameItemBySlug,
  }: Pick<FormationSources, 'findChampionBySlug' | 'findGameItemBySlug'>,
): ChampionWithItems[] | null {
  if (!entries?.length) return null;
  // Here the check comes after the lookup: an entry goes when its champion is unknown or none of
  // its items is found. The spread makes a new object, so the set's own champion record does not
  // gain carryItems.
  return entries.flatMap((entry) => {
    const champion = findChampionBySlug(entry?.champion?.slug);
    const carryItems = findAll(entry?.items, findGameItemBySlug);
    return champion && carryItems.length > 0 ? { ...champion, carryItems } : [];
  });
}

/** In the tiers' order. The augments without one come last. */
export function formatHextechAugmentsForTeamComp(
  augments: MaybeList<BySlug>,
  hextechAugmentsDict: Nullable<Dict<TftAugment>>,
): AugmentTierGroup[] | null {
  if (!augments?.length || !hextechAugmentsDict) return null;
  const found = findAll(augments, (slug) => (slug ? hextechAugmentsDict[slug] : null));
  // A missing tier and a null one share the key null, which the last entry of the list below picks
  // up.
  const byTier = Map.groupBy(found, ({ tier }) => tier ?? null);
  // The order is that of the enum's values, not of the guide. Tiers without augments give no
  // group.
  return [...Object.values(TftAugmentTiers), null].flatMap((tier) => {
    const items = byTier.get(tier);
    return items ? { tier, items } : [];
  });
}

export function formatGamePlan(plan: RawGuide['early'], sources: FormationSources): GamePlan {
  // A missing plan still yields a map state, that of an empty board, so callers need not check for
  // one.
  const { mapState } = getCompBuilderStateFromFormation(plan?.formation, sources).compBuilderState;
  return { advice: plan?.advice ?? null, mapState };
}
