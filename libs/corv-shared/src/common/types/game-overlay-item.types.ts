import type { EnumValue } from '../utils/enums';

/** An item's own word on its in-game notification; without one, its item type decides. */
export const GameOverlayNotification = {
  FORCE_SHOW: 'force-show',
  FORCE_HIDE: 'force-hide',
} as const;
export type GameOverlayNotification = EnumValue<typeof GameOverlayNotification>;
