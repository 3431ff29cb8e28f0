// What the advice on the next purchase needs to know of the shop's items. Ids are text here, as in a build.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { Dict } from '../content';

export interface ShopItem {
  riotId?: Nullable<number>;
  /** With its components. */
  cost?: Nullable<number>;
  type?: Nullable<readonly string[]>;
  buildsFrom?: Nullable<readonly string[]>;
  /** The item that turns into this one by itself. */
  specialUpgradeFrom?: Nullable<string>;
}

export type Shop = Dict<ShopItem>;
export type PurchasableItem = ShopItem & { riotId: number; cost: number };

export const BASIC_BOOTS = '1001';
/** A rune's gift, which stands in for the basic boots. */
export const RUNE_FOOTWEAR = '2422';
export const CONTROL_WARD = '2055';
export const STOPWATCH = '2420';
/** A rune's gift, which the player holds from the start. */
export const COMMENCING_STOPWATCH = '2419';
export const STOPWATCH_VARIANTS = [COMMENCING_STOPWATCH, '2423', '2424'];
export const STOPWATCH_FAMILY = [STOPWATCH, '2421', ...STOPWATCH_VARIANTS];
export const WARDS_AND_TRINKETS = ['3364', '3340', '3363', '3348', '3330', '2052'];

/** The game lets a player hold one item of each group. */
const exclusiveItemGroups = [
  ['3102', '3814'],
  ['3003', '3004', '3119'],
  ['3074', '6631', '7016', '3748', '6698'],
  ['3094', '3095', '3087'],
  ['3094', '3095', '6699'],
  ['3036', '6694', '3033', '3071', '3302'],
  ['3068', '6664'],
  ['3003', '6673', '3156', '3040', '3048', '3053'],
  ['3508', '6662', '3100', '3078'],
  ['3742', '3002'],
  ['3135', '3137', '3302'],
  ['3031', '6675'],
];

const ofType =
  (...types: string[]) =>
  (item: Nullable<ShopItem>) =>
    item?.type?.some((type) => types.includes(type)) ?? false;

export const isBoots = ofType('boots');
export const isMythic = ofType('mythic');
export const isMajor = ofType('mythic', 'legendary', 'prismatic');
/** Dear enough to be bought in pieces. */
export const isFinalType = ofType('boots', 'mythic', 'legendary');

export function isPurchasable(item: Nullable<ShopItem>): item is PurchasableItem {
  return Boolean(item?.riotId) && (item?.cost ?? 0) > 0;
}

export function isExclusiveWith(id: string, owned: readonly string[]): boolean {
  return exclusiveItemGroups.some(
    (group) => group.includes(id) && group.some((other) => other !== id && owned.includes(other)),
  );
}

export function hasFinishedBoots(owned: readonly string[], shop: Shop): boolean {
  return owned.some((id) => id !== BASIC_BOOTS && id !== RUNE_FOOTWEAR && isBoots(shop[id]));
}

/** Whether `item` has grown out of the item `id`, in any number of steps. */
export function isSpecialUpgradeOf(item: Nullable<ShopItem>, id: string, shop: Shop): boolean {
  const ancestors = new Set<string>();
  for (
    let from = item?.specialUpgradeFrom;
    from && !ancestors.has(from);
    from = shop[from]?.specialUpgradeFrom
  )
    ancestors.add(from);
  return ancestors.has(id);
}
