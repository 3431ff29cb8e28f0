/*
 * Places the main window in relation to a running game. Launch reports are followed until one
 * carries a pid whose window can be found; from then on the reports are dropped and the flow goes
 * on with that window. After the sign-in check it makes the right game active, then either shows
 * the app window behind the game or leaves a restore to the windows service, with the move to
 * another display as a callback. Both waits, the check and the callback, are guarded by the run,
 * so nothing moves after the game has stopped.
 */
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { Generation } from '@corvantile/framework/async/generation';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Displays } from '@corvantile/platform/runtime/displays.types';
import type { NativeCalls, WindowHandle } from '@corvantile/platform/system/native/native-calls.types';
import { getNGFLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { GameBound } from '../../game-controllers/base-game-controller';
import { CommonServiceKey as Key, CoreKey } from '../../service-keys';
import type { AppSettingsService } from '../../services/app-settings-service/app-settings-service.types';
import type { AuthService } from '../../services/auth-service/auth-service.types';
import type { DisplaysService } from '../../services/displays-service/displays-service.types';
import { matchDisplayByMonitorInfo } from '../../services/displays-service/displays-service.utils';
import type { WindowsManagerService } from '../../services/windows-manager-service/windows-manager-service.types';
import { followLaunchReports } from '../follow-launch-reports';
import { mainWindowFor } from '../main-window';
import type { NGFFeatureContext } from '../ngf-feature.types';

/**
 * Once a run: puts the main window right behind the game, and on another display where there is one. One that is not on
 * the screen comes up there when the player has left the game.
 */
export class NGFWindowControllerImpl implements GameBound, Disposable {
  readonly #manifest: GameManifest;
  readonly #logger: Logger;
  readonly #bus: BaseEventBus;
  readonly #native: NativeCalls;
  readonly #runtimeDisplays: Displays;
  readonly #displays: DisplaysService;
  readonly #settings: AppSettingsService;
  readonly #windows: WindowsManagerService;
  readonly #auth: AuthService;
  readonly #gameRun = new Generation();
  /**
   * Held from the start of a run until the game window is found or the run ends, whichever is
   * first.
   */
  #reports: Disposable | undefined;

  constructor({ manifest, registry }: NGFFeatureContext) {
    this.#manifest = manifest;
    this.#logger = getNGFLogger(manifest.game, LoggingCategory.DefaultWindowFlowConroller);
    this.#bus = registry.resolve(Key.CommonEventBus);
    this.#native = registry.resolve(CoreKey.System).native;
    this.#runtimeDisplays = registry.resolve(CoreKey.Runtime).displays;
    this.#displays = registry.resolve(Key.DisplaysService);
    this.#settings = registry.resolve(Key.AppSettingsService);
    this.#windows = registry.resolve(Key.WindowsManagerService);
    this.#auth = registry.resolve(Key.AuthService);
  }

  async onGameStarted(gameInfo: GameLaunchedEvent): Promise<void> {
    this.#logger.info('start BaseSecondScreenControllerImpl controller');
    // Listening begins before the first attempt, so a window that does not exist yet at the start
    // is picked up by a later report.
    this.#reports = followLaunchReports(this.#bus, this.#manifest, ({ pid }) =>
      this.#applyLaunchGameFlow(pid),
    );
    // A start without a pid does nothing here and relies on the reports.
    if (gameInfo.pid) await this.#applyLaunchGameFlow(gameInfo.pid);
  }

  async onGameStopped(): Promise<void> {
    this.#logger.info('stop BaseSecondScreenControllerImpl controller');
    dispose(this);
  }

  [Symbol.dispose](): void {
    dispose(this.#reports);
    this.#gameRun.next();
  }

  async #applyLaunchGameFlow(pid: number | undefined): Promise<void> {
    this.#logger.info(`apply launch game flow for ${pid}`);
    if (!pid) return;
    try {
      const gameWindow = this.#native.findWindowByPid(pid);
      if (!gameWindow) return this.#logger.warn(`window not found for pid:${pid}`);
      // This has to come before the first wait. Two reports in quick succession would otherwise
      // both get past this point, and the window would be placed twice. When no window was found
      // the method has already returned, so the reports go on.
      dispose(this.#reports);
      const isSameRun = this.#gameRun.current();
      const { key, game } = await mainWindowFor(this.#manifest, this.#auth);
      // The game may have stopped during the sign-in check, and its window handle would then be
      // out of date.
      if (!isSameRun()) return;
      // Done whatever the restore setting says, as that is read only in the next step. The game
      // can be null for a signed-out user, which makes the root window the active one.
      if (this.#windows.getActiveGame() !== game) {
        this.#logger.info(`${game} game window is not active, change active window to ${game} game`);
        this.#windows.changeActiveWindowByGame(game);
      }
      this.#restoreAndMove(key, gameWindow);
    } catch (error) {
      this.#logger.error('applyLaunchGameFlow error', error);
    }
  }

  #restoreAndMove(key: string, gameWindow: WindowHandle): void {
    const { game } = this.#manifest;
    this.#logger.info(`restoring window for ${game} game`);
    if (!this.#settings.get(NGFSettingsKey.RESTORE_WINDOW_ON_GAME_LAUNCH_ENABLED, game)) return;
    // A second check is needed, because the callback below may run long after this method has
    // returned.
    const isSameRun = this.#gameRun.current();
    // The move setting is read when the callback runs, so a change made while the window waits to
    // come up still counts.
    const move = () => {
      if (
        isSameRun() &&
        this.#settings.get(NGFSettingsKey.MOVE_TO_SECONDARY_DISPLAY_ON_GAME_LAUNCH_ENABLED, game)
      )
        this.#moveOffGameDisplay(key, gameWindow);
    };
    // With no app window on the screen there is nothing to put behind the game. The restore is
    // handed over together with the move, which then happens when the window comes up.
    if (!this.#windows.findVisibleWEBWindow()) return this.#windows.restoreUnasked(key, move);
    this.#windows.showWindowBehindHWND(key, gameWindow);
    this.#logger.info('app window positioned behind game window');
    // A maximised one would take the focus from the game on its way.
    if (!this.#windows.getIsMaximized(key)) move();
  }

  #moveOffGameDisplay(key: string, gameWindow: WindowHandle): void {
    this.#logger.info('try to apply multi display flow');
    // Refreshed first, so that the count and the search below see displays plugged in or removed
    // since the last look.
    this.#displays.updateData();
    if (this.#displays.getDisplaysCount() < 2)
      return this.#logger.info('no need to apply multi display flow');

    const gameDisplay = this.#displayHandleOf(gameWindow);
    if (!gameDisplay) return this.#logger.error('no monitor handle id found');
    // An app window that is already on another display than the game stays where the player put
    // it.
    if (!this.#windows.isWindowBelongsScreenByHandleId(key, gameDisplay)) {
      return this.#logger.info(
        'app window and game window are not within same screen, no need to move window',
      );
    }
    // Takes the first display in the list that is not the game's. With three displays, a game on 1
    // sends the window to 2, and a game on 3 sends it to 1.
    const target = this.#displays.getDisplays().find(({ handle }) => handle !== gameDisplay);
    if (!target) return this.#logger.error('no display with different handle id found');

    if (this.#windows.moveToDisplay(key, target.handle)) {
      this.#logger.info('window successfully moved to display');
    } else {
      this.#logger.error('error while moving window to display');
    }
  }

  /**
   * Translates the game window into a display handle of the runtime, which is what the other
   * display calls here compare with. The native monitor is matched by its full and its work
   * rectangle. No monitor, no match and a failing native call all end as undefined, and the caller
   * then leaves the window in place.
   */
  #displayHandleOf(window: WindowHandle): number | undefined {
    try {
      const monitor = this.#native.getMonitorInfoEx(this.#native.monitorFromHwnd(window));
      return monitor
        ? matchDisplayByMonitorInfo(this.#runtimeDisplays, monitor.rcMonitor, monitor.rcWork)?.handle
        : undefined;
    } catch (error) {
      this.#logger.error('unable to find the display of the game', error);
      return undefined;
    }
  }
}
