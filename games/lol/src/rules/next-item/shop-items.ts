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

/** The inventory without the trinket's place. */
export const SLOTS = 6;

export const BASIC_BOOTS = '1001';
/** A rune's gift, which stands in for the basic boots. */
export const RUNE_FOOTWEAR = '2422';
export const CONTROL_WARD = '2055';
/** An armguard by now, and 2421 the same with its effect spent: as a component, either will do. */
export const STOPWATCH = '2420';
/** A rune's gift, which the player holds from the start. */
export const COMMENCING_STOPWATCH = '2419';
export const STOPWATCH_VARIANTS = [COMMENCING_STOPWATCH, '2423', '2424'];
export const STOPWATCH_FAMILY = [STOPWATCH, '2421', ...STOPWATCH_VARIANTS];
/** What the game, the mode, a rune or the champion has given before the first purchase. */
export const GIVEN_ITEMS = [
  ...['3364', '3340', '3363', '3348', '3330', '2052', '3599', COMMENCING_STOPWATCH],
  ...['220008', '220009', '220010', '220011'],
];
/** The support's quest ends with this item, which is then exchanged for one of the rewards. */
export const FINISHED_QUEST = '3867';
const QUEST_REWARDS = ['3869', '3870', '3871', '3876', '3877'];

/** The game lets a player hold one item of each group. */
const exclusiveItemGroups = [
  ['3102', '3814'],
  ['2526', '3003', '3004', '3119'],
  ['3074', '6631', '7016', '3748', '6698'],
  ['3036', '6694', '3033', '3071', '3302'],
  ['3068', '6664'],
  ['2525', '3003', '3040', '3048', '3053', '3156', '6673'],
  ['2510', '3508', '3877', '6662', '3100', '3078'],
  ['3742', '3002'],
  ['3135', '3137', '3302', '8010'],
];

const ofType =
  (...types: string[]) =>
  (item: Nullable<ShopItem>) =>
    item?.type?.some((type) => types.includes(type)) ?? false;

export const isBoots = ofType('boots');
export const isMythic = ofType('mythic');
const isPrismatic = ofType('prismatic');
const isLarge = ofType('mythic', 'legendary');

export function isQuestReward(item: Nullable<ShopItem>): boolean {
  return QUEST_REWARDS.includes(String(item?.riotId));
}

/** Nobody chooses when to have one, so it takes a slot, but the place of no item of the build. */
export function isReward(item: Nullable<ShopItem>): boolean {
  return isPrismatic(item) || isQuestReward(item);
}

export function isMajor(item: Nullable<ShopItem>): boolean {
  return isLarge(item) && !isBoots(item) && !isReward(item);
}

/** Gives way when the inventory is full. */
export const isPassing = ofType('starter', 'consumable');
/** Dear enough to be bought in pieces. */
export const isFinalType = ofType('boots', 'mythic', 'legendary');

export function isPurchasable(item: Nullable<ShopItem>): item is PurchasableItem {
  return Boolean(item?.riotId) && (item?.cost ?? 0) > 0 && !isPrismatic(item);
}

export function isExclusiveWith(id: string, owned: readonly string[]): boolean {
  const [wanted, ...others] = [id, ...owned].map(riftId);
  return exclusiveItemGroups.some(
    (group) => group.includes(wanted!) && others.some((other) => other !== wanted && group.includes(other)),
  );
}

/** Arena has its own edition of an item, with 22 before the number. */
function riftId(id: string): string {
  return id.replace(/^22(?=\d{4}$)/, '');
}

export function hasFinishedBoots(owned: readonly string[], shop: Shop): boolean {
  return owned.some((id) => id !== BASIC_BOOTS && id !== RUNE_FOOTWEAR && isBoots(shop[id]));
}

/** Where an editor's slip has two items made of each other, only the cheaper one is a component. */
export function componentsOf(item: ShopItem, shop: Shop): string[] {
  const isCheaper = (id: string) => (shop[id]?.cost ?? 0) < (item.cost ?? 0);
  const isMadeOfItem = (id: string) => recipeLeadsTo(String(item.riotId), id, shop);
  return item.buildsFrom?.filter((id) => isCheaper(id) || !isMadeOfItem(id)) ?? [];
}

function recipeLeadsTo(target: string, id: string, shop: Shop, seen = new Set<string>()): boolean {
  if (id === target) return true;
  if (seen.has(id)) return false;
  seen.add(id);
  return shop[id]?.buildsFrom?.some((part) => recipeLeadsTo(target, part, shop, seen)) ?? false;
}

/** Whether the item `id` has gone into `item`, or into one of its parts. */
export function isPartOf(id: string, item: Nullable<ShopItem>, shop: Shop): boolean {
  return !!item && componentsOf(item, shop).some((part) => part === id || isPartOf(id, shop[part], shop));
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
