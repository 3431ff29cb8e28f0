import { cachedGameBridge, createSnapshot } from '@corvantile/corv-shared/desktop/bridge/page-bridge';
import type { Received } from '@corvantile/framework/bridge/remote';
import {
  LOL_OVERLAY_BRIDGE,
  type LolOverlayBridgeDefaultSerializableState,
} from '@corvantile/game-lol/overlay/overlay-bridge';

export const getLolOverlayGameBridge = cachedGameBridge(LOL_OVERLAY_BRIDGE);

const snapshot = createSnapshot<Received<LolOverlayBridgeDefaultSerializableState>>('LoL');

export const loadLolOverlayDefaultState = () => snapshot.load(getLolOverlayGameBridge());

/** The main process's state at the page's start: the first value of every store. */
export const getLolOverlayDefaultState = () => snapshot.get().overlayService;
