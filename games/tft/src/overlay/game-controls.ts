// What the game wants the player to click. It sizes its controls by its height, and keeps them in the middle.

import type { Size } from '@corvantile/framework/geometry';

/** The height at which the lengths below were measured. */
const MEASURED_HEIGHT = 1080;
/** From the middle to the left edge of "Buy XP" and "Refresh", and from the bottom to their top. */
const SHOP = { halfWidth: 692, height: 155 };
/** The items that it sometimes offers in the shop's place are taller. */
const ITEM_OFFER_HEIGHT = 218;
/** From the middle to the left edge of the bench above it. */
const BENCH_HALF_WIDTH = 535;
/** From the middle to just beyond the first of the three augment cards. */
const AUGMENT_CARDS_HALF_WIDTH = 628;

/** How many times larger than at 1080p the game draws its controls. */
export const controlsScaleIn = ({ height }: Pick<Size, 'height'>) => height / MEASURED_HEIGHT;

/** The room at the left of the shop with its buttons, and the shop's height. */
export function shopIn(game: Size, hasItemOffer = false): { left: number; height: number } {
  const height = hasItemOffer ? ITEM_OFFER_HEIGHT : SHOP.height;
  return { left: leftOf(SHOP.halfWidth, game), height: height * controlsScaleIn(game) };
}

/** The room at the left of the champions that wait to be moved or sold. */
export const roomBesideBench = (game: Size) => leftOf(BENCH_HALF_WIDTH, game);

/** The room at the left of the augments that it offers. */
export const roomBesideAugmentCards = (game: Size) => leftOf(AUGMENT_CARDS_HALF_WIDTH, game);

const leftOf = (halfWidth: number, game: Size) =>
  Math.max(0, game.width / 2 - halfWidth * controlsScaleIn(game));
