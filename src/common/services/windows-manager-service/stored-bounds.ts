import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { Rect } from '@corvantile/framework/geometry';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import type { StoreService } from '../store-service/store-service.types';
import type { WindowsContext } from './windows-context';
import { isSizeWithinDpiRoundingTolerance } from './windows-manager-service.utils';

export const MAIN_WINDOW_PLACED_BY_USER_STORE_KEY = 'main-window-placed-by-user';

/** In the local store, under the window's key. The rectangle is its normal one. */
export interface StoredWindowBounds extends Rect {
  isMaximized: boolean;
  isMinimized: boolean;
}

/** A record that cannot place a window counts as none, or that window would never open again. */
function readStoredBounds(store: StoreService, key: string): StoredWindowBounds | undefined {
  const stored = store.get<StoredWindowBounds>(key);
  const isUsable = stored && [stored.x, stored.y, stored.width, stored.height].every(Number.isFinite);
  return isUsable ? stored : undefined;
}

type Records = Pick<WindowsContext, 'store' | 'manifests'>;

/** The main window is one window under many keys, and its place is kept under all of them. */
function recordKeysOf({ manifests }: Records, key: string): string[] {
  const gameKeys = Array.from(manifests.manifestsByGame.values(), ({ mainWindow }) => mainWindow);
  const mainKeys = [...gameKeys, WindowKey.CORV_WEB_ROOT].filter((name) => manifests.isWindowKey(name));
  return mainKeys.includes(key) ? [key, ...mainKeys] : [key];
}

/** Another key's record serves a new game, and whoever comes from a version in which each key had its own. */
export function findStoredBounds(records: Records, key: string): StoredWindowBounds | undefined {
  const keys = recordKeysOf(records, key);
  return keys.map((candidate) => readStoredBounds(records.store, candidate)).find(Boolean);
}

export function applyStoredBounds(window: AppWindow, stored: StoredWindowBounds): void {
  const { width, height } = stored;
  // A window made on a display of another scale comes out in the wrong size.
  if (!isSizeWithinDpiRoundingTolerance(window.getBounds(), stored)) window.setBounds({ width, height });
  if (stored.isMaximized) window.maximize();
  if (stored.isMinimized) window.minimize();
}

export function keepBoundsStored(
  records: Records & Pick<WindowsContext, 'displaced'>,
  key: string,
  window: AppWindow,
): void {
  const save = () => {
    if (window.isDestroyed()) return;
    const stored = findStoredBounds(records, key);
    const normal = records.displaced.homeOf(window);
    // Otherwise rounding would grow the window a little with every start.
    const size = stored && isSizeWithinDpiRoundingTolerance(normal, stored) ? stored : normal;
    const bounds: StoredWindowBounds = {
      x: normal.x,
      y: normal.y,
      width: size.width,
      height: size.height,
      isMaximized: window.isMaximized(),
      isMinimized: window.isMinimized(),
    };
    for (const name of recordKeysOf(records, key)) records.store.set(name, bounds);
  };
  for (const change of ['move', 'resize', 'close'] as const) window.on(change, save);
}

export function notePlacementByUser(store: StoreService, window: AppWindow): void {
  for (const gesture of ['will-move', 'will-resize'] as const) {
    window.once(gesture, () => store.set(MAIN_WINDOW_PLACED_BY_USER_STORE_KEY, true));
  }
}
