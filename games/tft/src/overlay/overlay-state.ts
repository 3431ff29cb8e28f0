import type { OverlayHotkeyInfo } from '@corvantile/corv-shared/common/types/hotkeys';
import type { WidgetPos } from '@corvantile/corv-shared/common/utils/overlay-widgets-position';
import type { Point, Size } from '@corvantile/framework/geometry';
import { TftSettingsKey as Key } from '../types/desktop/settings.types';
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

/** The player's switches for what a match begins with, and the settings that keep them. */
export const TFT_DEFAULT_VISIBILITIES = {
  defaultTeamCompPanelVisibility: Key.TFT_OVERLAY_TEAM_COMPS_IS_VISIBLE,
  defaultNotificationsVisibility: Key.TFT_OVERLAY_NOTIFICATIONS_ARE_VISIBLE,
  defaultPowerUpsVisibility: Key.TFT_OVERLAY_POWER_UPS_ARE_VISIBLE,
  defaultItemsCheatSheetPanelVisibility: Key.TFT_OVERLAY_ITEMS_CHEAT_SHEET_IS_VISIBLE,
  defaultRecommendedItemsPanelVisibility: Key.TFT_OVERLAY_RECOMMENDED_ITEMS_IS_VISIBLE,
  defaultHighlightsVisibility: Key.TFT_OVERLAY_HIGHLIGHTS_ARE_VISIBLE,
  defaultLevellingVisibility: Key.TFT_OVERLAY_LEVELLING_IS_VISIBLE,
};
export type TftDefaultVisibility = keyof typeof TFT_DEFAULT_VISIBILITIES;

/** What a match begins with. */
export interface TftDefaultSettings extends Record<TftDefaultVisibility, boolean> {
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
