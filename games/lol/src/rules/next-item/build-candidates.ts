import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Rolename } from '../../api/dynamic/enums.generated';
import type { ItemSetBlock } from '../../live-companion/build-import-request';
import { isBoots, isExclusiveWith, isMajor, isSpecialUpgradeOf, type Shop } from './shop-items';

/**
 * What is left of a build, in buying order. A major item that the player owns and the build lacks stands for the next
 * one of the build's, but not for one that the player has begun. Situational items fill the slots that remain.
 */
export function orderBuildCandidates(
  candidates: readonly string[],
  owned: readonly string[],
  situationalBlock: Nullable<ItemSetBlock>,
  shop: Shop,
  role: Nullable<Rolename>,
): string[] {
  const takesSlot = (id: string) => isMajor(shop[id]) && !isBoots(shop[id]);
  const has = (id: string) => owned.some((one) => one === id || isSpecialUpgradeOf(shop[one], id, shop));
  const ownedMajors = owned.filter(takesSlot).length;
  const majors = candidates.filter(takesSlot);
  const missing = majors.filter((id) => !has(id));
  const strangers = Math.max(ownedMajors - (majors.length - missing.length), 0);
  const isBegun = (id: string) => shop[id]?.buildsFrom?.some((part) => owned.includes(part)) ?? false;
  const replaceable = [...missing.filter((id) => !isBegun(id)), ...missing.filter(isBegun)];
  const settled = [...majors.slice(0, ownedMajors).filter(has), ...replaceable.slice(0, strangers)];
  const remaining = candidates.filter((id) => !settled.includes(id));
  const kept = remaining.filter((id) => !(isMajor(shop[id]) && isExclusiveWith(id, owned)));

  // The bot lane's quest moves the boots out of the inventory.
  const slots = role === Rolename.ADC ? 6 : 5;
  const planned = remaining.filter((id) => isMajor(shop[id]) && !owned.includes(id)).length;
  const freeSlots = slots - ownedMajors - planned + (remaining.length - kept.length);

  const situational = (situationalBlock?.items ?? []).filter(
    ({ id }) => !owned.includes(id) && !isExclusiveWith(id, owned),
  );
  const replacements: string[] = [];
  const ordered = kept.map((id) => {
    if (replacements.length === freeSlots || !isMajor(shop[id]) || !owned.includes(id)) return id;
    const alternative = situational.find(({ alternativeTo }) => String(alternativeTo?.riotId) === id);
    if (alternative) replacements.push(alternative.id);
    return alternative?.id ?? id;
  });
  const fillers = situational.map(({ id }) => id).filter((id) => !replacements.includes(id));
  return [...ordered, ...fillers.slice(0, Math.max(0, freeSlots - replacements.length))];
}
