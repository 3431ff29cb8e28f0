// Which widgets are switched on, allowed in this queue, and open.

import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import type { WidgetFlags, WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { useEffect, useState } from 'react';
import { getLolOverlayDefaultState as snapshot, getLolOverlayGameBridge as bridge } from './bridge';
import { useOverlayToggle } from './overlay';

type Flags = Partial<WidgetFlags>;

const widgetStates = createStore<{ state: Flags; queueAvailability?: Flags }>({
  first: () => ({
    state: snapshot().widgetEnabledState ?? {},
    queueAvailability: snapshot().widgetAvailabilityForQueue,
  }),
  follow: ({ on, set }) => void on(Event.WIDGET_ENABLED_CHANGED, set),
});

/** Switched on, and allowed in this queue. A view keeps the name that it gave first. */
export function useWidgetEnabled(widgetName: WidgetName): boolean {
  const [name] = useState(widgetName);
  return useStore(
    widgetStates,
    ({ state, queueAvailability }) => Boolean(state[name]) && (queueAvailability?.[name] ?? true),
  );
}

/** The player's switches, whatever the queue. */
export const useWidgetEnabledState = () => useStore(widgetStates, ({ state }) => state);

const queueAvailability = createStore<Flags>({
  first: () => snapshot().widgetAvailabilityForQueue ?? {},
  follow({ on, get, set }) {
    on(Event.WIDGET_ENABLED_CHANGED, (changed) => set(changed.queueAvailability ?? get()));
  },
});

/** Tells which widgets the queue has. One without an entry is allowed. */
export function useQueueHas(): (widget: WidgetName) => boolean {
  const availability = useStore(queueAvailability);
  return (widget) => availability[widget] ?? true;
}

const widgetToggles = createStore<Flags>({
  first: () => snapshot().widgetToggleState ?? {},
  follow: ({ on, set }) => void on(Event.WIDGET_TOGGLE_CHANGED, ({ state }) => set(state)),
});

export const useWidgetToggleState = () => useStore(widgetToggles);

/** The overlay key is held, and the widget was opened by its hotkey or from the menu. */
export function useWidgetOpen(name: WidgetName): boolean {
  const isToggled = useStore(widgetToggles, (toggles) => Boolean(toggles[name]));
  return useOverlayToggle() && isToggled;
}

/** Allowed in this queue, and open. */
export function useWidgetShown(name: WidgetName): boolean {
  const isEnabled = useWidgetEnabled(name);
  return useWidgetOpen(name) && isEnabled;
}

/** The root does this for every listed widget. */
export function useReportWidgetOpened(name: WidgetName): void {
  useEffect(() => void bridge().onWidgetOpened(name), [name]);
}
