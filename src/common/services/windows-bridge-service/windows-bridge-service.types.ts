import type { SchemeHandler } from '@corvantile/platform/runtime/web.types';

/** The main process's end of the window bridge: it answers what bridge scripts ask and watches their pages. */
export interface WindowsBridgeService {
  /**
   * Sets what `getGameBridge(game)` gives the windows of one type; without a bridge, removes it. Pages get its
   * functions and the methods of every object that it holds.
   */
  bootstrapWindowBridge(game: string, windowType: string, bridge?: object): void;
  /** Sets who answers `app://<game>/…`. */
  bootstrapWindowProtocol(game: string, handler: SchemeHandler): void;
}
