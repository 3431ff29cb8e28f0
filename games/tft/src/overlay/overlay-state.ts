import type { OverlayHotkeyInfo } from '@corvantile/corv-shared/common/types/hotkeys';
import type { WidgetPos } from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import type { Point, Size } from '@corvantile/framework/geometry';
import type { TftNotificationsStage } from './notifications';
import type { PlacedTftWidgetName, TftOverlayWidgetNameElectron } from './widgets';

// What the overlay's services tell its pages about the overlay itself.

/** What is shown right now. */
export interface TftWidgetsVisibilitySettings {
  isTeamCompPanelShown: boolean;
  areNotificationsShown: boolean;
  isItemsCheatSheetPanelShown: boolean;
  isRecommendedItemsPanelShown: boolean;
  isSettingsShown: boolean;
  isLiveCompanionShown: boolean;
  isHighlightsShown: boolean;
}

/** What a match begins with. */
export interface TftDefaultSettings {
  defaultTeamCompPanelVisibility: boolean;
  defaultNotificationsVisibility: boolean;
  defaultPowerUpsVisibility: boolean;
  defaultItemsCheatSheetPanelVisibility: boolean;
  defaultRecommendedItemsPanelVisibility: boolean;
  defaultHighlightsVisibility: boolean;
  defaultLevellingVisibility: boolean;
  /** A composition's slug, or `LAST_PLAYED_COMP`. */
  defaultTeamComp: string;
}

export interface TftOverlayCommonSettings {
  selectedTeamCompositionSlug?: string | null;
  lastSelectedItemSlug?: string | null;
}

export type TftWidgetPositions = Record<PlacedTftWidgetName, WidgetPos>;

/** In logical pixels. */
export interface TftOverlayWindowDimensions {
  /** The size of the game's window. */
  overlaySize?: Size | null;
  overlayBounds: Point & Size;
}

/** The largest scale at which a window still fits into the game's. */
export type TftWidgetMaxScales = Map<TftOverlayWidgetNameElectron, number>;

export type TftOverlayHotkeyInfo = OverlayHotkeyInfo;

export interface TftNotificationState {
  /** Whether it is shown. */
  state: boolean;
  stage?: TftNotificationsStage | null;
}
