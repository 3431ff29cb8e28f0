import { existsSync, mkdirSync, watch } from 'node:fs';
import { chmod, rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import {
  ApplyUpdateStatus,
  type UpdateCheckResult,
} from '@corvantile/corv-shared/common/types/desktop/desktop.types';
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { semverCompare } from '@corvantile/corv-shared/common/utils/semver';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { InFlight } from '@corvantile/framework/async/in-flight';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { isIntact } from '@corvantile/installers/digest';
import { UPDATED_ARG } from '@corvantile/installers/install-request';
import {
  PENDING_FILE_NAME,
  type PendingRecord,
  readPendingRecord,
} from '@corvantile/installers/pending-record';
import { noteStartedInstaller, STARTED_INSTALLER_FILE_NAME } from '@corvantile/installers/started-installer';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import type { RunningProgram } from '@corvantile/platform/system/programs/programs.types';
import type { System } from '@corvantile/platform/system/system.types';
import { showAppNotification } from '../../core/app-notification';
import { fileExists } from '../../core/files/files';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { proxyForUpdater } from '../../core/system-proxy';
import type { GameManagerService } from '../game-manager-service/game-manager-service.types';
import { outsideGames } from '../game-manager-service/outside-games';
import { plainScriptPath } from './script-path';
import type { UpdateService } from './update-service.types';

const UPDATER_TIMEOUT_MS = 600_000;
const INSTALL_GUARD_MS = 30_000;
const ANNOUNCEMENT_BURST_MS = 1000;

const logger = getLogger(LoggingCategory.UpdateService);

type Games = Pick<GameManagerService, 'hasRunningGame'>;

export class UpdateServiceImpl implements UpdateService, Disposable {
  readonly #games: Games;
  readonly #bus: BaseEventBus;
  readonly #runtime: Runtime;
  readonly #system: System;
  readonly #clock: Clock;
  readonly #pendingFile: string;
  readonly #noteFile: string;
  /** By whether the user has asked for it. */
  readonly #checks = new InFlight<UpdateCheckResult, boolean>();
  readonly #owned = new DisposableStack();
  readonly #updaters = new Set<RunningProgram>();
  /** As it was last reported. Windows also reports a file that was only read, as the updater does all day. */
  #knownRecord: PendingRecord | null = null;
  #isUpdateInProgress = false;
  #installGuard: Disposable | undefined;
  #lastAnnouncementAt = -Infinity;
  #laterOffer: Disposable | undefined;

  constructor(games: Games, bus: BaseEventBus, runtime: Runtime, system: System, clock: Clock) {
    this.#games = games;
    this.#bus = bus;
    this.#runtime = runtime;
    this.#system = system;
    this.#clock = clock;
    const { userData } = runtime.app.paths;
    this.#pendingFile = join(userData, PENDING_FILE_NAME);
    this.#noteFile = join(userData, STARTED_INSTALLER_FILE_NAME);
  }

  start(): void {
    if (!this.#runtime.app.isPackaged) return;
    try {
      this.#watchPendingFile();
      if (existsSync(this.#pendingFile)) this.#onPendingChanged('initial');
      const { CHECK_UPDATE_AVAILABLE_POPUP_INFO } = CommonEventBusKeys;
      this.#owned.use(
        this.#bus.addEventListener(CHECK_UPDATE_AVAILABLE_POPUP_INFO, () => this.#answerWebApp()),
      );
    } catch (error) {
      logger.error('problem with pending watcher:', error);
    }
  }

  /** An installer that has started is left to its work. */
  [Symbol.dispose](): void {
    this.#owned.dispose();
    this.#updaters.forEach((updater) => dispose(updater));
    dispose(this.#installGuard);
    dispose(this.#laterOffer);
  }

  readonly checkForUpdate = (): Promise<UpdateCheckResult> => this.#check({ isAskedByUser: true });

  readonly applyUpdate = async (): Promise<ApplyUpdateStatus> => {
    logger.info('apply update');
    if (this.#isUpdateInProgress) return ApplyUpdateStatus.ALREADY_IN_PROGRESS;
    this.#isUpdateInProgress = true;
    const update = await this.#getUpdateFromPendingUpdateFile();
    if (update && (await this.#startInstaller(update))) return ApplyUpdateStatus.ALREADY_IN_PROGRESS;
    this.#isUpdateInProgress = false;
    return ApplyUpdateStatus.UNKNOWN_ERROR;
  };

  readonly checkAndEmitPopupInfo = async (): Promise<boolean> => {
    if (!this.#runtime.app.isPackaged) return false;
    logger.info('Check and emit popup info');
    try {
      const { updateVersion } = await this.checkForUpdate();
      if (updateVersion) {
        logger.info('checkAndEmitPopupInfo: update available -> show popup');
        this.#updateAvaibale(updateVersion);
        return true;
      }
      logger.info('checkAndEmitPopupInfo: not available -> hide/deny popup');
      this.#tellWebApp(false);
    } catch (error) {
      logger.error('checkAndEmitPopupInfo: failed', error);
    }
    return false;
  };

  /** The web app asks by itself, so the answer must not come between the player and his game. */
  async #answerWebApp(): Promise<void> {
    if (!this.#games.hasRunningGame()) await this.#check({ isAskedByUser: false });
    const update = await this.#getUpdateFromPendingUpdateFile();
    if (update) this.#offerOutsideGames(update.version);
    if (!update || this.#games.hasRunningGame()) this.#tellWebApp(false);
  }

  #check({ isAskedByUser }: { isAskedByUser: boolean }): Promise<UpdateCheckResult> {
    logger.info('Check for update');
    return this.#checks.share(isAskedByUser, () =>
      this.#runUpdaterCheck(isAskedByUser).catch((error) => {
        logger.error('checkForUpdate failed:', error);
        return { isUpdateAvailable: false, updateVersion: null };
      }),
    );
  }

  /** The folder, not the file: the updater replaces the record by a rename. */
  #watchPendingFile(): void {
    const folder = dirname(this.#pendingFile);
    mkdirSync(folder, { recursive: true });
    const watcher = watch(folder, (_change, name) => {
      if (name?.toLowerCase() === PENDING_FILE_NAME) this.#onPendingChanged('watcher');
    });
    watcher.on('error', (error) => logger.warn('pending watcher error:', error));
    this.#owned.defer(() => watcher.close());
  }

  #onPendingChanged(source: 'initial' | 'watcher'): void {
    this.#getUpdateFromPendingUpdateFile()
      .then((update) => {
        if (isDeepEqual(update, this.#knownRecord)) return;
        this.#knownRecord = update;
        // The update has been withdrawn.
        if (!update) return dispose(this.#laterOffer);
        if (this.#owned.disposed) return;
        if (source === 'initial') this.#offerLater(update.version);
        else this.#offerOutsideGames(update.version);
      })
      .catch((error) => logger.warn(`onPendingChanged failed (${source}):`, error));
  }

  /** Over a match, the notification lies where many have their minimap, and a click there starts the installer. */
  #offerOutsideGames(version: string): void {
    if (this.#games.hasRunningGame()) this.#offerLater(version);
    else this.#updateAvaibale(version);
  }

  #offerLater(version: string): void {
    dispose(this.#laterOffer);
    this.#laterOffer = outsideGames(this.#clock, this.#games, () => this.#updateAvaibale(version));
  }

  async #getUpdateFromPendingUpdateFile(): Promise<PendingRecord | null> {
    try {
      if (!(await fileExists(this.#pendingFile))) return null;
      const record = readPendingRecord(this.#pendingFile);
      const isNewer = record.version !== '' && semverCompare(record.version, this.#runtime.app.version) === 1;
      return isNewer && (await fileExists(record.path)) ? record : null;
    } catch (error) {
      logger.error('problem with reading update from pending-update.json:', error);
      return null;
    }
  }

  /** How the updater fared does not matter: an earlier run may have prepared an installer. */
  async #runUpdaterCheck(isAskedByUser: boolean): Promise<UpdateCheckResult> {
    const { appFolder, paths, version } = this.#runtime.app;
    const updater = this.#system.programs.startScript(plainScriptPath(appFolder, 'updater'), [], {
      cwd: dirname(paths.executable),
      env: {
        ...proxyForUpdater(this.#system.registry),
        APP_VERSION: version,
        PACKAGED: undefined,
        ASKED_BY_USER: isAskedByUser ? 'true' : undefined,
      },
    });
    this.#updaters.add(updater);
    await this.#awaitUpdater(updater);
    this.#updaters.delete(updater);
    const update = await this.#getUpdateFromPendingUpdateFile();
    return { isUpdateAvailable: update !== null, updateVersion: update?.version ?? null };
  }

  async #awaitUpdater(updater: RunningProgram): Promise<void> {
    const { pid } = updater;
    logger.info(`spawn updater process, pid=${pid}`);
    try {
      const { exitCode, error } = await withTimeLimit(this.#clock, UPDATER_TIMEOUT_MS, updater.ended);
      if (error) logger.error(`updater (${pid}) spawn error`, error);
      else logger.info(`updater process closed, pid=${pid} code=${exitCode}`);
    } catch {
      logger.error(`updater (${pid}) timeout, pid=${pid}`);
      updater.kill();
    }
  }

  async #startInstaller(update: PendingRecord): Promise<boolean> {
    const { version, path } = update;
    logger.info('update ready for install', { version, path });
    if (!(await isIntact(update))) {
      logger.error(`installer ${path} has been damaged, the next check fetches it anew`);
      await rm(this.#pendingFile, { force: true }).catch(logger.error);
      return false;
    }
    const installer = await this.#launch(path);
    if (!(await installer.started)) {
      logger.error('problem with installation', (await installer.ended).error);
      return false;
    }
    const release = () => {
      // An installer that outlasted its guard must not release that of the next one.
      if (this.#installGuard !== guard) return;
      dispose(guard);
      this.#installGuard = undefined;
      this.#isUpdateInProgress = false;
    };
    const guard = (this.#installGuard = this.#clock.after(INSTALL_GUARD_MS, release));
    void installer.ended.then(release);
    return true;
  }

  /** Gives an installer that outlives the app. The next start learns of it. */
  async #launch(path: string): Promise<RunningProgram> {
    const { programs, platform } = this.#system;
    // Only Windows runs a downloaded file as it is.
    if (platform !== 'win32') await chmod(path, 0o755).catch(logger.error);
    const startedAt = this.#clock.now();
    // Windows lets nobody replace the folder in which a program works.
    const options = { cwd: dirname(path), detached: true, visible: true };
    const installer = programs.start(path, [UPDATED_ARG], options);
    const { pid } = installer;
    try {
      if (pid !== undefined) noteStartedInstaller(this.#noteFile, { path, startedAt, pid });
    } catch (error) {
      logger.error(`unable to note installer ${pid}`, error);
    }
    return installer;
  }

  /** One write of the record brings several file events, and often the end of a check right after them. */
  #updateAvaibale(version: string): void {
    dispose(this.#laterOffer);
    const previous = this.#lastAnnouncementAt;
    this.#lastAnnouncementAt = this.#clock.monotonic();
    if (this.#lastAnnouncementAt - previous < ANNOUNCEMENT_BURST_MS || this.#owned.disposed) return;
    showAppNotification(
      this.#runtime,
      `Version ${version} is available\nClick for install`,
      this.applyUpdate,
    );
    this.#tellWebApp(true);
  }

  #tellWebApp(visible: boolean): void {
    this.#bus.dispatchEvent(CommonEventBusKeys.UPDATE_AVAILABLE_POPUP_INFO, {
      visible,
      isUpdateInProgress: false,
    });
  }
}
