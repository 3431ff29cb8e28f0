import type { GameWindowInfo } from '@corvantile/corv-shared/desktop/types/game-window';

/** What a report of the game's window means for its overlays. */
export enum GameWindowState {
  IGNORE = 'IGNORE',
  OPENED = 'OPENED',
  RESOLUTION_CHANGET = 'RESOLUTION_CHANGET',
  /** Moved or (un)focused. Overlays move with the game by themselves. */
  UPDATED = 'UPDATED',
}

export function compareGameWindows(
  held: GameWindowInfo | null,
  reported: GameWindowInfo | null,
): GameWindowState {
  if (!reported) return GameWindowState.IGNORE;
  if (!held) return GameWindowState.OPENED;
  const isSameSize = held.size.width === reported.size.width && held.size.height === reported.size.height;
  // On a display of another scale the same pixels make another size for a page.
  return isSameSize && held.dpiScale === reported.dpiScale
    ? GameWindowState.UPDATED
    : GameWindowState.RESOLUTION_CHANGET;
}
