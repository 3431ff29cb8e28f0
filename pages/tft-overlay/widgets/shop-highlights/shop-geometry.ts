import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import { fitLayout, gamePixelsPerUnit } from '../../frame/game-layout';
import { calcOverlayScale } from '../../frame/overlay-scale';

/**
 * In the game's pixels: `x` from its left edge to the first card, `y` from its bottom edge to the cards' top,
 * `gap` from one card's left edge to the next one's.
 */
const SHOP_CARDS_GEOMETRY = [
  { width: 1024, height: 768, x: 172, y: 108, gap: 142, cardWidth: 135 },
  { width: 1152, height: 864, x: 193, y: 122, gap: 160, cardWidth: 152 },
  { width: 1280, height: 720, x: 320, y: 101, gap: 134, cardWidth: 128 },
  { width: 1280, height: 960, x: 204, y: 135, gap: 183, cardWidth: 169 },
  { width: 1280, height: 1024, x: 204, y: 138, gap: 183, cardWidth: 173 },
  { width: 1366, height: 768, x: 342, y: 108, gap: 142, cardWidth: 136 },
  { width: 1400, height: 1050, x: 235, y: 147, gap: 195, cardWidth: 184 },
  { width: 1440, height: 1080, x: 242, y: 151, gap: 200, cardWidth: 189 },
  { width: 1600, height: 900, x: 401, y: 127, gap: 167, cardWidth: 159 },
  { width: 1600, height: 1024, x: 346, y: 144, gap: 189, cardWidth: 180 },
  { width: 1600, height: 1200, x: 268, y: 168, gap: 223, cardWidth: 212 },
  { width: 1680, height: 1050, x: 404, y: 139, gap: 183, cardWidth: 173 },
  { width: 1920, height: 1080, x: 480, y: 151, gap: 201, cardWidth: 190 },
  { width: 1920, height: 1200, x: 428, y: 168, gap: 223, cardWidth: 212 },
  { width: 1920, height: 1440, x: 379, y: 184, gap: 243, cardWidth: 231 },
  { width: 2048, height: 1536, x: 351, y: 213, gap: 282, cardWidth: 268 },
  { width: 2560, height: 1440, x: 643, y: 202, gap: 267, cardWidth: 252 },
  { width: 2560, height: 1600, x: 571, y: 225, gap: 298, cardWidth: 282 },
  { width: 3440, height: 1440, x: 1050, y: 198, gap: 267, cardWidth: 270 },
  { width: 3822, height: 2063, x: 997, y: 290, gap: 385, cardWidth: 364 },
  { width: 3840, height: 2160, x: 962, y: 302, gap: 402, cardWidth: 381 },
];

const PLAQUE_SIZE = 44;
/** From a plaque to the right edge of its card. */
const PLAQUE_INSET = 16;

/** In the units of the scaled root. The offsets lead from its bottom left corner to the first plaque's. */
export interface ShopHighlightGeometry {
  highlightPlaqueSize: number;
  xOffset: number;
  yOffset: number;
  /** Between two plaques. */
  gap: number;
  logoScale: number;
}

export const calcResolutionScale = (width: number, height: number) => calcOverlayScale({ width, height }, 1);

export function getShopHighlightGeometry(
  overlayScale: number,
  screen: Nullable<GameResolution>,
): ShopHighlightGeometry | null {
  const unit = screen && gamePixelsPerUnit(overlayScale, screen);
  if (!unit) return null;
  const { entry, length, left } = fitLayout(SHOP_CARDS_GEOMETRY, screen);
  const plaque = PLAQUE_SIZE * calcResolutionScale(screen.width, screen.height);
  return {
    highlightPlaqueSize: plaque / unit,
    xOffset: (left(entry.x) + length(entry.cardWidth) - PLAQUE_INSET - plaque) / unit,
    yOffset: (length(entry.y) - plaque) / unit,
    gap: (length(entry.gap) - plaque) / unit,
    logoScale: calcResolutionScale(screen.logicalWidth, screen.logicalHeight) / unit,
  };
}
