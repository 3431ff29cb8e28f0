import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';

/** Calls the listener whenever one game's setting may have changed: it was set, or all settings were reset. */
export function followGameSetting(
  bus: BaseEventBus,
  setting: { key: string; game: string },
  listener: () => unknown,
): Disposable {
  const subscriptions = new DisposableStack();
  subscriptions.use(bus.addEventListener(CommonEventBusKeys.RESET_APP_SETTINGS, listener));
  subscriptions.use(
    bus.addEventListener(CommonEventBusKeys.APP_SETTINGS_SET, ({ key, game }) => {
      if (key === setting.key && game === setting.game) listener();
    }),
  );
  return subscriptions;
}
