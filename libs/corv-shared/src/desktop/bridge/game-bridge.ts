import type { Remote } from '@corvantile/framework/bridge/remote';
import type { DesktopWindowTypeElectron } from '../../common/types/desktop/desktop.types';
import type { DesktopBridge, PageGlobals } from './page-globals';

/** Names a game's bridge and carries its contract, for the main process that binds it and the page that opens it. */
export interface GameBridgeKey<Contract extends object = object> {
  readonly game: string;
  readonly windowTypes: readonly DesktopWindowTypeElectron[];
  /** Exists in the types only. */
  readonly __contract: Contract;
}

/** The desktop bridge with a game's contract laid over it. The event bus is always the page's own. */
export type GameBridge<Contract> = Omit<DesktopBridge, Exclude<keyof Remote<Contract>, 'eventBus'>> &
  Omit<Remote<Contract>, 'eventBus'>;

/** The contract is written as the main process implements it: operations, and services that have operations. */
export function gameBridge<Contract extends object>(
  game: string,
  windowTypes: readonly DesktopWindowTypeElectron[],
): GameBridgeKey<Contract> {
  return { game, windowTypes } as GameBridgeKey<Contract>;
}

/** The page stands still until the main process has answered, so open a bridge once and keep it. */
export function openGameBridge<Contract extends object>(
  desktop: PageGlobals['__DESKTOP__BRIDGE__'],
  key: GameBridgeKey<Contract>,
): GameBridge<Contract> {
  return desktop.getGameBridge(key.game) as unknown as GameBridge<Contract>;
}
