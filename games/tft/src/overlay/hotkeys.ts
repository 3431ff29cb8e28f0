/**
 * Names the two overlay hotkeys under which the manifest lists its bindings.
 */
export enum TftInGameOverlayHotkeys {
  OVERLAY_TOGGLE = 'tft_in_game_overlay_toggle',
  LIVE_COMPANION_WIDGET_TOGGLE = 'tft_live_companion_widget_toggle',
}
