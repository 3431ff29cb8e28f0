/*
 * Describes the game-independent windows as plain data keyed by `WindowKey`. The root window takes
 * its route, token and sizes from `webWindow`; the other two name local pages and state their own
 * sizes.
 */
import { DesktopWindowTypeElectron } from '../../common/types/desktop/desktop.types';
import { AppPath } from '../../common/types/url';
import type { WindowConfig } from './manifest.types';
import { webWindow } from './window-entries';
import { WindowToken } from './window-token';

/** The windows that belong to no game. Each game's keys stand beside its manifest. */
export const WindowKey = {
  CORV_WEB_ROOT: 'CORV_WEB_ROOT',
  ABOUT_WINDOW: 'ABOUT_WINDOW',
  CORV_DEBUG_OVERLAY: 'CORV_DEBUG_OVERLAY',
} as const;

export const COMMON_BRIDGE_SCRIPT = 'common/windows/preload.js';

/**
 * Used as size, minimum and maximum alike, which pins the window at 360 by 360 despite `resizable:
 * true`.
 */
const ABOUT_SIZE = { width: 360, height: 360 };

/**
 * The `Record` type makes a `WindowKey` without an entry a compile error. The root entry spreads
 * `webWindow` first, so its own `resizable: true` replaces the false from there.
 */
export const commonManifest: { windows: Record<keyof typeof WindowKey, WindowConfig> } = {
  windows: {
    [WindowKey.CORV_WEB_ROOT]: {
      ...webWindow(DesktopWindowTypeElectron.MAIN, AppPath.ONBOARDING_ROOT, WindowToken.WEB_ROOT_TOKEN),
      preload: COMMON_BRIDGE_SCRIPT,
      resizable: true,
    },
    [WindowKey.ABOUT_WINDOW]: {
      file: 'common/windows/about-window/index.html',
      resizable: true,
      size: ABOUT_SIZE,
      min_size: ABOUT_SIZE,
      max_size: ABOUT_SIZE,
    },
    [WindowKey.CORV_DEBUG_OVERLAY]: {
      type: DesktopWindowTypeElectron.OVERLAY,
      file: 'common/windows/debug-overlay/index.html',
      token: WindowToken.WEB_ROOT_TOKEN,
      resizable: true,
      size: { width: 1920, height: 1080 },
      min_size: { width: 1400, height: 700 },
    },
  },
};
