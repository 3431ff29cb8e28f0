import type { EnumValue } from '../utils/enums';

/** Whether an item's notification shows in the game. Where the item doesn't say, its type decides. */
export const GameOverlayNotification = {
  FORCE_SHOW: 'force-show',
  FORCE_HIDE: 'force-hide',
} as const;
export type GameOverlayNotification = EnumValue<typeof GameOverlayNotification>;
