import { DesktopWindowTypeElectron } from '../../common/types/desktop/desktop.types';
import { gameBridge, type GameBridgeKey } from './game-bridge';

/** What the bridge of a manifest-driven game lays over the desktop bridge, for its main and overlay pages. */
export interface NGFBridge {
  /** `initialPath` is the page to open first; an overlay never has one. */
  windowInitialize(
    game: string | null,
    windowType: DesktopWindowTypeElectron,
  ): Promise<{ token: string | null; initialPath: string | null }>;
  /** Which overlay document the game's manifest names, if any. */
  getOverlayDocumentSlug(): string | null;
}

export function ngfBridgeOf(game: string): GameBridgeKey<NGFBridge> {
  return gameBridge(game, [DesktopWindowTypeElectron.MAIN, DesktopWindowTypeElectron.OVERLAY]);
}
