/*
 * Brings the main window up on a build page once in a game run. The start of the game and later
 * launch reports go through one shared flow, which reads the restore setting, waits for the
 * sign-in check, settles the path and then restores the window. The chosen path leaves by two
 * ways, as a stored initial path and as a navigation event. The applied flag is set only at the
 * end, so an attempt that gave up early can be repeated by the next report. Stopping ends the
 * reports and resets the state for another run.
 */
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { favoriteBuildsPath, isBuildPage } from '@corvantile/corv-shared/ngf/builds-pages';
import { Generation } from '@corvantile/framework/async/generation';
import { InFlight } from '@corvantile/framework/async/in-flight';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Logger } from '@corvantile/framework/log-levels';
import { getNGFLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { GameBound } from '../../game-controllers/base-game-controller';
import { CommonServiceKey as Key } from '../../service-keys';
import type { AppSettingsService } from '../../services/app-settings-service/app-settings-service.types';
import type { AuthService } from '../../services/auth-service/auth-service.types';
import type { WindowsManagerService } from '../../services/windows-manager-service/windows-manager-service.types';
import { followLaunchReports } from '../follow-launch-reports';
import { mainWindowFor } from '../main-window';
import type { NGFFeatureContext } from '../ngf-feature.types';
import type { NGFStateStorage } from '../ngf-state-storage';

/** Once a run: has the main window come up on the build that the player is most likely to want. */
export class NGFShowBuildsControllerImpl implements GameBound, Disposable {
  readonly #manifest: GameManifest;
  readonly #storage: NGFStateStorage;
  readonly #logger: Logger;
  readonly #bus: BaseEventBus;
  readonly #auth: AuthService;
  readonly #settings: AppSettingsService;
  readonly #windows: WindowsManagerService;
  readonly #flow = new InFlight<void>();
  /**
   * A check taken from it before a wait turns false once the run has ended, which is how a late
   * flow notices.
   */
  readonly #gameRun = new Generation();
  #reports: Disposable | undefined;
  #isLaunchGameFlowApplied = false;

  constructor({ manifest, storage, registry }: NGFFeatureContext) {
    this.#manifest = manifest;
    this.#storage = storage;
    this.#logger = getNGFLogger(manifest.game, LoggingCategory.ShowBuildsControllerImpl);
    this.#bus = registry.resolve(Key.CommonEventBus);
    this.#auth = registry.resolve(Key.AuthService);
    this.#settings = registry.resolve(Key.AppSettingsService);
    this.#windows = registry.resolve(Key.WindowsManagerService);
  }

  async onGameStarted(): Promise<void> {
    // A report can arrive while the flow still waits for the sign-in check. Sharing lets it join
    // that attempt; the flag alone would not hold it back, as it is set only at the end.
    const trigger = () => this.#flow.share(undefined, () => this.#applyLaunchGameFlow());
    this.#reports = followLaunchReports(this.#bus, this.#manifest, trigger);
    await trigger();
  }

  async onGameStopped(): Promise<void> {
    dispose(this);
    // The next run must not join a flow of this one, find its flag set or open the path that it
    // stored.
    this.#flow.clear();
    this.#isLaunchGameFlowApplied = false;
    this.#storage.setInitialPath(null);
  }

  [Symbol.dispose](): void {
    dispose(this.#reports);
    this.#gameRun.next();
  }

  async #applyLaunchGameFlow(): Promise<void> {
    const { game } = this.#manifest;
    this.#logger.info('apply launch game flow');
    if (this.#isLaunchGameFlowApplied) return this.#logger.info('launch game flow already applied');
    try {
      // Returning here leaves the flag unset, so switching the setting on during the run takes
      // effect at the next report.
      if (!this.#settings.get(NGFSettingsKey.RESTORE_WINDOW_ON_GAME_LAUNCH_ENABLED, game)) return;
      const isSameRun = this.#gameRun.current();
      const window = await mainWindowFor(this.#manifest, this.#auth);
      // From here to the flag nothing waits, so a stop cannot slip in between this check and the
      // window calls.
      if (!isSameRun()) return;

      // The path is stored before the window is restored, so a page that loads because of the
      // restore finds it. Without a game in the answer there is no build to open.
      if (window.game) this.#navigate();
      else this.#logger.warn('no credentials found, restoring corv root window');
      this.#windows.changeActiveWindowByGame(window.game);
      this.#windows.restoreUnasked(window.key);
      this.#isLaunchGameFlowApplied = true;
    } catch (error) {
      this.#logger.error('applyLaunchGameFlow error', error);
    }
  }

  /** A page that is open hears the event; one that loads afterwards asks for the initial path. */
  #navigate(): void {
    const { game, mainWindow } = this.#manifest;
    const address = this.#windows.getWindowPath(mainWindow);
    // Only the pathname is tested: /deadlock/builds/7?tab=items counts as /deadlock/builds/7, and
    // an address that does not parse as the empty string. A page that already shows a build stays
    // there, and null drops a path stored earlier.
    if (address && isBuildPage(game, URL.parse(address)?.pathname ?? ''))
      return this.#storage.setInitialPath(null);
    const path = this.#choosePath();
    this.#storage.setInitialPath(path);
    this.#bus.dispatchEvent(CommonEventBusKeys.ON_NAVIGATE, path);
  }

  #choosePath(): string {
    const { game } = this.#manifest;
    // The order is the priority. An empty or missing value falls through to the next: '' and
    // '/viewed' give '/viewed', and with neither set the favorites are opened.
    const choices = [
      [NGFSettingsKey.TRACKING_BUILD, 'tracking'],
      [NGFSettingsKey.LAST_VIEWED_BUILD, 'last viewed'],
    ] as const;
    for (const [key, name] of choices) {
      const path: unknown = this.#settings.get(key, game);
      if (typeof path !== 'string' || !path) continue;
      this.#logger.debug(`navigate to ${name} build: `, path);
      return path;
    }
    this.#logger.debug('navigate to favorite builds');
    return favoriteBuildsPath(game);
  }
}
