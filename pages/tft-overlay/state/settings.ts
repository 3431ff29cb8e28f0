// What the player has chosen. A control calls a setter of `bridge().settingsService` and changes when the event is back.

import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftInGameOverlayHotkeys } from '@corvantile/game-tft/overlay/hotkeys';
import type {
  TftOverlayHotkeyInfo,
  TftDefaultSettings,
  TftOverlayCommonSettings,
  TftWidgetsVisibilitySettings,
} from '@corvantile/game-tft/overlay/overlay-state';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { bridge, followedStore, snapshot } from './bridge';

const scale = followedStore<number>({
  first: () => snapshot().tftSettingsService.defaultScale,
  getter: () => bridge().settingsService.getDefaultScale(),
  event: Event.TFT_OVERLAY_SCALE_CHANGED,
});

/** The player's own scale. The stored one is -1 until the main process has chosen it. */
export const useTftOverlayScale = () => useStore(scale, (stored) => (stored > 0 ? stored : 1));

const toggle = followedStore<boolean>({
  first: () => snapshot().tftSettingsService.overlayToggle,
  getter: () => bridge().settingsService.getOverlayToggle(),
  event: Event.TFT_OVERLAY_TOGGLE_CHANGED,
});

/** False while the player has hidden the whole overlay with its key. */
export const useTftOverlayToggle = () => useStore(toggle);

const visibility = followedStore<TftWidgetsVisibilitySettings | null>({
  first: () => null,
  getter: () => bridge().settingsService.getWidgetsVisibilitySettings(),
  event: Event.TFT_VISIBILITY_SETTINGS_CHANGED,
});

export const useTftWidgetsVisibilitySettings = () => useStore(visibility);

/** One flag, so that a widget is not drawn anew when another is switched. False until the flags are known. */
export const useIsShown = (flag: keyof TftWidgetsVisibilitySettings) =>
  useStore(visibility, (flags) => flags?.[flag] ?? false);

const defaults = followedStore<TftDefaultSettings | null>({
  first: () => snapshot().tftSettingsService.defaultSettings,
  getter: () => bridge().settingsService.getDefaultSettings(),
  event: Event.TFT_DEFAULT_SETTINGS_CHANGED,
});

export const useTftDefaultSettings = () => useStore(defaults);

const common = followedStore<TftOverlayCommonSettings>({
  first: () => snapshot().tftSettingsService.overlayCommonSettings,
  getter: () => bridge().settingsService.getTftOverlayCommonSettings(),
  event: Event.TFT_COMMON_SETTINGS_CHANGED,
});

export const useTftOverlayCommonSettings = (field: keyof TftOverlayCommonSettings) =>
  useStore(common, (settings) => settings[field] ?? null);

const hotkeys = createStore<TftOverlayHotkeyInfo[]>({
  first: () => Object.values(snapshot().tftSettingsService.hotkeys),
  follow: ({ on, set }) => void on(Event.TFT_OVERLAY_HOTKEY_CHANGED_ELECTRON, set),
});

export const useTftOverlayHotkey = (name: TftInGameOverlayHotkeys) =>
  useStore(hotkeys, (all) => all.find((hotkey) => hotkey.name === name) ?? null);
