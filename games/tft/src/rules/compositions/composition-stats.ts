// How a composition has done in the matches of one rank, and which boards it grows into at levels 8 and 9.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { stringComparator } from '@corvantile/corv-shared/common/utils/sorting';
import type { Received } from '@corvantile/framework/bridge/remote';
import type {
  TftCompositionStatsFragment,
  TftCompositionStatsVariantFragment,
} from '../../api/dynamic/operations.generated';
import { TftTierLevel } from '../../types/set-content';
import type { Finder, MaybeList } from '../content';
import { sortCompositionChampions } from '../sorting';
import { sortSynergiesByLevel, type TftSynergy } from '../synergies';
import type { SynergyInfo } from './board-synergies';
import { type CompChampion, type FormationSources, getCompBuilderStateFromFormation } from './formation';

type RawStats = Received<TftCompositionStatsFragment>;
type RawVariation = Received<TftCompositionStatsVariantFragment>;

export interface TftCompositionStats {
  slug: string;
  name: string;
  tier?: TftTierLevel | null;
  averagePlace: number;
  /** In percent. */
  winRate: number;
  /** As the backend has it. */
  pickRate: number;
  /** In percent. */
  top4Rate: number;
  champions: CompChampion[];
  carryChampions: CompChampion[];
  synergies?: SynergyInfo[] | null;
  /**
   * Null when neither level has data. Otherwise a level without data is null by itself.
   */
  detailedInformation?: {
    level8?: TftCompositionStatsVariant[] | null;
    level9?: TftCompositionStatsVariant[] | null;
  } | null;
}

export interface TftCompositionStatsVariant {
  averagePlace: number;
  champions: { champion: CompChampion; isDifferentFromMainComp: boolean }[];
  synergies?: SynergyInfo[] | null;
}

/**
 * The formation's own sources cannot look up a synergy by slug, which the names and the traits
 * need.
 */
export interface StatsSources extends FormationSources {
  findSynergyBySlug: Finder<TftSynergy>;
}

export interface CompositionStatsInput extends StatsSources {
  data: Nullable<RawStats>;
  level8: MaybeList<RawVariation>;
  level9: MaybeList<RawVariation>;
}

/** Null for a composition that cannot be named. */
export function formatCompositionStats({
  data,
  level8,
  level9,
  ...sources
}: CompositionStatsInput): TftCompositionStats | null {
  // Runs before `data` is checked, hence the optional chaining; without data both slugs are
  // undefined and no name comes out.
  const name = formatCompStatsName(
    data?.top2Traits?.trait1Slug,
    data?.top2Traits?.trait2Slug,
    sources.findSynergyBySlug,
  );
  if (!data || !name) return null;
  // This one list serves three times: as the record's champions, as the source of the carries, and
  // as the main board with which the variants are compared.
  const champions = championsOf(data, sources);
  // The two rates in percent are multiplied by 100, so 0.25 becomes 25, while the pick rate is
  // passed on as it came.
  return {
    slug: data.slug,
    name,
    tier: validateStrEnumValue(TftTierLevel, data.tier),
    averagePlace: data.avgPlace,
    winRate: data.winRate * 100,
    pickRate: data.pickRate,
    top4Rate: data.top4Rate * 100,
    champions,
    carryChampions: champions.filter(({ carryItems }) => carryItems?.length),
    synergies: formatCompositionStatsSynergies(data.traits, sources.findSynergyBySlug),
    detailedInformation:
      level8 || level9
        ? {
            level8: formatCompositionStatsLevel(level8, champions, sources),
            level9: formatCompositionStatsLevel(level9, champions, sources),
          }
        : null,
  };
}

export function formatCompStatsName(
  trait1Slug: Nullable<string>,
  trait2Slug: Nullable<string>,
  findSynergyBySlug: Finder<TftSynergy>,
): string | null {
  const names = [trait1Slug, trait2Slug].map((slug) => findSynergyBySlug(slug)?.name);
  // Both names are needed: knight and mage give "KNIGHT MAGE", but knight and an unknown slug give
  // null, as does an empty name.
  return names.every(Boolean) ? names.join(' ') : null;
}

/** The best first. */
export function formatCompositionStatsLevel(
  variations: MaybeList<RawVariation>,
  mainChampions: readonly CompChampion[],
  sources: StatsSources,
): TftCompositionStatsVariant[] | null {
  // An empty list is not the same as a missing one: it gives an empty list of variants.
  if (!variations) return null;
  // Variants are sorted in the same way, so that the first, second and further copies of a
  // champion line up on both sides. This function can be called with a list in another order.
  const sortedMain = sortCompositionChampions(mainChampions);
  // `filter` has already made a new array, so the sort in place at the end leaves the caller's
  // list alone.
  return variations
    .filter(isDef)
    .map((variation) => ({
      averagePlace: variation.avgPlace,
      champions: markDifferentFromMainCompChampions(championsOf(variation, sources), sortedMain),
      synergies: formatCompositionStatsSynergies(variation.traits, sources.findSynergyBySlug),
    }))
    .sort((a, b) => a.averagePlace - b.averagePlace);
}

/** By average place, then by win rate, then by name. */
export function sortCompositionsStats(stats: readonly TftCompositionStats[]): TftCompositionStats[];
/**
 * For a list that may be missing: null or undefined comes back unchanged.
 */
export function sortCompositionsStats(
  stats: Nullable<readonly TftCompositionStats[]>,
): Nullable<TftCompositionStats[]>;
export function sortCompositionsStats(
  stats: Nullable<readonly TftCompositionStats[]>,
): Nullable<TftCompositionStats[]> {
  // Each `||` moves on to the next rule only when the one before gives 0. Places go up and win
  // rates go down: at equal places, 30 against 25 gives -5, which puts the 30 first. `toSorted`
  // returns a new array.
  return (
    stats &&
    stats.toSorted(
      (a, b) => a.averagePlace - b.averagePlace || b.winRate - a.winRate || stringComparator(a.name, b.name),
    )
  );
}

function championsOf({ formation }: RawStats | RawVariation, sources: FormationSources): CompChampion[] {
  // `true` keeps the mark for three stars. Without it each level would be null, and a variant's
  // three-star champion would look the same as the main board's plain one.
  return sortCompositionChampions(getCompBuilderStateFromFormation(formation, sources, true).compChampions);
}

function formatCompositionStatsSynergies(
  traits: RawStats['traits'],
  findSynergyBySlug: Finder<TftSynergy>,
): SynergyInfo[] | null {
  if (!traits) return null;
  // The counts are the backend's own and are not worked out from the board, so no extra unit is
  // added and both flags stay false.
  return sortSynergiesByLevel(
    traits.flatMap((trait) => {
      const synergies = findSynergyBySlug(trait?.slug);
      const count = trait?.numUnits ?? 0;
      // An empty array makes `flatMap` drop the trait. That happens to a synergy that the set
      // lacks and to a count that is missing or 0.
      return synergies && count > 0 ? { synergies, count, isChosen: false, isHeadlinerSynergy: false } : [];
    }),
  );
}

/** The second copy of a champion is compared with the main board's second. One with items always stands out. */
function markDifferentFromMainCompChampions(
  champions: readonly CompChampion[],
  mainChampions: readonly CompChampion[],
): TftCompositionStatsVariant['champions'] {
  // The groups are new arrays, so taking copies out of them leaves `mainChampions` whole for the
  // length check below and for the next variant. The map itself must be built anew for each
  // variant, as it is used up.
  const unmatched = Map.groupBy(mainChampions, ({ slug }) => slug);
  return champions.map((champion) => {
    // Takes the matched copy out, so that it cannot match again. With one bo on the main board, a
    // variant's second bo finds nothing here.
    const main = unmatched.get(champion.slug)?.shift();
    // Only the variant's items matter. A champion that carries items on the main board but none
    // here can still be the same.
    const isSame =
      main &&
      !champion.carryItems?.length &&
      champion.level === main.level &&
      champion.headlinerSynergy?.slug === main.headlinerSynergy?.slug;
    // With an empty main board there is nothing to differ from, so no champion is marked.
    return { champion, isDifferentFromMainComp: mainChampions.length > 0 && !isSame };
  });
}
