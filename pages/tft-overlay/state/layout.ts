// The size of the game's window, and where the widgets stand in it.

import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import {
  translateToRelativePos,
  type WidgetPlacement,
} from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import type { DisplaysData } from '@corvantile/corv-shared/desktop/types/display';
import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type {
  TftOverlayWindowDimensions,
  TftWidgetPositions,
} from '@corvantile/game-tft/overlay/overlay-state';
import { type PlacedTftWidgetName, TFT_WIDGETS } from '@corvantile/game-tft/overlay/widgets';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { bridge, followedStore, refetchedStore, snapshot } from './bridge';

const dimensions = followedStore<TftOverlayWindowDimensions>({
  first: () => snapshot().dimensionsService.overlayWindowDimensions,
  getter: () => bridge().dimensionsService.getOverlayWindowDimensions(),
  event: Event.TFT_OVERLAY_SIZE_CHANGED,
});

export const useTftOverlayWindowDimensions = () => useStore(dimensions);

const gameScreen = refetchedStore<GameResolution | null>({
  first: () => null,
  getter: async () => (await bridge().dimensionsService.getGameScreenInfo()) ?? undefined,
  event: Event.TFT_OVERLAY_SIZE_CHANGED,
  logAs: 'getGameScreenInfo',
});

/** The game's window in physical and in logical pixels. */
export const useGameScreenInfo = () => useStore(gameScreen);

/** Fractions of the game's window, measured from each widget's corner. */
export const widgetPositions = followedStore<TftWidgetPositions>({
  first: () => snapshot().dimensionsService.widgetPositions,
  getter: () => bridge().dimensionsService.getWidgetPositions(),
  event: Event.TFT_WIDGET_POSITIONS_CHANGED,
});

/** The stored place as CSS offsets. Another widget's move draws nothing anew here. */
export const useWidgetPlace = (name: PlacedTftWidgetName): WidgetPlacement =>
  useStore(widgetPositions, (all) => translateToRelativePos(TFT_WIDGETS[name].place.corner, all[name]));

const displays = createStore<DisplaysData | null>({
  first: () => snapshot().displayService.displaysData ?? null,
  follow: ({ ask }) =>
    ask(
      () => bridge().displayService.getData(),
      (error) => Logger.error('Failed to get display data', error),
    ),
});

/** The player's monitors, as they were when the page started. */
export const useTftDisplaysData = () => useStore(displays);
