import { cachedGameBridge, createSnapshot } from '@corvantile/corv-shared/desktop/bridge/page-bridge';
import { TFT_OVERLAY_BRIDGE, type TftOverlayBridgeDefaultSerializableState } from './overlay/overlay-bridge';

const overlaySnapshot = createSnapshot<TftOverlayBridgeDefaultSerializableState>('TFT');

export const getDesktopTftOverlayBridgeElectron = cachedGameBridge(TFT_OVERLAY_BRIDGE);

/** An overlay page awaits this before it draws. */
export async function initDesktopTftOverlayBridgeElectron(): Promise<void> {
  await overlaySnapshot.load(getDesktopTftOverlayBridgeElectron());
}

export function getTftOverlayBridgeElectronDefaultSerializableState(): TftOverlayBridgeDefaultSerializableState {
  return overlaySnapshot.get();
}
