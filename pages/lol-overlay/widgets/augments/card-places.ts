// Where our three cards lie above the game's. The game doesn't tell: the figures were measured on its screens.

import type { Size } from '@corvantile/framework/geometry';

export interface CardPlaces {
  /** The middle of each card, from the left. */
  centers: [number, number, number];
  y: number;
  /** Which line of a card lies at `y`, and stays there when the card is scaled. */
  anchor: 'center' | 'top';
  scale: number;
}

export const ARENA_CARD_WIDTH = 133;

export function computeArenaAugmentCardsPlacement({ width, height }: Size): CardPlaces {
  const rowWidth = Math.round(
    0.0056868998530309805 * width + 0.9461809403290773 * height - 1.2823677542703535,
  );
  const cardWidth = Math.round(
    0.0024502019800237743 * width + 0.2960457036011123 * height - 1.425066514262312,
  );
  const first = (width - rowWidth + cardWidth) / 2;
  return {
    centers: [first, width / 2, width - first],
    y: 0.11 * height,
    anchor: 'center',
    // Half as wide as the game's card.
    scale: cardWidth / 2 / ARENA_CARD_WIDTH,
  };
}

const MAYHEM_CARD_WIDTH_BY_HEIGHT = 0.2935;

export function computeMayhemAugmentsTransform({ width, height }: Size): CardPlaces {
  const spacing = 0.3407 * height;
  const center = width / 2 + 0.0056 * height;
  const scale = (MAYHEM_CARD_WIDTH_BY_HEIGHT * height) / 354;
  return {
    centers: [center - spacing, center, center + spacing],
    y: 0.1787 * height - 90 * scale,
    anchor: 'top',
    scale,
  };
}

/** The right edge of the game's own three cards. */
export function mayhemOfferRight(screen: Size): number {
  return (
    computeMayhemAugmentsTransform(screen).centers[2] + (MAYHEM_CARD_WIDTH_BY_HEIGHT * screen.height) / 2
  );
}
