import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { Logger } from '@corvantile/framework/log-levels';
import type { App, LoginItem } from '@corvantile/platform/runtime/app.types';
import type { BackgroundServices } from './background-controller.types';
import { AUTOSTART_ARG } from './launch-rules';

const AUTORUN_REGISTRY_NAME = 'Corvantile Desktop';

/**
 * Keeps the log-in item. At every start and after a reset the setting is taken from the system, not the other way
 * round, so a user who switched the item off in the system's own list is not overruled. At the first launch only the
 * earlier edition can have left a setting.
 */
export function setupAutoRun(
  firstLaunch: boolean,
  { runtime: { app }, bus, settings }: Pick<BackgroundServices, 'runtime' | 'bus' | 'settings'>,
  logger: Logger,
): Disposable {
  const changes = new SerialQueue();
  const change = (apply: () => Promise<boolean>) =>
    changes
      .add(async () => settings.set(CommonSettingsKey.OPEN_AT_LOGIN, await apply()))
      .catch((error: unknown) => logger.error('unable to set up the start at log-in', error));

  void change(async () => {
    if (firstLaunch) await setAutoLaunch(app, settings.get(CommonSettingsKey.OPEN_AT_LOGIN) !== false);
    return isAutoLaunchEnabled(app);
  });
  const listeners = new DisposableStack();
  listeners.use(
    bus.addEventListener(CommonEventBusKeys.SET_OPEN_AT_LOGIN, (enabled) =>
      change(async () => {
        await setAutoLaunch(app, enabled);
        return enabled;
      }),
    ),
  );
  listeners.use(
    bus.addEventListener(CommonEventBusKeys.RESET_APP_SETTINGS, () => change(() => isAutoLaunchEnabled(app))),
  );
  return listeners;
}

function isAutoLaunchEnabled(app: App): Promise<boolean> {
  return app.willLaunchAtLogin(loginItemOf(app));
}

async function setAutoLaunch(app: App, enable: boolean): Promise<void> {
  if (app.isPackaged) await app.setLoginItem(loginItemOf(app), enable);
}

function loginItemOf(app: App): LoginItem {
  return { name: AUTORUN_REGISTRY_NAME, path: app.paths.executable, args: [AUTOSTART_ARG] };
}
