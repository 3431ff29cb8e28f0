// What to buy next, by the build that the player has imported.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { removeDuplicates } from '@corvantile/corv-shared/common/utils/list';
import { Rolename } from '../../api/dynamic/enums.generated';
import type { ItemSetBlock } from '../../live-companion/build-import-request';
import { orderBuildCandidates } from './build-candidates';
import { planItemPurchase, type Recommendation } from './plan-purchase';
import {
  BASIC_BOOTS,
  CONTROL_WARD,
  FINISHED_QUEST,
  GIVEN_ITEMS,
  hasFinishedBoots,
  isBoots,
  isExclusiveWith,
  isFinalType,
  isMajor,
  isMythic,
  isPartOf,
  isPassing,
  isPurchasable,
  isQuestReward,
  isSpecialUpgradeOf,
  RUNE_FOOTWEAR,
  type Shop,
  SLOTS,
  STOPWATCH_FAMILY,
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
  const { blocks, owned, gameItemsByRiotId: shop } = shopper;
  if (owned.every((id) => GIVEN_ITEMS.includes(id))) {
    const readyToBuyItems = expandBlockItems(blocks[0]).filter((id) => !owned.includes(id));
    return { readyToBuyItems, queuedItems: [], extraGoldNeeded: 0 };
  }

  const main = removeDuplicates(blocks.slice(1, -1).flatMap(expandBlockItems));
  const situational = blocks.at(-1)?.items ?? [];
  // It costs nothing, and only one can be had.
  const reward = [...main, ...situational.map(({ id }) => id)].find(
    (id) => isQuestReward(shop[id]) && owned.includes(FINISHED_QUEST) && !isExclusiveWith(id, owned),
  );
  const build = main.filter(
    (id) => !isQuestReward(shop[id]) && !(isBoots(shop[id]) && needsNoBoots(id, shopper)),
  );
  const candidates = orderBuildCandidates(build, owned, situational, shop).filter(
    (id) => !isNeedless(id, shopper),
  );

  const kept = owned.filter((id) => !GIVEN_ITEMS.includes(id) && !isPassing(shop[id]));
  const hasRoom = kept.length < SLOTS;
  const ownedPool = [...owned];
  const readyToBuyItems: string[] = [];
  let goldLeft = shopper.currentGold;
  for (const id of reward ? [reward, ...candidates] : candidates) {
    const item = shop[id];
    if (!isPurchasable(item)) continue;
    const inParts = hasRoom && isFinalType(item);
    const plan = planItemPurchase(item, shop, goldLeft, ownedPool, readyToBuyItems, inParts);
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
  // A build of four blocks has no block of its own for the first trips to the shop.
  const isEarly = blocks[blocks.length === 4 ? 0 : 1]?.items.some((early) => early.id === id) ?? false;
  return (
    owned.includes(id) ||
    (id === CONTROL_WARD && shopper.hasBoughtControlWard) ||
    (isEarly && !isFinalType(item) && ownedItems.some(isMajor)) ||
    ownedItems.some((ownedItem) => isPartOf(id, ownedItem, shop)) ||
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
