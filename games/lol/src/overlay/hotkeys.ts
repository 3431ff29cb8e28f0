import type { OverlayHotkeyInfo } from '@corvantile/corv-shared/common/types/hotkeys';

export enum LolInGameOverlayHotkeysElectron {
  /** Shows the overlay while it is held. The others act on "pressed" only. */
  OVERLAY_TOGGLE = 'lol_in_game_overlay_overlay_toggle',
  PERFORMANCE_TRACKER_WIDGET_TOGGLE = 'lol_in_game_overlay_performance_tracker_widget_toggle',
  SETTINGS_WIDGET_TOGGLE = 'lol_in_game_overlay_settings_widget_toggle',
  MATCHUP_INFO_WIDGET_TOGGLE = 'lol_in_game_overlay_matchup_info_widget_toggle',
  GAME_OVERVIEW_WIDGET_TOGGLE = 'lol_in_game_overlay_game_overview_widget_toggle',
  PLAYER_OVERVIEW_WIDGET_TOGGLE = 'lol_in_game_overlay_player_overview_widget_toggle',
  GOLD_TO_NEXT_ITEM_WIDGET_TOGGLE = 'lol_in_game_overlay_gold_to_next_item_widget_toggle',
}

/** By the hotkey's name; the overlay toggle comes first. */
export type LolOverlayHotkeys = Record<string, OverlayHotkeyInfo>;
