// In Arena a player chooses an augment, a lasting bonus, before certain rounds.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { LolChampionBuildAugmentRarity } from '../../api/dynamic/enums.generated';
import { ChampionBuildFragment } from '../../api/dynamic/operations.generated';
import type { Dict } from '../content';

export interface ArenaAugment {
  id: number;
  name: string;
  description: string;
  rarity: string;
}

export interface AugmentsRound {
  round: string;
  /** The most picked first. */
  list: (ArenaAugment & { slug: string; pickRate: number | null })[];
}

export const AUGMENTS_BUILD_ROUND_AUGMENTS_MAX_COUNT = 3;

const EARLY_AUGMENT_ROUNDS = [2, 5, 8];
const LAST_AUGMENT_ROUND = 11;

/** The round of a game's first, second… choice; `position` counts from 0. */
export function formatAugmentsRound(position: number): number {
  return EARLY_AUGMENT_ROUNDS[position] ?? LAST_AUGMENT_ROUND;
}

/** The most picked augments of each round for which the build has figures. */
export function formatAugments(
  augmentOptions: Nullable<readonly Nullable<NonNullable<ChampionBuildFragment['augmentOptions']>[number]>[]>,
  augmentByRiotId: Nullable<Dict<ArenaAugment>>,
  selectedRarity?: Nullable<LolChampionBuildAugmentRarity>,
): AugmentsRound[] | null {
  if (!augmentOptions?.length || !augmentByRiotId) return null;
  const isAnyRarity = !selectedRarity || selectedRarity === LolChampionBuildAugmentRarity.All;

  return augmentOptions.flatMap((option, position) => {
    if (!option?.augments?.length) return [];
    const list = option.augments
      .filter(({ rarity }) => isAnyRarity || rarity === selectedRarity)
      .flatMap(({ id, pickRate }) => {
        const augment = augmentByRiotId[id];
        return augment ? { ...augment, id, slug: String(id), pickRate } : [];
      })
      .sort((a, b) => (b.pickRate ?? 0) - (a.pickRate ?? 0))
      .slice(0, AUGMENTS_BUILD_ROUND_AUGMENTS_MAX_COUNT);
    return { round: String(formatAugmentsRound(position)), list };
  });
}
