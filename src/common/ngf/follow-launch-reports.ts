import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';

/** Every launch and window report, of any game: the moments at which a launch flow that could not run tries again. */
export function followLaunchReports(
  bus: BaseEventBus,
  retry: (report: { pid?: number }) => unknown,
): Disposable {
  const subscriptions = new DisposableStack();
  subscriptions.use(bus.addEventListener(DesktopEventBusKeys.GAME_WINDOW_UPDATED, retry));
  subscriptions.use(bus.addEventListener(DesktopEventBusKeys.GAME_LAUNCHED, retry));
  return subscriptions;
}
