/*
 * Joins three sources into one list: raw pairs of an item and its champions, the known items and
 * champions behind the two finders, and the match statistics. Each raw entry is resolved by its
 * slug, kept or dropped by the item's kind, and then given its statistics. The finders decide what
 * exists, so a slug they don't know never reaches the result.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { slugsOf } from '@corvantile/game-lol/rules/content';
import { GameItemType, TftTierLevel } from '../../types/set-content';
import type { TftConnectedChampion } from '../champions';
import { type BySlug, findAll, type Finder, type MaybeList } from '../content';
import type { TftGameItem } from './items';

/** The kinds of item without a recipe that the game lets a player choose from. "illusive" is one of its own. */
export const ITEM_SHOP_RECOMMENDATION_CATEGORIES: ReadonlySet<string> = new Set([
  'radiant',
  'artifacts',
  'illusive',
  'support',
  'elusive',
  'shimmerscale',
  'anima-squad',
  'psionic',
  'chem-baron',
  'bilgewater',
  'junkerking',
  '5year',
  'tome-of-traits',
  'gadgeteen',
  'cursed',
]);

export interface RawTopChampions {
  item?: Nullable<BySlug>;
  champions?: MaybeList<BySlug>;
}

export interface RawItemMetrics extends BySlug {
  tier?: Nullable<string>;
  avgPlacement?: Nullable<number>;
}

/**
 * Holds two independent tiers, either of which may be null while the other is set.
 */
export interface TftRecommendedChampionsPerItemEntry {
  item: {
    slug: string;
    name: string;
    /** The editors' opinion. */
    tier?: TftTierLevel | null;
    /** By the matches of the highest ranks. */
    metricsTier?: TftTierLevel | null;
    avgPlacement?: number | null;
    /** Its name in the game's own reports. */
    riotapiV2?: TftGameItem['riotapiV2'];
  };
  champions: TftConnectedChampion[];
}

/** Who carries each item best, for the items that a player may be offered. */
export function connectRecommendedChampionsPerItem({
  rawData,
  metricsItems,
  findChampionBySlug,
  findGameItemBySlug,
}: {
  rawData: MaybeList<RawTopChampions>;
  metricsItems: MaybeList<RawItemMetrics>;
  findChampionBySlug: Finder<TftConnectedChampion>;
  findGameItemBySlug: Finder<TftGameItem>;
}): TftRecommendedChampionsPerItemEntry[] | null {
  // Null means that there was no data, while an empty list means that no entry qualified.
  if (!rawData) return null;
  // With two rows for one slug the later replaces the earlier, since a Map keeps the last value of
  // a key.
  const metricsBySlug = new Map(metricsItems?.map((metrics) => [metrics?.slug, metrics]));
  // An empty array from the callback drops the entry, so the rest keep the order of `rawData`.
  return rawData.flatMap((entry) => {
    const item = findGameItemBySlug(entry?.item?.slug);
    if (!item || !canBeOffered(item)) return [];
    const metrics = metricsBySlug.get(entry?.item?.slug);
    return {
      item: {
        slug: item.slug,
        name: item.name,
        tier: validateStrEnumValue(TftTierLevel, item.tier?.toUpperCase()),
        metricsTier: validateStrEnumValue(TftTierLevel, metrics?.tier),
        avgPlacement: metrics?.avgPlacement ?? null,
        riotapiV2: item.riotapiV2 ?? null,
      },
      champions: findAll(entry?.champions, findChampionBySlug),
    };
  });
}

/**
 * An advanced item passes whatever its category, so "slayer" with "damage" does too. Others need
 * at least one listed category, which keeps plain components out.
 */
function canBeOffered({ type, category }: TftGameItem): boolean {
  return (
    type === GameItemType.ADVANCED ||
    slugsOf(category).some((slug) => ITEM_SHOP_RECOMMENDATION_CATEGORIES.has(slug))
  );
}
