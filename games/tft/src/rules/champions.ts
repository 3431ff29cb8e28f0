/*
 * Turns the content store's raw champions into the connected ones that boards and compositions
 * work with. Lists of one become single values, and references become full records, looked up
 * through finders that the caller passes in. Items, synergies and summoned units must therefore be
 * formatted before `connectStaticChampion` runs. A second helper reduces a list of champions to
 * one per slug.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import { firstItem } from '@corvantile/corv-shared/common/utils/list';
import type { Received } from '@corvantile/framework/bridge/remote';
import { type EntryOf, firstRecordOf, recordsOf } from '@corvantile/game-lol/rules/content';
import type {
  ChampionSummonedUnitsFragment,
  TftStaticChampionFragment,
} from '../api/static/operations.generated';
import { type Finder, type MaybeList, resolveReferences } from './content';
import type { TftGameItem } from './items/items';
import type { TftSynergy } from './synergies';

export type RawChampion = Received<TftStaticChampionFragment>;

/** The content store has a list of one for each of these. */
type Figures = {
  [Field in 'health' | 'damage' | 'dps' | 'mana' | 'tier']?: EntryOf<RawChampion, Field> | null;
};
type Referred = 'synergies' | 'recommendedItems' | 'summonedUnits' | 'anomalies' | 'powerUps';

export type TftAnomaly = EntryOf<RawChampion, 'anomalies'>['flatData'];
export type TftPowerUp = EntryOf<RawChampion, 'powerUps'>['flatData'];

/**
 * The raw fields that change shape are taken out before their new forms are declared, since the
 * raw lists would clash with them. The others keep the raw type.
 */
export interface TftConnectedChampion extends Omit<RawChampion, keyof Figures | Referred>, Figures {
  id: number;
  slug: string;
  name: string;
  /** In gold, which also tells how rare it is. */
  cost: number;
  synergies?: TftSynergy[] | null;
  /** Only on a board: the synergy toward which this copy counts twice. */
  headlinerSynergy?: TftSynergy | null;
  recommendedItems?: TftGameItem[] | null;
  summonedUnits?: { count: number; unit: TftSummonedUnit } | null;
  anomalies?: TftAnomaly[] | null;
  powerUps?: TftPowerUp[] | null;
}

/** It stands on the board like a champion, but cannot be bought. */
export interface TftSummonedUnit {
  id: number;
  slug: string;
  name: string;
}

export function formatSummonedUnits(
  units: MaybeList<Received<ChampionSummonedUnitsFragment>>,
): TftSummonedUnit[] | null {
  // A unit that lacks its id, slug or name is dropped. A missing list stays null, while a list
  // without one complete unit becomes empty.
  return (
    units?.filter(
      (unit): unit is TftSummonedUnit => isDef(unit?.id) && isDef(unit.slug) && isDef(unit.name),
    ) ?? null
  );
}

export function noDuplicatesChampions<T extends { slug: string }>(
  champions: Nullable<readonly T[]>,
): T[] | null {
  // An empty list gives null too, so a caller never gets an empty array.
  if (!champions?.length) return null;
  // A `Map` keeps the order in which its keys were added, so slugs a, b, a give the first a and
  // then b. Each group has at least one member, hence the `!`.
  return [...Map.groupBy(champions, ({ slug }) => slug).values()].map((copies) => copies[0]!);
}

/** Keeps every other field, `riotapi` among them: the champion's name in the game's own reports. */
export function connectStaticChampion(
  champion: Nullable<RawChampion>,
  findGameItemBySlug: Finder<TftGameItem>,
  findSynergyBySlug: Finder<TftSynergy>,
  championsSummonedUnits: MaybeList<TftSummonedUnit>,
): TftConnectedChampion | null {
  // The id only has to be present, but an empty slug or name is refused as well: lookups and
  // labels depend on them.
  if (!isDef(champion?.id) || !champion.slug || !champion.name) return null;
  const summoning = firstItem(champion.summonedUnits);
  // The raw reference serves only for its slug; the unit itself comes from the formatted list. If
  // the list lacks it, or the count is missing or 0, `summonedUnits` ends up null.
  const unit = findBySlug(firstRecordOf(summoning?.unit)?.slug, championsSummonedUnits);
  // The spread has to come first, or the raw lists would overwrite the resolved fields. A missing
  // cost becomes 0. `headlinerSynergy` starts as null because it belongs to a copy on a board, not
  // to the champion.
  return {
    ...champion,
    id: champion.id,
    slug: champion.slug,
    name: champion.name,
    cost: champion.cost ?? 0,
    synergies: resolveReferences(champion.synergies, findSynergyBySlug),
    headlinerSynergy: null,
    recommendedItems: resolveReferences(champion.recommendedItems, findGameItemBySlug),
    summonedUnits: unit && summoning?.count ? { count: summoning.count, unit } : null,
    anomalies: champion.anomalies ? recordsOf(champion.anomalies) : null,
    powerUps: champion.powerUps ? recordsOf(champion.powerUps) : null,
    abilities: champion.abilities ?? null,
    health: firstItem(champion.health),
    damage: firstItem(champion.damage),
    dps: firstItem(champion.dps),
    mana: firstItem(champion.mana),
    tier: firstItem(champion.tier),
  };
}
