import { getConfig } from '../../common/utils/config/config';
import { getDesktopBridgeElectron } from '../../common/utils/desktop-bridge';
import { type GameBridge, type GameBridgeKey, openGameBridge } from './game-bridge';

/** The accessor of a page's game bridge. It asks the main process once, since the page stands still meanwhile. */
export function cachedGameBridge<Contract extends object>(
  key: GameBridgeKey<Contract>,
): () => GameBridge<Contract> {
  let bridge: GameBridge<Contract> | undefined;
  return () => (bridge ??= openGameBridge(getDesktopBridgeElectron(), key));
}

/** The main process's state as it was at the page's start: the first value of every store. */
export interface Snapshot<State> {
  load(bridge: { getDefaultSerializableState?(): Promise<State> } | undefined): Promise<void>;
  isLoaded(): boolean;
  get(): State;
}

export function createSnapshot<State>(gameName: 'LoL' | 'TFT'): Snapshot<State> {
  let state: State | undefined;
  return {
    async load(bridge) {
      state = await bridge?.getDefaultSerializableState?.();
    },
    isLoaded: () => state !== undefined,
    get() {
      if (!getConfig().IS_ELECTRON_DESKTOP) {
        throw new Error(
          `Looks like you're attempting to use ${gameName} bridge default state outside the electron desktop app.`,
        );
      }
      if (state) return state;
      throw new Error(
        'Bridge default state is not available. Make sure the window was created with the default state.',
      );
    },
  };
}
