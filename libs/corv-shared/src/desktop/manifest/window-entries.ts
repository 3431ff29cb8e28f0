import { DesktopWindowTypeElectron } from '../../common/types/desktop/desktop.types';
import type { WindowConfig } from './manifest.types';
import type { WindowToken } from './window-token';

/** A desktop window that shows a route of the web app. */
export function webWindow(type: DesktopWindowTypeElectron, route: string, token: WindowToken): WindowConfig {
  return {
    type,
    URL: route,
    token,
    resizable: false,
    size: { width: 1540, height: 800 },
    min_size: { width: 1400, height: 700 },
  };
}

/** It starts small: its game's overlay controller gives it its place and size. */
export function localOverlayWindow(file: string): WindowConfig {
  const size = { width: 100, height: 100 };
  return { type: DesktopWindowTypeElectron.OVERLAY, file, resizable: true, size, min_size: size };
}
