import { round } from '@corvantile/corv-shared/common/utils/math';
import {
  BASIC_BOOTS,
  componentsOf,
  isFinalType,
  isPurchasable,
  type PurchasableItem,
  RUNE_FOOTWEAR,
  type Shop,
  STOPWATCH,
  STOPWATCH_FAMILY,
  STOPWATCH_VARIANTS,
} from './shop-items';

export interface QueuedItem {
  itemId: string;
  /** How much of its price the player has, from 0 to 1. */
  progress: number;
}

export interface Recommendation {
  readyToBuyItems: string[];
  queuedItems: QueuedItem[];
  extraGoldNeeded: number;
}

/** A stopwatch that was a gift is worth that much less as a component. */
const STOPWATCH_SURCHARGE = 500;

export function purchaseProgress(cost: number, gold: number): number {
  return gold > 0 ? round(gold / cost, 4) : 0;
}

/**
 * How far `gold` goes towards one item, and, if it is to be bought in parts, towards each of them. The components that
 * the player has are taken off `ownedPool`. Those advised already are taken off `chosen` if the whole item can be
 * bought, which then stands in their place.
 */
export function planItemPurchase(
  item: PurchasableItem,
  shop: Shop,
  gold: number,
  ownedPool: string[],
  chosen: string[],
  inParts = isFinalType(item),
): Recommendation & { goldUsed: number } {
  const itemId = String(item.riotId);
  const components = componentsOf(item, shop)
    .map((id) => shop[id])
    .filter(isPurchasable);
  const combineCost = components.reduce((rest, { cost }) => rest - cost, item.cost);
  const stillChosen = [...chosen];
  const readyToBuyItems: string[] = [];
  const queuedItems: QueuedItem[] = [];
  let goldUsed = 0;
  let surcharge = 0;

  function isAtHand(id: string): boolean {
    if (takeOne(ownedPool, id) || (id === BASIC_BOOTS && ownedPool.includes(RUNE_FOOTWEAR))) return true;
    if (id !== STOPWATCH || !ownedPool.some((owned) => STOPWATCH_FAMILY.includes(owned)))
      return takeOne(stillChosen, id);
    if (ownedPool.some((owned) => STOPWATCH_VARIANTS.includes(owned))) surcharge += STOPWATCH_SURCHARGE;
    return true;
  }

  function advise(id: string, isAffordable: boolean, progress: number): void {
    if (isAffordable) readyToBuyItems.push(id);
    else queuedItems.push({ itemId: id, progress });
  }

  for (const component of components) {
    const id = String(component.riotId);
    if (isAtHand(id)) continue;
    const goldLeft = gold - goldUsed;
    const cost = component.buildsFrom?.length
      ? planItemPurchase(component, shop, goldLeft, ownedPool, []).goldUsed
      : component.cost;
    if (inParts) advise(id, cost <= goldLeft, purchaseProgress(cost, goldLeft));
    goldUsed += cost;
  }

  if (!isAtHand(itemId)) {
    goldUsed += combineCost + surcharge;
    const progress = inParts
      ? purchaseProgress(combineCost, gold - (goldUsed - combineCost))
      : purchaseProgress(goldUsed, gold);
    advise(itemId, goldUsed <= gold, progress);
  }

  if (goldUsed > gold) return { readyToBuyItems, queuedItems, extraGoldNeeded: goldUsed - gold, goldUsed };
  chosen.splice(0, chosen.length, ...stillChosen);
  return { readyToBuyItems: [itemId], queuedItems: [], extraGoldNeeded: 0, goldUsed };
}

function takeOne(ids: string[], id: string): boolean {
  const index = ids.indexOf(id);
  if (index >= 0) ids.splice(index, 1);
  return index >= 0;
}
