// Places are stored in the display's pixels, so that a widget stays where it is when the display's scale changes.

import type { Point } from '@corvantile/framework/geometry';
import type { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { settingsStore, useSetting } from '@corvantile/kit/store/settings';

export type PositionKey = typeof LolSettingsKey.LOL_OVERLAY_GOLD_DIFFERENCE_WIDGET_POS;

/** In the page's pixels. Nothing when the widget was never dragged, or the stored value is damaged. */
export function useSavedWidgetPosition(key: PositionKey, ratio: number): Point | undefined {
  const { x, y } = useSetting(key) ?? {};
  return typeof x === 'number' && typeof y === 'number' ? { x: x / ratio, y: y / ratio } : undefined;
}

export function useSaveWidgetPosition(key: PositionKey, ratio: number): (position: Point) => void {
  return ({ x, y }) => {
    settingsStore
      .set(key, { x: Math.round(x * ratio), y: Math.round(y * ratio) })
      .catch((error: unknown) => console.error('Failed to save widget position:', error));
  };
}
