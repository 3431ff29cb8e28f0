import type { GameBridgeKey } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import type { SchemeHandler } from '@corvantile/platform/runtime/web.types';

/** The main process's end of the window bridge: it answers what bridge scripts ask and watches their pages. */
export interface WindowsBridgeService {
  /**
   * Sets what `getGameBridge(game)` gives the key's windows; without a bridge, removes it. Pages get all its
   * functions and the methods of every object that it holds, whether or not the contract names them.
   */
  bootstrapWindowBridge<Contract extends object>(
    key: GameBridgeKey<Contract>,
    bridge?: NoInfer<Contract>,
  ): void;
  /** By `<game>-<window type>`. */
  readonly gameBridges: ReadonlyMap<string, object>;
  /** Sets who answers `app://<game>/…`. */
  bootstrapWindowProtocol(game: string, handler: SchemeHandler): void;
}
