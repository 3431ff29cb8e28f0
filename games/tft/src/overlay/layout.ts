import type { WidgetPlacement } from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import type { Rect, Size } from '@corvantile/framework/geometry';
import type { TftOverlayWidgetNameElectron } from './widgets';

/** In logical pixels. Until the game's window is known there is no size, and the bounds are all 0. */
export interface TftOverlayWindowDimensions {
  overlaySize?: Size | null;
  overlayBounds: Rect;
}

export type TftGameScreenInfo = GameResolution;

/** CSS offsets. The levelling widget is missing: the page places it from its raw position. */
export interface TftWidgetPositionsMap {
  mainMenuWidgetPos: WidgetPlacement;
  teamCompsWidgetPos: WidgetPlacement;
  notificationsWidgetPos: WidgetPlacement;
  recommendedItemsWidgetPos: WidgetPlacement;
  itemsCheatSheetWidgetPos: WidgetPlacement;
  settingsWidgetPos: WidgetPlacement;
  liveAugmentsWidgetPos: WidgetPlacement;
  recommendedAugmentsWidgetPos: WidgetPlacement;
  recommendedAnomaliesWidgetPos: WidgetPlacement;
  recommendedPowerUpsWidgetPos: WidgetPlacement;
  shopHighlightedChampionsWidgetPos: WidgetPlacement;
}

/** The largest scale at which a window fits the game. Only the live companion has one. */
export type TftWidgetMaxScales = Partial<Record<TftOverlayWidgetNameElectron, number>>;
