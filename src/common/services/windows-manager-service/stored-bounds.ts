import type { Rect } from '@corvantile/framework/geometry';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import type { StoreService } from '../store-service/store-service.types';
import { isSizeWithinDpiRoundingTolerance } from './windows-manager-service.utils';

export const MAIN_WINDOW_PLACED_BY_USER_STORE_KEY = 'main-window-placed-by-user';

/** In the local store, under the key that the window was created with. The rectangle is its normal one. */
export interface StoredWindowBounds extends Rect {
  isMaximized: boolean;
  isMinimized: boolean;
}

/** A record that cannot place a window counts as none, or that window would never open again. */
export function readStoredBounds(store: StoreService, key: string): StoredWindowBounds | undefined {
  const stored = store.get<StoredWindowBounds>(key);
  const isUsable = stored && [stored.x, stored.y, stored.width, stored.height].every(Number.isFinite);
  return isUsable ? stored : undefined;
}

export function applyStoredBounds(window: AppWindow, stored: StoredWindowBounds): void {
  const { width, height } = stored;
  // A window made on a display of another scale comes out in the wrong size.
  if (!isSizeWithinDpiRoundingTolerance(window.getBounds(), stored)) window.setBounds({ width, height });
  if (stored.isMaximized) window.maximize();
  if (stored.isMinimized) window.minimize();
}

export function keepBoundsStored(store: StoreService, key: string, window: AppWindow): void {
  const save = () => {
    if (window.isDestroyed()) return;
    const stored = readStoredBounds(store, key);
    const normal = window.getNormalBounds();
    // Otherwise rounding would grow the window a little with every start.
    const size = stored && isSizeWithinDpiRoundingTolerance(normal, stored) ? stored : normal;
    store.set(key, {
      x: normal.x,
      y: normal.y,
      width: size.width,
      height: size.height,
      isMaximized: window.isMaximized(),
      isMinimized: window.isMinimized(),
    } satisfies StoredWindowBounds);
  };
  for (const change of ['move', 'resize', 'close'] as const) window.on(change, save);
}

export function notePlacementByUser(store: StoreService, window: AppWindow): void {
  for (const gesture of ['will-move', 'will-resize'] as const) {
    window.once(gesture, () => store.set(MAIN_WINDOW_PLACED_BY_USER_STORE_KEY, true));
  }
}
