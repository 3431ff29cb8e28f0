// An augment is a lasting bonus, of which a player picks one out of three a few times in a match.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue, validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { numberComparator } from '@corvantile/corv-shared/common/utils/sorting';
import type { Received } from '@corvantile/framework/bridge/remote';
import { recordsOf, type References } from '@corvantile/game-lol/rules/content';
import type { HextechAugmentsFragment } from '../api/static/operations.generated';
import { TftAugmentTiers, TftAugmentTypes, TftTierLevel } from '../types/set-content';

export type RawAugment = Received<HextechAugmentsFragment>;

export interface TftAugment extends RawAugment {
  description?: string | null;
  /** How rare it is. */
  tier?: TftAugmentTiers | null;
  /** How well it does. */
  performanceTier?: TftTierLevel | null;
  types?: TftAugmentTypes[] | null;
}

/**
 * A lower number goes first in an ascending sort: Hero with 0 leads, Tier3 with 1 follows, and
 * Tier1 with 3 ends the list. The keys are typed as plain strings so that an unchecked tier can be
 * looked up.
 */
export const AugmentTierLevelSortingOrder: Readonly<Record<string, number>> = createDict({
  [TftAugmentTiers.Tier1]: 3,
  [TftAugmentTiers.Tier2]: 2,
  [TftAugmentTiers.Tier3]: 1,
  [TftAugmentTiers.Hero]: 0,
});

export function formatTftAugments(
  pages: readonly References<RawAugment>[],
  dropHidden: boolean,
): TftAugment[] | null {
  // One page that is there is enough for a list, which then has only that page's records. With no
  // page at all, or none that is defined, the result is null and not an empty list.
  if (!pages.some(isDef)) return null;
  return pages
    .flatMap((page) => recordsOf(page))
    .filter(({ isHidden }) => !(dropHidden && isHidden))
    .map(formatTftAugment);
}

export function formatTftAugment(raw: RawAugment): TftAugment {
  // The raw fields are spread first, so the checked values below replace those of the same name.
  // An empty bonus text becomes null, and so does a tier outside its enum. Unknown types are
  // dropped one by one, which can leave an empty list; null means that there was no list.
  return {
    ...raw,
    description: raw.hextechBonus || null,
    performanceTier: validateStrEnumValue(TftTierLevel, raw.performanceTier),
    types: raw.types?.filter((type) => isStrEnumValue(TftAugmentTypes, type)) ?? null,
    tier: validateStrEnumValue(TftAugmentTiers, raw.tier),
  };
}

/** Ascending, the rarest comes first. */
// @unused
export function augmentTierComparator(a: Nullable<string>, b: Nullable<string>): number {
  if (!isDef(a) || !isDef(b)) return 0;
  return numberComparator(AugmentTierLevelSortingOrder[a], AugmentTierLevelSortingOrder[b]);
}
