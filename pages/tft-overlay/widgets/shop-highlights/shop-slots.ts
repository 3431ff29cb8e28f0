import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TftShopChampion } from '@corvantile/game-tft/live-data/records';

const SHOP_SLOTS = 5;
/** A champion has no fourth star, so further copies are of no use. */
const MAX_STARS = 3;

/** For each card of the shop, from the left: whether the composition still needs its champion. */
export function getShopHighlightSlots(
  shop: Nullable<readonly TftShopChampion[]>,
  compChampions: Nullable<readonly { slug: string }[]>,
): boolean[] | null {
  if (!shop) return null;
  const needed = shop.filter(
    ({ slug, ownedHighestLvl }) =>
      (ownedHighestLvl ?? 0) < MAX_STARS && compChampions?.some((champion) => champion.slug === slug),
  );
  return Array.from({ length: SHOP_SLOTS }, (_, place) =>
    needed.some(({ slotNumber }) => slotNumber === place + 1),
  );
}
