/*
 * Turns raw champions into the lists that web pages show, then filters, searches and labels them.
 * `genChampions` connects the raw records and clears most figures; the remaining functions take
 * lists that are already connected and return new ones without changing them. They differ in how
 * they answer an empty list and in whether capitals matter, so one cannot simply replace another.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import {
  connectStaticChampion,
  formatSummonedUnits,
  type RawChampion,
  type TftConnectedChampion,
  type TftSummonedUnit,
} from '../rules/champions';
import type { Finder, MaybeList } from '../rules/content';
import type { TftGameItem } from '../rules/items/items';
import type { TftSynergy } from '../rules/synergies';

type List<T> = Nullable<readonly T[]>;
type GameStage = 'early' | 'middle' | 'late' | 'overall';

export interface TftListedChampion extends TftConnectedChampion {
  /** The web app reads it under this spelling. */
  hiddenFromBD?: boolean | null;
}

/** Lighter than `connectStaticChampion`: without the figures of combat, anomalies and power-ups. */
export function genChampions(
  champions: MaybeList<RawChampion>,
  championsSummonedUnits: MaybeList<TftSummonedUnit>,
  findGameItemBySlug: Finder<TftGameItem>,
  findSynergyBySlug: Finder<TftSynergy>,
): TftListedChampion[] | null {
  // Null stands for no input. If there are champions but all of them are incomplete, the result is
  // an empty list instead.
  if (!champions?.length) return null;
  return champions
    .map((champion) =>
      connectStaticChampion(champion, findGameItemBySlug, findSynergyBySlug, championsSummonedUnits),
    )
    .filter(isDef)
    .map((champion) => ({
      ...champion,
      health: null,
      damage: null,
      dps: null,
      armor: null,
      attackSpeed: null,
      magicResist: null,
      anomalies: [],
      powerUps: [],
      hiddenFromBD: champion.hiddenFromDB,
    }));
}

/**
 * An empty list becomes null here, before the formatter sees it.
 */
export const genChampionsSummonedUnits: typeof formatSummonedUnits = (units) =>
  units?.length ? formatSummonedUnits(units) : null;

/** As a page's query has them. An empty one lets every champion pass. */
type Criteria = Partial<
  Record<'name' | 'cost' | 'synergy' | 'originSynergy' | 'classSynergy' | 'tier', Nullable<string>>
>;

/**
 * A missing text equals nothing, not even an empty `wanted`.
 */
const isSameText = (text: Nullable<string>, wanted: string) => text?.toLowerCase() === wanted.toLowerCase();

/**
 * The criteria are joined by "and". Name matches any part of the champion's name, whereas
 * synergies and tier must match in full; capitals are ignored throughout.
 */
export function filterChampionsList<T extends TftConnectedChampion>({
  champions,
  name,
  cost,
  synergy,
  originSynergy,
  classSynergy,
  tier,
}: Criteria & { champions: readonly T[] }): T[] {
  // For a champion without synergies this is undefined, which `every` treats as a failed match.
  const hasSynergy = (champion: T, wanted: Nullable<string>) =>
    !wanted || champion.synergies?.some(({ slug }) => isSameText(slug, wanted));
  // The cost is read from its leading digits, so "3 gold" means 3. Text without such digits gives
  // NaN, which equals no cost and therefore empties the list.
  return champions.filter(
    (champion) =>
      (!name || champion.name.toLowerCase().includes(name.toLowerCase())) &&
      (!cost || champion.cost === Number.parseInt(cost, 10)) &&
      (!tier || isSameText(champion.tier?.overall, tier)) &&
      [synergy, originSynergy, classSynergy].every((wanted) => hasSynergy(champion, wanted)),
  );
}

export function filterChampionsByGameStageAndTier<T extends TftConnectedChampion>(
  champions: List<T>,
  gameStage: GameStage,
  tier: string,
): T[] | null {
  // An empty list gives null, but a list in which nobody has the tier gives an empty one.
  return champions?.length
    ? champions.filter((champion) => isSameText(champion.tier?.[gameStage], tier))
    : null;
}

export function findChampionsBySynergySlug<T extends TftConnectedChampion>(
  synergySlug: string,
  champions: List<T>,
): T[] | null {
  // The slug must match exactly, capitals included. Here null means a missing list only; an empty
  // one stays empty.
  return champions?.filter(({ synergies }) => synergies?.some(({ slug }) => slug === synergySlug)) ?? null;
}

export function findChampionsByGameSet<T extends TftConnectedChampion>(
  champions: List<T>,
  gameSet: string,
): T[] | null {
  // Champions that carry no `gameSet` are left out.
  return champions?.filter((champion) => champion.gameSet === gameSet) ?? null;
}

/** Null when there is nothing to search for or in, and undefined when the search finds nobody. */
export function findChampionInListBySlug<T extends { slug: string }>(
  slug: Nullable<string>,
  champions: List<T>,
): T | null | undefined {
  return isDef(slug) && champions?.length ? champions.find((champion) => champion.slug === slug) : null;
}

/** A figure at one, two and three stars: "500 / 900 / 1620". */
export function buildStatsString(...values: Nullable<string | number>[]): string | null {
  // Drops null and undefined but keeps zero: 500, null and 0 give "500 / 0". The places are not
  // marked, so a reader cannot tell which star level was missing.
  const known = values.filter(isDef);
  return known.length > 0 ? known.join(' / ') : null;
}

const STATS = [
  'armor',
  'magicResist',
  'attackSpeed',
  'attackRange',
  'health',
  'damage',
  'dps',
  'mana',
] as const;

export function hasStatsData(champion: TftConnectedChampion): boolean {
  // Zero counts as no figure. For champions from `genChampions` only `attackRange` and `mana` can
  // make this true, since the other six are cleared there.
  return STATS.some((stat) => Boolean(champion[stat]));
}

/** Only a champion that was taken from a match has stars. */
export function isConnectedMatchChampion<T extends object>(
  value: Nullable<T>,
): value is T & { level: number } {
  // The `in` test narrows the type so that `level` can be read; a level of null does not count as
  // having stars.
  return isDef(value) && 'level' in value && isDef(value.level);
}
