// What to buy next, by the build that the player has imported.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { removeDuplicates } from '@corvantile/corv-shared/common/utils/list';
import { Rolename } from '../../api/dynamic/enums.generated';
import type { ItemSetBlock } from '../../live-companion/build-import-request';
import { orderBuildCandidates } from './build-candidates';
import { planItemPurchase, type Recommendation } from './plan-purchase';
import {
  BASIC_BOOTS,
  COMMENCING_STOPWATCH,
  CONTROL_WARD,
  hasFinishedBoots,
  isBoots,
  isMajor,
  isMythic,
  isPurchasable,
  isSpecialUpgradeOf,
  RUNE_FOOTWEAR,
  type Shop,
  STOPWATCH_FAMILY,
  WARDS_AND_TRINKETS,
} from './shop-items';

export interface Shopper {
  /** The starting items, the main blocks, and last the situational items. */
  blocks: readonly ItemSetBlock[];
  owned: readonly string[];
  currentGold: number;
  gameItemsByRiotId: Shop;
  /** In seconds. */
  gameTime: number;
  playerRunesIds: readonly number[];
  playerScores: { kills: number; assists: number };
  playerRole?: Nullable<Rolename>;
  /** At any time in this match. */
  hasBoughtControlWard: boolean;
  hasBoughtBoots: boolean;
  adcBootsQuestComplete: boolean;
}

/** Its owner cannot buy boots, and is given a pair after 12 minutes, less 45 seconds for each takedown. */
const FREE_BOOTS_RUNE = { id: 8304, seconds: 720, secondsPerTakedown: 45 };

export function getGoldToNextItem(shopper: Shopper): Recommendation {
  const { blocks, owned, gameItemsByRiotId: shop, playerRole } = shopper;
  if (owned.every((id) => WARDS_AND_TRINKETS.includes(id) || id === COMMENCING_STOPWATCH)) {
    const readyToBuyItems = expandBlockItems(blocks[0]).filter((id) => !owned.includes(id));
    return { readyToBuyItems, queuedItems: [], extraGoldNeeded: 0 };
  }

  const mainItems = removeDuplicates(blocks.slice(1, -1).flatMap(expandBlockItems));
  const ownedPool = [...owned];
  const readyToBuyItems: string[] = [];
  let goldLeft = shopper.currentGold;
  for (const id of orderBuildCandidates(mainItems, owned, blocks.at(-1), shop, playerRole)) {
    const item = shop[id];
    if (!isPurchasable(item) || isNeedless(id, shopper)) continue;
    const plan = planItemPurchase(item, shop, goldLeft, ownedPool, readyToBuyItems);
    readyToBuyItems.push(...plan.readyToBuyItems);
    if (plan.extraGoldNeeded > 0)
      return {
        readyToBuyItems,
        queuedItems: plan.queuedItems,
        extraGoldNeeded: Math.floor(plan.extraGoldNeeded),
      };
    goldLeft -= plan.goldUsed;
  }
  return { readyToBuyItems, queuedItems: [], extraGoldNeeded: 0 };
}

/** More than fit into one slot. A page could ask for a billion, and this runs every second. */
const MOST_OF_ONE_ITEM = 10;

function expandBlockItems(block: Nullable<ItemSetBlock>): string[] {
  return (
    block?.items.flatMap(({ id, count = 1 }) =>
      Array.from({ length: Math.min(count, MOST_OF_ONE_ITEM) }, () => id),
    ) ?? []
  );
}

function isNeedless(id: string, shopper: Shopper): boolean {
  const { blocks, owned, gameItemsByRiotId: shop } = shopper;
  const item = shop[id];
  const ownedItems = owned.map((ownedId) => shop[ownedId]);
  const ownedMajors = ownedItems.filter(isMajor);
  // A build of four blocks has no block of its own for the first trips to the shop.
  const isEarly = blocks[blocks.length === 4 ? 0 : 1]?.items.some((early) => early.id === id) ?? false;
  return (
    owned.includes(id) ||
    (id === CONTROL_WARD && shopper.hasBoughtControlWard) ||
    (isBoots(item) ? needsNoBoots(id, shopper) : isEarly && ownedMajors.length > 0) ||
    ownedMajors.some((major) => major?.buildsFrom?.includes(id)) ||
    ownedItems.some((ownedItem) => isSpecialUpgradeOf(ownedItem, id, shop)) ||
    Boolean(item?.specialUpgradeFrom) ||
    (isMythic(item) && ownedItems.some(isMythic)) ||
    (STOPWATCH_FAMILY.includes(id) && owned.some((ownedId) => STOPWATCH_FAMILY.includes(ownedId)))
  );
}

function needsNoBoots(id: string, shopper: Shopper): boolean {
  const { kills, assists } = shopper.playerScores;
  const giftTime = FREE_BOOTS_RUNE.seconds - FREE_BOOTS_RUNE.secondsPerTakedown * (kills + assists);
  return (
    (shopper.playerRole === Rolename.ADC && shopper.adcBootsQuestComplete) ||
    (shopper.playerRunesIds.includes(FREE_BOOTS_RUNE.id) && shopper.gameTime < giftTime) ||
    (id === BASIC_BOOTS && shopper.owned.includes(RUNE_FOOTWEAR)) ||
    shopper.hasBoughtBoots ||
    hasFinishedBoots(shopper.owned, shopper.gameItemsByRiotId)
  );
}
