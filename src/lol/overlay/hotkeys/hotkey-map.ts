import {
  getHotkeyBinding,
  getModifierKeyCode,
  mergeHotkeyWithOverlayToggleHotkey,
} from '@corvantile/common/game-controllers/hotkeys/base-overlay-hotkey-controller.utils';
import type { HotkeyOverrides, OverlayHotkeys } from '@corvantile/corv-shared/common/types/hotkeys';
import { lolManifest } from '@corvantile/game-lol/manifest';
import {
  LolInGameOverlayHotkeysElectron as Hotkey,
  type LolOverlayHotkeys,
} from '@corvantile/game-lol/overlay/hotkeys';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';

const hotkeyToWidgetName = new Map<string, WidgetName>([
  [Hotkey.PERFORMANCE_TRACKER_WIDGET_TOGGLE, WidgetName.PERFORMANCE_TRACKER],
  [Hotkey.GOLD_TO_NEXT_ITEM_WIDGET_TOGGLE, WidgetName.GOLD_TO_NEXT_ITEM],
  [Hotkey.SETTINGS_WIDGET_TOGGLE, WidgetName.SETTINGS],
  [Hotkey.MATCHUP_INFO_WIDGET_TOGGLE, WidgetName.MATCHUP_INFO],
  [Hotkey.GAME_OVERVIEW_WIDGET_TOGGLE, WidgetName.GAME_OVERVIEW],
  [Hotkey.PLAYER_OVERVIEW_WIDGET_TOGGLE, WidgetName.PLAYER_OVERVIEW],
]);

/** Hotkeys that are already merged with the overlay key, as the page labels them. */
export function describeHotkeys(hotkeys: OverlayHotkeys): LolOverlayHotkeys {
  return Object.fromEntries(
    Object.entries(hotkeys).map(([name, hotkey]) => [
      name,
      {
        name,
        binding: getHotkeyBinding(hotkey),
        keycode: hotkey.keyCode,
        modifier: getModifierKeyCode(hotkey),
      },
    ]),
  );
}

/** The hotkeys as they are or would be installed. */
export function computeHotkeys(overrides: HotkeyOverrides): LolOverlayHotkeys {
  const toggleName: string = Hotkey.OVERLAY_TOGGLE;
  const toggle = overrides[toggleName] ?? lolManifest.hotkeys[toggleName];
  const merged = Object.entries(lolManifest.hotkeys).map(
    ([name, byDefault]) =>
      [
        name,
        mergeHotkeyWithOverlayToggleHotkey(overrides[name] ?? byDefault, name === toggleName ? null : toggle),
      ] as const,
  );
  return describeHotkeys(Object.fromEntries(merged));
}

export function bindingsByWidget(hotkeys: LolOverlayHotkeys): Partial<Record<WidgetName, string>> {
  return Object.fromEntries(
    [...hotkeyToWidgetName].map(([name, widget]) => [widget, hotkeys[name]?.binding]),
  );
}
