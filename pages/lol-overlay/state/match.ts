// What several widgets need to know of the match. Data that one widget shows lies in its folder.

import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { GameClientSettings } from '@corvantile/game-lol/client/game-settings';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { type GeneralMatchData, WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { getLolOverlayDefaultState as snapshot, getLolOverlayGameBridge as bridge } from './bridge';
import { askForWidgetData } from './widget-data';

export const generalMatchData = createStore<GeneralMatchData | null>({
  first: () => (snapshot().generalMatchData as GeneralMatchData | undefined) ?? null,
  follow({ on, ask, set }) {
    on(WidgetDataEvent.generalMatchData, set);
    ask(() => askForWidgetData('generalMatchData'));
  },
});

export const useGeneralMatchData = () => useStore(generalMatchData);

export const useHasMatchData = () => useStore(generalMatchData, Boolean);

/** ARAM and its Mayhem variant have one lane, and so no roles and no averages to compare with. */
export const useIsAramLike = () =>
  useStore(
    generalMatchData,
    (data) => data?.queueType === GameQueueType.ARAM || data?.queueType === GameQueueType.ARAM_MAYHEM,
  );

/** The game's clock in whole seconds; 0 during the loading screen. It changes every second: select from it. */
export const gameTime = createStore<number>({
  first: () => snapshot().gameTime,
  follow: ({ on, set }) => void on(Event.LIVE_GAME_TIME_CHANGED, (time) => set(time.gameTime)),
});

export const useGameTimeStarted = () => useStore(gameTime, (seconds) => seconds > 1);

const gameSettings = createStore<Partial<GameClientSettings> | null>({
  first: () => null,
  follow: ({ ask }) =>
    ask(() => bridge().getLolSettingsData() as Promise<Partial<GameClientSettings> | null>),
});

/** The game's own settings: the size of its HUD, the side of its minimap. Null until read, or if unreadable. */
export const useGameSettings = () => useStore(gameSettings);
