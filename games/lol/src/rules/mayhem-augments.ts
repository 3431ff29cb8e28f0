// In ARAM Mayhem a player is offered three augments at a time. The game reports them by their display names only.

import { normalizeTierLevel } from '@corvantile/corv-shared/common/format/normalization';
import { TierLevel } from '@corvantile/corv-shared/common/types/globalTypes';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { firstItem } from '@corvantile/corv-shared/common/utils/list';
import { TierLevelSortingOrder } from '@corvantile/corv-shared/common/utils/sorting';
import type {
  AramAugmentFields,
  LolChampionMayhemAugmentsStaticQuery,
  LolTierListMayhemStaticQuery,
} from '../api/static/operations.generated';
import { firstRecordOf, hasRiotIdAndName, recordsOf } from './content';

export interface MayhemAugmentTierEntry {
  riotId: number;
  name: string;
  tier: TierLevel | null;
}

export interface MarkedMayhemAugment extends MayhemAugmentTierEntry {
  isRecommended: boolean;
}

/** By normalised name. */
export type MayhemAugmentTierIndex = Map<string, MayhemAugmentTierEntry>;

type Catalog = Nullable<Partial<LolTierListMayhemStaticQuery>>;

const MAYHEM_AUGMENT_NAME_PREFIX = /^(?:quest|transmute):\s*/i;
const NON_ALPHANUMERIC = /[^\p{L}\p{N}]+/gu;
const STAT_SHARD_NAME = /\bshard$/i;

const TIER_ORDER = TierLevelSortingOrder;
const UNRANKED_WEIGHT = TIER_ORDER[TierLevel.NoTier];

export const parseTier = normalizeTierLevel;

export function rankWeight(rank: Nullable<TierLevel>): number {
  return rank ? TIER_ORDER[rank] : UNRANKED_WEIGHT;
}

/** The game and the catalogue differ in prefixes, punctuation and case. */
export function normalizeMayhemAugmentName(name: string): string {
  return name.replace(MAYHEM_AUGMENT_NAME_PREFIX, '').replace(NON_ALPHANUMERIC, ' ').trim().toLowerCase();
}

/** Stat shards are offered in the same way, but are no augments. */
export function isMayhemStatShard(name: string): boolean {
  return STAT_SHARD_NAME.test(name.trim());
}

export function getMayhemCatalogEntries(catalog: Catalog): AramAugmentFields[] {
  return [...(catalog?.aramAugmentsChunk1 ?? []), ...(catalog?.aramAugmentsChunk2 ?? [])];
}

/** The catalogue keeps the tier letter in `rarity`. */
export function getMayhemAugmentGlobalTier(
  augment: Nullable<{ rarity?: Nullable<string> }>,
): TierLevel | null {
  return parseTier(augment?.rarity);
}

/** An augment's tier for the champion, where it has one, takes the place of its general tier. */
export function buildMayhemAugmentTierIndex(
  catalog: Catalog,
  championAugments: Nullable<LolChampionMayhemAugmentsStaticQuery>,
): MayhemAugmentTierIndex {
  const championTiers = new Map<number, TierLevel>();
  for (const { augmentRiotId, ranking } of firstRecordOf(championAugments?.championMayhemAugments)
    ?.augments ?? []) {
    const tier = parseTier(firstItem(ranking));
    if (isDef(augmentRiotId) && tier) championTiers.set(augmentRiotId, tier);
  }

  const index: MayhemAugmentTierIndex = new Map();
  for (const augment of recordsOf(getMayhemCatalogEntries(catalog)).filter(hasRiotIdAndName)) {
    const { riotId, name } = augment;
    const tier = championTiers.get(riotId) ?? getMayhemAugmentGlobalTier(augment);
    index.set(normalizeMayhemAugmentName(name), { riotId, name, tier });
  }
  return index;
}

/** Every augment of the offer's best tier is recommended; one without a tier never is. */
export function markRecommendedAugments(augments: readonly MayhemAugmentTierEntry[]): MarkedMayhemAugment[] {
  const bestWeight = Math.max(...augments.map(({ tier }) => rankWeight(tier)));
  return augments.map((augment) => ({
    ...augment,
    isRecommended: bestWeight > UNRANKED_WEIGHT && rankWeight(augment.tier) === bestWeight,
  }));
}
