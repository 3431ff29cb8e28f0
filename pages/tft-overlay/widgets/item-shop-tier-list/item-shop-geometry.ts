/*
 * Works out where the item shop's slots lie in the running game and how large a card must be to
 * fill one. A table holds measurements for known resolutions, `fitLayout` picks an entry and
 * adapts it to the actual window, and the result is divided by the size of one overlay unit. The
 * widget can then use the numbers directly as CSS lengths inside the scaled root.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import { fitLayout, gamePixelsPerUnit } from '../../frame/game-layout';

/** In the game's pixels: `shopCenterX` from its left edge to the middle of the slots, `gap` between two slots. */
const ITEM_SHOP_GEOMETRY = [
  { width: 1024, height: 768, shopCenterX: 452, gap: 9, itemSlotWidth: 158 },
  { width: 1152, height: 864, shopCenterX: 508, gap: 11, itemSlotWidth: 180 },
  { width: 1280, height: 720, shopCenterX: 584, gap: 9, itemSlotWidth: 152 },
  { width: 1280, height: 768, shopCenterX: 580, gap: 9, itemSlotWidth: 160 },
  { width: 1280, height: 800, shopCenterX: 578, gap: 9, itemSlotWidth: 167 },
  { width: 1280, height: 960, shopCenterX: 565, gap: 14, itemSlotWidth: 200 },
  { width: 1280, height: 1024, shopCenterX: 565, gap: 14, itemSlotWidth: 212 },
  { width: 1360, height: 768, shopCenterX: 620, gap: 9, itemSlotWidth: 160 },
  { width: 1366, height: 768, shopCenterX: 622, gap: 9, itemSlotWidth: 161 },
  { width: 1400, height: 1050, shopCenterX: 622, gap: 13, itemSlotWidth: 218 },
  { width: 1440, height: 900, shopCenterX: 649, gap: 13, itemSlotWidth: 187 },
  { width: 1600, height: 900, shopCenterX: 730, gap: 13, itemSlotWidth: 187 },
  { width: 1600, height: 1200, shopCenterX: 707, gap: 17, itemSlotWidth: 250 },
  { width: 1680, height: 1050, shopCenterX: 759, gap: 14, itemSlotWidth: 219 },
  { width: 1792, height: 1344, shopCenterX: 792, gap: 18, itemSlotWidth: 278 },
  { width: 1856, height: 1392, shopCenterX: 820, gap: 19, itemSlotWidth: 288 },
  { width: 1920, height: 1080, shopCenterX: 876, gap: 15, itemSlotWidth: 223 },
  { width: 1920, height: 1200, shopCenterX: 866, gap: 15, itemSlotWidth: 250 },
  { width: 1920, height: 1440, shopCenterX: 848, gap: 19, itemSlotWidth: 298 },
  { width: 2048, height: 1152, shopCenterX: 934, gap: 14, itemSlotWidth: 240 },
  { width: 2048, height: 1536, shopCenterX: 904, gap: 20, itemSlotWidth: 318 },
  { width: 2560, height: 1440, shopCenterX: 1165, gap: 19, itemSlotWidth: 298 },
  { width: 2560, height: 1600, shopCenterX: 1155, gap: 21, itemSlotWidth: 332 },
  { width: 3840, height: 2160, shopCenterX: 1750, gap: 21, itemSlotWidth: 423 },
];

/**
 * The width at which a card has scale 1. It has to change together with the card's styles, or
 * cards no longer match their slots.
 */
const CARD_DESIGN_WIDTH = 196;

/** In the units of the scaled root. */
export interface ItemShopGeometry {
  shopCenterX: number;
  gap: number;
  /**
   * The width of the whole slot; the widget draws the card itself somewhat narrower.
   */
  cardWidth: number;
  /** At which a card would fill its slot. */
  cardScale: number;
  bottomOffset: number;
}

export function getItemShopGeometry(
  overlayScale: number,
  screen: Nullable<GameResolution>,
): ItemShopGeometry | null {
  // Missing screen data and a unit of 0 both end in null, which also keeps the divisions below
  // from dividing by 0.
  const unit = screen && gamePixelsPerUnit(overlayScale, screen);
  if (!unit) return null;
  // `length` only scales, while `left` also accounts for a window wider than the entry's shape. At
  // 2560 × 1080 the values are those of 2560 × 1440 times 0.75: the gap is 19 × 0.75 = 14.25. The
  // centre is 1165 × 0.75 = 873.75 plus 320, half of the extra width, which makes 1193.75.
  const { entry, length, left } = fitLayout(ITEM_SHOP_GEOMETRY, screen);
  const cardWidth = length(entry.itemSlotWidth) / unit;
  // A slot of 223 units gives a card scale of 223 / 196, about 1.14. The bottom offset is divided
  // by the overlay's scale alone, so scaling the root cancels out: 2 units at scale 1, 1 unit at
  // scale 2.
  return {
    shopCenterX: left(entry.shopCenterX) / unit,
    gap: length(entry.gap) / unit,
    cardWidth,
    cardScale: cardWidth / CARD_DESIGN_WIDTH,
    bottomOffset: 2 / overlayScale,
  };
}
