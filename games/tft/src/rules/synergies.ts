// A synergy is a trait that champions share. With enough of them on the board it gives a bonus, and each
// level of that bonus has a colour.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { SortDirection } from '@corvantile/corv-shared/common/types/sorting';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { numberComparator, sortBy } from '@corvantile/corv-shared/common/utils/sorting';
import type { Received } from '@corvantile/framework/bridge/remote';
import { type Dict, firstRecordOf, recordsOf, type References } from '@corvantile/game-lol/rules/content';
import type { SynergyBonusFragment, SynergyFragment } from '../api/static/operations.generated';
import { formatSynergyColor, genSynergyLevelByColor } from '../format/colors';
import type { GameSet } from '../types/game-set';
import { SynergyColor, SynergyIconHexagonColor } from '../types/set-content';
import type { TftSummonedUnit } from './champions';
import type { Finder, MaybeList } from './content';
import { sortEntityByName } from './sorting';

/**
 * As received, so fields may be null or missing until one of the functions below has checked them.
 */
export type RawSynergy = Received<SynergyFragment>;
export type RawSynergyBonus = Received<SynergyBonusFragment>;

/**
 * Slug, name and type are certain here and the summoned units are checked, but `bonuses` stays
 * raw. Whoever reads the bonuses has to allow for null entries and unknown colours.
 */
export interface TftSynergy extends Omit<RawSynergy, 'summonedUnits'> {
  slug: string;
  name: string;
  type: string;
  summonedUnits?: TftSynergySummonedUnit[] | null;
}

/** `count` of these join a board that has `needed` champions of the synergy. */
export interface TftSynergySummonedUnit {
  unit: TftSummonedUnit;
  needed: number;
  count: number;
}

/**
 * A bonus with a valid colour and nothing missing, though `effect` may be an empty text.
 */
export interface TftSynergyBonus {
  color: SynergyColor;
  needed: number;
  effect: string;
}

/** How many units count toward one synergy. */
export interface SynergyGroup {
  synergies: TftSynergy;
  count: number;
}

/** A synergy in a player's statistics. */
export interface FormationSynergy {
  slug?: Nullable<string>;
  style?: Nullable<string>;
}

/**
 * What is needed to show one synergy of a formation. The bonuses are filtered for completeness,
 * yet their colours remain unchecked text.
 */
export interface TftSynergyTupleItem {
  slug: string;
  name: string;
  description: string;
  bonuses: RawSynergyBonus[];
  color: SynergyIconHexagonColor;
}

/**
 * The Record type demands an entry for each hexagon colour, so a new one won't compile until it is
 * mapped. Null marks a valid style that has no colour.
 */
const COLOR_OF_HEXAGON: Readonly<Record<SynergyIconHexagonColor, SynergyColor | null>> = {
  NO_STYLE: null,
  BRONZE: SynergyColor.BRONZE,
  SILVER: SynergyColor.SILVER,
  GOLD: SynergyColor.GOLD,
  CHROMATIC: SynergyColor.PLATINUM,
  ORANGE: SynergyColor.LEGENDARY,
};

/**
 * Tests for truth, so an empty slug, name or type gives null just as a missing one does. All other
 * raw fields are carried over.
 */
export function formatSynergy(raw: Nullable<RawSynergy>): TftSynergy | null {
  if (!raw?.slug || !raw.name || !raw.type) return null;
  const { slug, name, type } = raw;
  // The three checked fields are named again after the spread because only they have the narrowed,
  // non-null types.
  return { ...raw, slug, name, type, summonedUnits: mapSynergySummonedUnits(raw.summonedUnits) };
}

/** Unlike `formatSynergy`, this lets empty texts pass. */
export function genSynergies(raws: MaybeList<RawSynergy>): TftSynergy[] | null {
  // Null stands for no input. A list whose entries are all incomplete gives an empty array
  // instead.
  if (!raws?.length) return null;
  return raws
    .filter(isDef)
    .flatMap(({ slug, name, type, description, bonuses, canBeChosen, summonedUnits }) =>
      isDef(slug) && isDef(name) && isDef(type)
        ? {
            slug,
            name,
            type,
            description,
            bonuses,
            canBeChosen,
            summonedUnits: mapSynergySummonedUnits(summonedUnits),
          }
        : [],
    );
}

// @unused
export function formatStaticSynergies(entries: References<RawSynergy>) {
  const synergies = genSynergies(recordsOf(entries));
  // The finder holds on to the list made above, so it finds only synergies that passed the check.
  const findSynergyBySlug: Finder<TftSynergy> = (slug) => findSynergyInListBySlug(slug, synergies);
  return { synergies, findSynergyBySlug };
}

export const findSynergyInListBySlug = findBySlug<TftSynergy>;

/**
 * Keeps a unit only when it is complete, because a partial one could not be typed as a summoned
 * unit. It follows the same rule for null and empty results as `genSynergies`.
 */
export function mapSynergySummonedUnits(
  entries: RawSynergy['summonedUnits'],
): TftSynergySummonedUnit[] | null {
  if (!entries?.length) return null;
  return entries.filter(isDef).flatMap(({ unit, needed, count }) => {
    // The unit comes as a list of references, of which the first counts. The empty object lets a
    // missing unit fall through to the check below, where it is dropped.
    const { id, slug, name } = firstRecordOf(unit) ?? {};
    const isWhole = isDef(id) && isDef(slug) && isDef(name) && isDef(needed) && isDef(count);
    return isWhole ? { unit: { id, slug, name }, needed, count } : [];
  });
}

/**
 * Drops incomplete bonuses and those with an unknown colour, and keeps the order of the rest.
 */
export function genSynergyBonuses(bonuses: MaybeList<RawSynergyBonus>): TftSynergyBonus[] | null {
  if (!bonuses?.length) return null;
  return bonuses.filter(isDef).flatMap(({ needed, effect, color: text }) => {
    const color = formatSynergyColor(text);
    return color && isDef(needed) && isDef(effect) ? { color, needed, effect } : [];
  });
}

/** The colour of the highest bonus that this many units reach. */
export function genSynergyColor(
  count: Nullable<number>,
  bonuses: MaybeList<RawSynergyBonus>,
): SynergyColor | null {
  if (!isDef(count)) return null;
  // The list may be in any order, since it is filtered and then sorted. With thresholds 2, 4 and 6
  // and five units, 2 and 4 remain.
  const reached = bonuses?.filter((bonus) => isDef(bonus?.needed) && bonus.needed <= count) ?? [];
  // The default direction is descending, so the first entry has the highest threshold: 4 in that
  // example, which gives silver.
  const [highest] = sortBy(reached, (bonus) => bonus?.needed, numberComparator);
  // If the highest bonus has an invalid colour the result is null; there is no step down to the
  // next lower one. The same goes for a count that reaches nothing.
  return formatSynergyColor(highest?.color);
}

// @unused
export function isSynergyActive({ synergies, count }: SynergyGroup): boolean {
  // Looks at the first bonus alone, so the list has to start with the lowest threshold. Without
  // bonuses one unit is enough.
  return count >= (synergies.bonuses?.[0]?.needed || 1);
}

/** By the colour reached, then by the number of units. */
export function sortSynergiesByLevel<Group extends SynergyGroup>(
  groups: readonly Group[],
  sortDirection: SortDirection = SortDirection.DESC,
): Group[] {
  // Colours are texts, so they are turned into levels before they can be compared.
  const levelOf = ({ count, synergies }: Group) =>
    genSynergyLevelByColor(genSynergyColor(count, synergies.bonuses));
  // Both differences are ascending, and the direction given to `sortBy` turns them round together.
  // By default the highest colour leads, then the larger group.
  const compare = (a: Group, b: Group) => (a && b ? levelOf(a) - levelOf(b) || a.count - b.count : 0);
  return sortBy(groups, (group) => group, compare, sortDirection);
}

export function mapTftProfileSynergyStyleToSynergyIconHexagonColor(
  style: Nullable<string>,
): SynergyIconHexagonColor | null {
  // The match is exact: "GOLD" passes and "gold" gives null.
  return validateStrEnumValue(SynergyIconHexagonColor, style);
}

// @unused
export function mapHexagonColorToSynergyColor(color: Nullable<string>): SynergyColor | null {
  const hexagon = validateStrEnumValue(SynergyIconHexagonColor, color);
  // Null has two sources here: a text that is no style, and "NO_STYLE", which the table maps to
  // null.
  return hexagon && COLOR_OF_HEXAGON[hexagon];
}

/**
 * Joins a player's figure with the static synergy, and gives null unless the slug is known, the
 * style valid and the description not empty.
 */
export function formatSynergyTupleItem(
  { slug, style }: FormationSynergy,
  synergiesDict: Nullable<Dict<TftSynergy>>,
): TftSynergyTupleItem | null {
  const synergy = slug ? synergiesDict?.[slug] : null;
  const color = mapTftProfileSynergyStyleToSynergyIconHexagonColor(style);
  if (!synergy?.description || !synergy.bonuses || !color) return null;
  // Stricter than `genSynergyBonuses` in one way, as an empty effect or a threshold of 0 drops the
  // bonus, and looser in another, as the colour may be any text. The list may end up empty without
  // the synergy being refused.
  const bonuses = synergy.bonuses
    .filter(isDef)
    .filter((bonus) => bonus.color && bonus.needed && bonus.effect);
  return { slug: synergy.slug, name: synergy.name, description: synergy.description, bonuses, color };
}

/** The two synergies that name a player's formation: both, or none. */
export function formatDoubleSynergies(
  first: Nullable<FormationSynergy>,
  second: Nullable<FormationSynergy>,
  synergiesDict: Nullable<Dict<TftSynergy>>,
): [TftSynergyTupleItem, TftSynergyTupleItem] | null {
  // The order of the arguments is kept, so the first synergy stays first in the pair. A missing
  // one passes through as it is and fails the check below.
  const [a, b] = [first, second].map((synergy) => synergy && formatSynergyTupleItem(synergy, synergiesDict));
  return a && b ? [a, b] : null;
}

// @unused
export function formatSynergiesOptions<Synergy extends { name: string }>(
  synergies: readonly Synergy[],
  gameSet: GameSet,
): (Synergy & { gameSet: GameSet })[] {
  // Spreads each synergy into a new object, so the ones passed in don't gain the `gameSet` field.
  return sortEntityByName(synergies).map((synergy) => ({ ...synergy, gameSet }));
}
