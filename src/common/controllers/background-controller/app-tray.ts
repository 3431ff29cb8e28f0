import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { WindowKey } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { Logger } from '@corvantile/framework/log-levels';
import { joinUrl } from '@corvantile/framework/text/origins';
import type { Tray, TrayMenuItem } from '@corvantile/platform/runtime/desktop.types';
import { appIconPath } from '../../core/app-icon';
import { showAppNotification } from '../../core/app-notification';
import { openUrlInDefaultBrowser } from '../../services/platform-service/misc.utils';
import type { BackgroundServices } from './background-controller.types';

const NEW_SUPPORT_REQUEST_PATH = '/hc/en-us/requests/new';

/** The tray icon and its menu. */
export class AppTray implements Disposable {
  readonly #services: BackgroundServices;
  readonly #logger: Logger;
  readonly #showApp: () => void;
  readonly #icon: string;
  /** The labels of the entries whose job is running. */
  readonly #busy = new Set<string>();
  readonly #owned: DisposableStack;
  readonly #tray: Tray | undefined;

  constructor(services: BackgroundServices, logger: Logger, showApp: () => void) {
    this.#services = services;
    this.#logger = logger;
    this.#showApp = showApp;
    this.#icon = appIconPath(services.runtime.app.appFolder);

    using owned = new DisposableStack();
    const tray = services.runtime.desktop.createTray({ icon: this.#icon, tooltip: 'Corvantile' });
    if (tray === 'unsupported') {
      logger.info('this desktop has no tray');
    } else {
      this.#tray = owned.use(tray);
      owned.use(tray.on('click', () => this.#showApp()));
      owned.use(tray.on('session-end', () => services.runtime.app.quit()));
      owned.use(tray.on('failed', (error) => logger.error('unable to setup tray', error)));
      tray.setMenu(this.#menu());
      const { RESET_APP_SETTINGS } = CommonEventBusKeys;
      owned.use(services.bus.addEventListener(RESET_APP_SETTINGS, () => tray.setMenu(this.#menu())));
    }
    this.#owned = owned.move();
  }

  [Symbol.dispose](): void {
    this.#owned.dispose();
  }

  #menu(): TrayMenuItem[] {
    const { runtime, windows, logs, bus, settings, env } = this.#services;
    const feedback = { label: 'Provide Feedback', onClick: () => this.#provideFeedback() };
    const devTools = {
      label: 'Open DevTools',
      onClick: () => bus.dispatchEvent(CommonEventBusKeys.OPEN_DEVTOOLS_ELECTRON),
    };
    return [
      { label: 'Show App', onClick: () => this.#showApp() },
      'separator',
      {
        label: `Version ${runtime.app.version}`,
        onClick: () => windows.restore(WindowKey.ABOUT_WINDOW, true),
      },
      this.#jobEntry('Check for Updates...', () => this.#checkForUpdates(), 'unable check for updates '),
      this.#jobEntry('Create logs', () => logs.createLogs(), 'unable to create logs '),
      ...(env.getConfig().supportUrl ? [feedback] : []),
      'separator',
      { label: 'Exit', onClick: () => runtime.app.quit() },
      ...(settings.get(CommonSettingsKey.DEVTOOLS_ENABLED_ELECTRON) ? [devTools] : []),
    ];
  }

  /** An entry that is disabled while its job runs. */
  #jobEntry(label: string, job: () => Promise<void>, failureLine: string): TrayMenuItem {
    const onClick = async () => {
      this.#setBusy(label, true);
      await job().catch((error: unknown) => this.#logger.error(failureLine, error));
      this.#setBusy(label, false);
    };
    return { label, enabled: !this.#busy.has(label), onClick };
  }

  #setBusy(label: string, isBusy: boolean): void {
    if (isBusy) this.#busy.add(label);
    else this.#busy.delete(label);
    if (!this.#owned.disposed) this.#tray?.setMenu(this.#menu());
  }

  /** The update service announces an update itself. */
  async #checkForUpdates(): Promise<void> {
    const { updates, runtime } = this.#services;
    if (await updates.checkAndEmitPopupInfo()) return;
    showAppNotification(runtime, 'Update not available');
  }

  async #provideFeedback(): Promise<void> {
    const { runtime, env } = this.#services;
    const page = joinUrl(env.getConfig().supportUrl, NEW_SUPPORT_REQUEST_PATH);
    await openUrlInDefaultBrowser(runtime.desktop, page).catch((error: unknown) =>
      this.#logger.error('unable to open the support site', error),
    );
  }
}
