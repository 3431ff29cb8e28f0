/*
 * Ties the widgets' hotkeys to the widgets they act on, and turns computed hotkeys into key texts
 * by widget for the overlay's bridge.
 */
import {
  LolInGameOverlayHotkeysElectron as Hotkey,
  type LolOverlayHotkeys,
} from '@corvantile/game-lol/overlay/hotkeys';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';

export const hotkeyToWidgetName = new Map<string, WidgetName>([
  [Hotkey.PERFORMANCE_TRACKER_WIDGET_TOGGLE, WidgetName.PERFORMANCE_TRACKER],
  [Hotkey.GOLD_TO_NEXT_ITEM_WIDGET_TOGGLE, WidgetName.GOLD_TO_NEXT_ITEM],
  [Hotkey.SETTINGS_WIDGET_TOGGLE, WidgetName.SETTINGS],
  [Hotkey.MATCHUP_INFO_WIDGET_TOGGLE, WidgetName.MATCHUP_INFO],
  [Hotkey.GAME_OVERVIEW_WIDGET_TOGGLE, WidgetName.GAME_OVERVIEW],
  [Hotkey.PLAYER_OVERVIEW_WIDGET_TOGGLE, WidgetName.PLAYER_OVERVIEW],
]);

export function bindingsByWidget(hotkeys: LolOverlayHotkeys): Partial<Record<WidgetName, string>> {
  // A hotkey absent from the input leaves its widget in the result with undefined; the overlay key
  // has no entry.
  return Object.fromEntries(
    [...hotkeyToWidgetName].map(([name, widget]) => [widget, hotkeys[name]?.binding]),
  );
}
