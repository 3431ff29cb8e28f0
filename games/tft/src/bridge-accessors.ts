// Where a page takes its TFT bridge and its first snapshot from. The window's type decides which bridge it gets.

import { getConfig } from '@corvantile/corv-shared/common/utils/config/config';
import { isOverlayWindowElectron } from '@corvantile/corv-shared/common/utils/overlay';
import { cachedGameBridge, createSnapshot } from '@corvantile/corv-shared/desktop/bridge/page-bridge';
import type { Received } from '@corvantile/framework/bridge/remote';
import { TFT_DESKTOP_BRIDGE, type TftDesktopBridgeDefaultSerializableState } from './desktop-bridge';
import { TFT_OVERLAY_BRIDGE, type TftOverlayBridgeDefaultSerializableState } from './overlay/overlay-bridge';

// @unused
export { getDesktopBridge as tftDesktopBridge } from '@corvantile/corv-shared/common/utils/desktop-bridge';

export type TftOverlaySnapshot = Received<TftOverlayBridgeDefaultSerializableState>;
export type TftWebSnapshot = Received<TftDesktopBridgeDefaultSerializableState>;

/**
 * Both start unloaded and last as long as the page's module. They are kept apart so that a getter
 * can tell which kind of window filled them.
 */
const overlaySnapshot = createSnapshot<TftOverlaySnapshot>('TFT');
const webSnapshot = createSnapshot<TftWebSnapshot>('TFT');

export const getDesktopTftOverlayBridgeElectron = cachedGameBridge(TFT_OVERLAY_BRIDGE);

/** An overlay page awaits this before it draws. */
export async function initDesktopTftOverlayBridgeElectron(): Promise<void> {
  await overlaySnapshot.load(getDesktopTftOverlayBridgeElectron());
}

export function getTftOverlayBridgeElectronDefaultSerializableState(): TftOverlaySnapshot {
  return overlaySnapshot.get();
}

export const getTftWebBridgeElectron = cachedGameBridge(TFT_DESKTOP_BRIDGE);

// @unused
export async function initTftWebBridgeElectron(): Promise<ReturnType<typeof getTftWebBridgeElectron>> {
  const bridge = getTftWebBridgeElectron();
  // Checked before the load, so a refused call leaves the web snapshot empty and the common getter
  // can't pick it up in an overlay.
  if ('getDefaultSerializableState' in bridge && isOverlayWindowElectron()) {
    throw new Error(
      'initTftDesktopBridgeElectron should not be called in overlay context. Use initDesktopTftOverlayBridgeElectron instead.',
    );
  }
  await webSnapshot.load(bridge);
  return bridge;
}

// @unused
export function getTftWebBridgeElectronDefaultSerializableState(): TftWebSnapshot {
  // Read before the window check, so a snapshot that was never loaded fails with the error of
  // `get` itself, even in an overlay window.
  const snapshot = webSnapshot.get();
  if (isOverlayWindowElectron())
    throw new Error('2Bridge default state is not available for overlay window type.');
  return snapshot;
}

/** For code that runs in both kinds of window. */
// @unused
export function getTftCommonBridgeElectronDefaultSerializableState(): Omit<TftWebSnapshot, 'settings'> {
  if (!getConfig().IS_ELECTRON_DESKTOP) {
    throw new Error(
      "Looks like you're attempting to use TFT bridge common default state outside the electron desktop app.",
    );
  }
  // `find` takes the first loaded one, the web snapshot before the overlay's. In an overlay window
  // the web one is normally unloaded, so the search goes on to the second; with neither loaded it
  // gives undefined and the call throws.
  const snapshot = [webSnapshot, overlaySnapshot].find((candidate) => candidate.isLoaded());
  if (!snapshot)
    throw new Error('Bridge Common default state is not available. Make sure it was initialized.');
  // Returned whole: `settings` is hidden by the return type and not removed from the object.
  return snapshot.get();
}
