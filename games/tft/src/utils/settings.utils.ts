/** No scale has been chosen yet; the overlay derives one from the game's size and stores it. */
export const DEFAULT_TFT_OVERLAY_SCALE = -1;
