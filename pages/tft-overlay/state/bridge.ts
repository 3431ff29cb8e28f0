import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import type { EventKey } from '@corvantile/framework/keys';
import { createStore, type Store } from '@corvantile/kit/store/store';

export {
  getDesktopTftOverlayBridgeElectron as bridge,
  getTftOverlayBridgeElectronDefaultSerializableState as snapshot,
} from '@corvantile/game-tft/bridge-accessors';

interface Source<Value> {
  first(): Value;
  getter(): Promise<Value | undefined>;
  /** Names the getter in the log when it fails. Other failures pass in silence. */
  logAs?: string;
}

/** A value that is asked for once, and then replaced by the payload of each `event`. */
export function followedStore<Value>(
  source: Source<Value> & { event: EventKey<[NoInfer<Value>]> },
): Store<Value> {
  return createStore({
    first: source.first,
    follow({ on, ask, set }) {
      on(source.event, set);
      ask(source.getter, logFailure(source));
    },
  });
}

/** A value that is asked for again after each `event`. */
export function refetchedStore<Value>(
  source: Source<Value> & { event: EventKey; isLarge?: boolean },
): Store<Value> {
  return createStore({
    first: source.first,
    isLarge: source.isLarge,
    follow({ on, ask }) {
      const fetch = () => ask(source.getter, logFailure(source));
      on(source.event, fetch);
      fetch();
    },
  });
}

function logFailure({ logAs }: Source<unknown>) {
  return (error: unknown) => {
    if (logAs) Logger.error(`Something went wrong during ${logAs}: ${(error as Error).message}`);
  };
}
