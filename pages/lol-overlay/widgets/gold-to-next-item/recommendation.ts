import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import type { GoldToNextItemData } from '@corvantile/game-lol/overlay/widget-data';
import { getGoldToNextItem, type Shopper } from '@corvantile/game-lol/rules/next-item/next-item';
import type { Recommendation } from '@corvantile/game-lol/rules/next-item/plan-purchase';
import { CONTROL_WARD, hasFinishedBoots, isBoots } from '@corvantile/game-lol/rules/next-item/shop-items';
import { useStore } from '@corvantile/kit/store/store';
import { widgetDataStore } from '../../state/widget-data';

/** In seconds. By then nearly every bot laner has done the quest that takes his boots out of the inventory. */
const BOOTS_QUEST_END = 15 * 60;

/** The catalogue is read once. What was bought stays bought: a ward is placed, and boots are sold late in a match. */
function merge(data: GoldToNextItemData, last: Shopper | null): Shopper {
  const gameItemsByRiotId = last?.gameItemsByRiotId ?? dictByKey(data.gameItems, 'riotId');
  const owned = data.items.map(({ itemId }) => String(itemId));
  // Whoever starts the app late has seen neither the boots nor the end of the quest.
  const isBarefoot = !owned.some((id) => isBoots(gameItemsByRiotId[id]));
  const wasQuestMissed = !last && data.gameTime > BOOTS_QUEST_END && isBarefoot;
  return {
    blocks: data.build.gameItems?.blocks ?? [],
    owned,
    currentGold: Math.floor(data.currentGold),
    gameItemsByRiotId,
    gameTime: data.gameTime,
    playerRunesIds: data.playerRunesIds,
    playerScores: data.playerScores,
    playerRole: data.playerRole,
    hasBoughtControlWard: last?.hasBoughtControlWard || owned.includes(CONTROL_WARD),
    hasBoughtBoots: last?.hasBoughtBoots || hasFinishedBoots(owned, gameItemsByRiotId),
    adcBootsQuestComplete: last?.adcBootsQuestComplete || data.adcBootsQuestComplete || wasQuestMissed,
  };
}

const shopper = widgetDataStore('goldToNextItemData', merge);

function recommend(current: Shopper | null): Recommendation | null {
  try {
    return current?.blocks.length ? getGoldToNextItem(current) : null;
  } catch (error) {
    console.error('useGoldToNextItemData: error in getGoldToNextItem', error);
    return null;
  }
}

/** Null while the widget is off, and without an imported build. */
export function useGoldToNextItemData(isEnabled: boolean): Recommendation | null {
  return useStore(shopper, isEnabled ? recommend : () => null);
}
