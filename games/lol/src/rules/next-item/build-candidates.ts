import { removeDuplicates } from '@corvantile/corv-shared/common/utils/list';
import type { ItemSetBlock } from '../../live-companion/build-import-request';
import { planItemPurchase } from './plan-purchase';
import {
  isBoots,
  isExclusiveWith,
  isMajor,
  isPurchasable,
  isReward,
  isSpecialUpgradeOf,
  type Shop,
  SLOTS,
} from './shop-items';

/**
 * What is left of a build, in buying order. A major item that the player owns and the build lacks stands for the one
 * that it excludes or is an alternative to, else for the next one. Situational items fill the slots that remain, and
 * then what was passed over.
 */
export function orderBuildCandidates(
  build: readonly string[],
  owned: readonly string[],
  situational: ItemSetBlock['items'],
  shop: Shop,
): string[] {
  const isMajorId = (id: string) => isMajor(shop[id]);
  const isOpen = (id: string) =>
    !isExclusiveWith(id, owned) &&
    !owned.some((one) => one === id || isSpecialUpgradeOf(shop[one], id, shop)) &&
    !situational.some((one) => String(one.alternativeTo?.riotId) === id && owned.includes(one.id));
  const majors = build.filter(isMajorId);
  const settled = majors.filter((id) => !isOpen(id)).length;
  // No more than the build has: beyond that, situational items fill their own slots.
  const strangers = Math.max(Math.min(owned.filter(isMajorId).length, majors.length) - settled, 0);
  const open = removeDuplicates([...majors, ...situational.map(({ id }) => id).filter(isMajorId)]).filter(
    isOpen,
  );

  const next = findBegun(open.slice(0, strangers + 1), owned, build, shop);
  const slots = SLOTS - ([...build, ...owned].some((id) => isBoots(shop[id])) ? 1 : 0);
  const free = slots - owned.filter((id) => isMajorId(id) || isReward(shop[id])).length;
  const planned: string[] = [];
  for (const [index, id] of open.entries()) {
    const isLeft = index === next || index > strangers;
    if (isLeft && planned.length < free && !isExclusiveWith(id, planned)) planned.push(id);
  }
  return [
    ...build.filter((id) => !isMajorId(id) || planned.includes(id)),
    ...planned.filter((id) => !build.includes(id)),
  ];
}

/** Where the item stands that the player has put most into: bought part by part, it stays the next. */
function findBegun(
  choice: readonly string[],
  owned: readonly string[],
  build: readonly string[],
  shop: Shop,
): number {
  const parts = [...owned];
  const paidFor = (id: string, pool: string[]) => {
    const item = shop[id];
    return isPurchasable(item) ? item.cost - planItemPurchase(item, shop, Infinity, pool, []).goldUsed : 0;
  };
  // Parts of boots count for the boots alone.
  for (const id of build) if (isBoots(shop[id])) paidFor(id, parts);
  const paid = choice.map((id) => paidFor(id, [...parts]));
  return paid.lastIndexOf(Math.max(...paid));
}
