// While the game offers augments, no hint may grow over the game's three cards: it would take their clicks.

import type { Size } from '@corvantile/framework/geometry';
import type { CSSProperties } from 'react';
import { useTftOverlayWindowDimensionsElectron } from '../state/layout';
import { useAugmentOffer } from '../state/match';
import { calcOverlayScale, useOverlayScale } from './overlay-scale';

// The game sizes its cards by its height, and keeps them in the middle.
const cardsScaleIn = ({ height }: Size) => height / 1080;
/** From the middle to just beyond the first card. */
const HALF_WIDTH = 628;

/** For the row above the cards. At their own scale, each of its three stands right over the one that it is about. */
export function useStyleAboveAugmentCards(): CSSProperties {
  const scale = useScaleUpTo(cardsScaleIn);
  return { scale, transformOrigin: 'top center' };
}

/** For a panel of that width in the top left corner. At its normal size it ends above the cards. */
export function useStyleBesideAugmentCards(panelWidth: number): CSSProperties {
  const scale = useScaleUpTo((game) => {
    const room = game.width / 2 - HALF_WIDTH * cardsScaleIn(game);
    return Math.max(room / panelWidth, calcOverlayScale(game, 1));
  });
  return { scale, transformOrigin: 'top left' };
}

/** The factor that takes back what the window's scale has above the limit. */
function useScaleUpTo(limitIn: (game: Size) => number): number {
  const scale = useOverlayScale();
  const { overlaySize } = useTftOverlayWindowDimensionsElectron();
  const hasOffer = useAugmentOffer().names.some(Boolean);
  return hasOffer && overlaySize && scale > 0 ? Math.min(1, limitIn(overlaySize) / scale) : 1;
}
