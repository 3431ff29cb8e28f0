import { cachedGameBridge, createSnapshot } from '@corvantile/corv-shared/desktop/bridge/page-bridge';
import type { Received } from '@corvantile/framework/bridge/remote';
import { TFT_DESKTOP_BRIDGE } from './desktop-bridge';
import { TFT_OVERLAY_BRIDGE, type TftOverlayBridgeDefaultSerializableState } from './overlay/overlay-bridge';

export type TftOverlaySnapshot = Received<TftOverlayBridgeDefaultSerializableState>;

const overlaySnapshot = createSnapshot<TftOverlaySnapshot>('TFT');

export const getDesktopTftOverlayBridgeElectron = cachedGameBridge(TFT_OVERLAY_BRIDGE);

/** An overlay page awaits this before it draws. */
export async function initDesktopTftOverlayBridgeElectron(): Promise<void> {
  await overlaySnapshot.load(getDesktopTftOverlayBridgeElectron());
}

export function getTftOverlayBridgeElectronDefaultSerializableState(): TftOverlaySnapshot {
  return overlaySnapshot.get();
}

export const getTftWebBridgeElectron = cachedGameBridge(TFT_DESKTOP_BRIDGE);
