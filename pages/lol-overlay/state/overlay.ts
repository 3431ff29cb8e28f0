// What holds for the overlay as a whole.

import { getDesktopBridgeElectron } from '@corvantile/corv-shared/common/utils/desktop-bridge';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameResolution } from '@corvantile/corv-shared/desktop/types/game-window';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import {
  LolInGameOverlayHotkeysElectron,
  type LolOverlayHotkeys,
} from '@corvantile/game-lol/overlay/hotkeys';
import type { OverlaySettings } from '@corvantile/game-lol/overlay/widget-settings';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { getLolOverlayDefaultState as snapshot, getLolOverlayGameBridge as bridge } from './bridge';

const overlaySettings = createStore<OverlaySettings>({
  first: () => snapshot().overlaySettings ?? { enabled: false, scale: 1, opacity: 1 },
  follow({ on, ask, set }) {
    on(Event.OVERLAY_SETTINGS_CHANGED_ELECTRON, set);
    ask(() => bridge().getOverlaySettings());
  },
});

export const useOverlaySettings = () => useStore(overlaySettings);

export const overlayToggle = createStore<boolean>({
  first: () => snapshot().overlayToggle ?? false,
  follow({ on, ask, set }) {
    on(Event.OVERLAY_TOGGLE_CHANGED, set);
    ask(() => bridge().getOverlayToggle());
  },
});

/** True while the overlay key (Tab) is held. */
export const useOverlayToggle = () => useStore(overlayToggle);

const hotkeys = createStore<LolOverlayHotkeys>({
  first: () => snapshot().hotkeys ?? {},
  follow({ on, ask, set }) {
    on(Event.WIDGETS_HOTKEYS_CHANGED_ELECTRON, set);
    ask(() => bridge().getHotkeys());
  },
});

export const useWidgetHotkeys = () => useStore(hotkeys);

/** The key that must be held for all the others, as the player reads it: "Tab", "Ctrl+Tab". */
export const useOverlayKey = () => useStore(hotkeys, overlayKeyOf);

/** What is left to press for a widget while the overlay key is held: "Q". */
export const useWidgetKey = (name: LolInGameOverlayHotkeysElectron) =>
  useStore(hotkeys, (all) => widgetKeyOf(all, name));

const overlayKeyOf = (all: LolOverlayHotkeys) =>
  all[LolInGameOverlayHotkeysElectron.OVERLAY_TOGGLE]?.binding ?? '';

function widgetKeyOf(all: LolOverlayHotkeys, name: LolInGameOverlayHotkeysElectron): string {
  const { binding = '', keyLabel = '' } = all[name] ?? {};
  const held = overlayKeyOf(all).split('+');
  const modifiers = binding.slice(0, -keyLabel.length).split('+');
  return [...modifiers.filter((key) => key && !held.includes(key)), keyLabel].join('+');
}

/** The game window's size in the page's pixels. */
export type OverlayClientResolution = Pick<GameResolution, 'logicalWidth' | 'logicalHeight'>;

const logicalPart = ({ logicalWidth, logicalHeight }: GameResolution) => ({ logicalWidth, logicalHeight });

const clientResolution = createStore<OverlayClientResolution | null>({
  first: () => null,
  follow({ on, ask, set }) {
    ask(
      async () => {
        const resolution = await getDesktopBridgeElectron().getOverlayWindowClientResolution();
        return resolution ? logicalPart(resolution) : undefined;
      },
      (error) => console.error('Failed to get overlay window client resolution:', error),
    );
    on(CommonEventBusKeys.OVERLAY_RESOLUTION_CHANGED, (resolution) => set(logicalPart(resolution)));
  },
});

/** Null until the main process knows the game's window. */
export const useOverlayClientResolution = () => useStore(clientResolution);

/** Both: "Ctrl+Tab + Q". */
export function useHotkeyChord(name: LolInGameOverlayHotkeysElectron): string {
  return `${useOverlayKey()} + ${useWidgetKey(name)}`;
}
