// The game's content: champions, abilities, items, runes and spells.

import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import type { StaticMatchData } from '@corvantile/game-lol/overlay/widget-data';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { getLolOverlayGameBridge as bridge } from './bridge';

/**
 * Starts at null and not from the page's first snapshot, so readers must cope with null until an
 * event or the bridge's answer fills it. That answer may itself be null.
 */
export const staticMatchData = createStore<StaticMatchData | null>({
  first: () => null,
  follow({ on, ask, set }) {
    on(Event.STATIC_DATA_CHANGED_ELECTRON, set);
    ask(() => bridge().getStaticMatchData() as Promise<StaticMatchData | null>);
  },
});

export const useStaticMatchData = () => useStore(staticMatchData);
