/*
 * Subscribes to a window's own events and passes them on to the event bus for as long as the
 * window lives. A change of the maximised state is reported each time, whereas a move is reported
 * only if it ends on another display than the last one seen.
 */
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { AppWindow } from '@corvantile/platform/runtime/window.types';
import type { WindowsContext } from './windows-context';
import { attempt } from './windows-log';

export function reportMaximizedChanges({ bus }: WindowsContext, windowKey: string, window: AppWindow): void {
  const report = () =>
    bus.dispatchEvent(CommonEventBusKeys.WINDOW_MAXIMIZED_CHANGED, {
      windowKey,
      isMaximized: window.isMaximized(),
    });
  window.on('maximize', report);
  window.on('unmaximize', report);
}

/** Pages know their window by its token, so a window without one reports nothing. */
export function reportDisplayChanges(
  { bus, displays, manifests }: WindowsContext,
  key: string,
  window: AppWindow,
): void {
  // Without this first value the first move would pass for a change. That is what happens if the
  // lookup fails and leaves it undefined.
  let displayId = attempt(
    `Failed to seed initial display for window ${key}`,
    () => displays.getDisplayForWindow(window).id,
  );
  const checkDisplayChange = () => {
    if (window.isDestroyed()) return;
    const display = displays.getDisplayForWindow(window);
    if (display.id === displayId) return;
    // Remembered before the token is checked, so further moves on the same display return early.
    displayId = display.id;
    const windowToken = manifests.getWindowConfigByKey(key)?.token;
    if (!windowToken) return;
    bus.dispatchEvent(CommonEventBusKeys.WINDOW_DISPLAY_CHANGED, {
      windowToken,
      display,
      displays: displays.getDisplays(),
    });
  };
  window.on('move', () => attempt(`checkDisplayChange failed for window ${key}`, checkDisplayChange));
}
