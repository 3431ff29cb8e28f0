// While the game offers augments, no hint may grow over the game's three cards: it would take their clicks.

import type { Size } from '@corvantile/framework/geometry';
import { controlsScaleIn, roomBesideAugmentCards } from '@corvantile/game-tft/overlay/game-controls';
import type { CSSProperties } from 'react';
import { useTftOverlayWindowDimensions } from '../state/layout';
import { useAugmentOffer } from '../state/match';
import { calcOverlayScale, useOverlayScale } from './overlay-scale';
import { PANEL_WIDTH } from './room';

/**
 * For our row of three cards, each right above the game's card that it is about. Ours are never larger than the game's.
 * Where they are smaller, `--spread` tells how much further apart they have to stand.
 */
export function useStyleAboveAugmentCards(): CSSProperties {
  const scale = useScaleUpTo(controlsScaleIn);
  const drawn = useOverlayScale() * scale;
  const { overlaySize } = useTftOverlayWindowDimensions();
  const spread = overlaySize && drawn > 0 ? controlsScaleIn(overlaySize) / drawn : 1;
  return { scale, transformOrigin: 'top center', transform: 'none', '--spread': spread } as CSSProperties;
}

/** For a panel of that width at the left edge. At its normal size it ends beside the cards. */
export function useStyleBesideAugmentCards(panelWidth: number, corner = 'top left'): CSSProperties {
  const scale = useScaleUpTo((game) =>
    Math.max(roomBesideAugmentCards(game) / panelWidth, calcOverlayScale(game, 1)),
  );
  return { scale, transformOrigin: corner };
}

/** For the panels that the menu opens. */
export const useMenuPanelStyle = () => useStyleBesideAugmentCards(PANEL_WIDTH, 'bottom left');

/** The factor that takes back what the window's scale has above the limit. */
function useScaleUpTo(limitIn: (game: Size) => number): number {
  const scale = useOverlayScale();
  const { overlaySize } = useTftOverlayWindowDimensions();
  const hasOffer = useAugmentOffer().names.some(Boolean);
  return hasOffer && overlaySize && scale > 0 ? Math.min(1, limitIn(overlaySize) / scale) : 1;
}
