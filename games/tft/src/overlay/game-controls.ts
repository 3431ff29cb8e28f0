// What the game wants the player to click. It sizes its controls by its height, and keeps them in the middle.

import type { Size } from '@corvantile/framework/geometry';

/** The height at which the lengths below were measured. */
const MEASURED_HEIGHT = 1080;
/** From the middle to the left edge of "Buy XP" and "Refresh", and from the bottom to their top. */
const SHOP = { halfWidth: 692, height: 155 };

/** How many times larger than at 1080p the game draws its controls. */
export const controlsScaleIn = ({ height }: Pick<Size, 'height'>) => height / MEASURED_HEIGHT;

/** The room at the left of the shop with its buttons, and the shop's height. */
export function shopIn(game: Size): { left: number; height: number } {
  const scale = controlsScaleIn(game);
  return { left: Math.max(0, game.width / 2 - SHOP.halfWidth * scale), height: SHOP.height * scale };
}
