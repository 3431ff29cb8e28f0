// What the views read of a record. The set's own records, a board's and a profile's all fit.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';

/**
 * Either field may be missing: `TftItemIcon` draws an empty slot without a slug, and uses the slug
 * as the alt text when the name is null.
 */
export interface ItemRef {
  slug?: Nullable<string>;
  name?: Nullable<string>;
}

/** A null entry is an empty slot. */
export type ItemSlots = Nullable<readonly Nullable<ItemRef>[]>;

export interface SynergyRef {
  slug?: Nullable<string>;
  name?: Nullable<string>;
  /**
   * An explicit false marks a `TftSynergyIcon` as inactive; null and a missing value leave it
   * unmarked.
   */
  isActive?: Nullable<boolean>;
}

export interface SynergyBonus {
  needed?: Nullable<number>;
  effect?: Nullable<string>;
  color?: Nullable<string>;
}

export interface SynergyItem extends SynergyRef {
  description?: Nullable<string>;
  /**
   * Null entries are dropped by the tooltip, which leaves the list out if nothing remains.
   */
  bonuses?: Nullable<readonly Nullable<SynergyBonus>[]>;
  /** The hexagon's style. */
  color?: Nullable<string>;
}

export interface ChampionAbility {
  flatData?: Nullable<{ icon?: Nullable<string>; name?: Nullable<string>; description?: Nullable<string> }>;
}

export interface ChampionRecord {
  slug?: Nullable<string>;
  name?: Nullable<string>;
  cost?: Nullable<number>;
  tier?: Nullable<{ overall?: Nullable<string> }>;
  /**
   * Entries can't be null here, unlike those of `recommendedItems` and `abilities`, so a view may
   * read them without a check.
   */
  synergies?: Nullable<readonly SynergyRef[]>;
  headlinerSynergy?: Nullable<SynergyRef>;
  recommendedItems?: ItemSlots;
  abilities?: Nullable<readonly Nullable<ChampionAbility>[]>;
  mana?: Nullable<{ startValue?: Nullable<number>; maxValue?: Nullable<number> }>;
  level?: Nullable<number>;
  hasAnomaly?: Nullable<boolean>;
  hasPowerUp?: Nullable<boolean>;
  isUnlockable?: Nullable<boolean>;
}

export interface AugmentRecord {
  imageSlug?: Nullable<string>;
  name?: Nullable<string>;
  tier?: Nullable<string>;
  performanceTier?: Nullable<string>;
  description?: Nullable<string>;
}
