import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type {
  GameWindowInfo,
  GameWindowUpdatedEvent,
} from '@corvantile/corv-shared/desktop/types/game-window';
import { InFlight } from '@corvantile/framework/async/in-flight';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Logger } from '@corvantile/framework/log-levels';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';
import type { OverlayWindow } from '@corvantile/platform/overlay/overlay-package.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { OverlayManagerService } from '../../services/overlay-manager-service/overlay-manager-service.types';
import { toGameWindowInfo } from '../../utils/window';
import { BaseGameController } from '../base-game-controller';
import { compareGameWindows, GameWindowState } from './game-window-state';

export const overlayWindowCloseTimeoutMs = 5000;

/** One overlay window of a game. */
export interface OverlayWidgetEntry {
  /** Asked before the window is made and again before it is shown. Absent means always. */
  shouldOpen?(windowInfo: GameWindowInfo): boolean | Promise<boolean>;
  /** Prepares a new window, before it is placed. */
  onOpen?(windowInfo: GameWindowInfo, overlay: OverlayWindow): void | Promise<void>;
  initPosition(windowInfo: GameWindowInfo, overlay: OverlayWindow): void | Promise<void>;
  /** Called just before the window is asked to close; not awaited. */
  onClose?(windowInfo: GameWindowInfo | null, overlay: OverlayWindow): void;
}

/**
 * Opens a game's overlay windows when its window appears, places them again when its size changes and closes them
 * at its exit report, not at the stop. There is no lock: an opening checks after every wait whether its window is
 * still wanted.
 */
export abstract class BaseOverlayControllerImpl extends BaseGameController {
  protected abstract readonly manifest: Pick<GameManifest, 'gameIds'>;
  /** By window key, in the order in which they open. */
  protected abstract readonly widgets: ReadonlyMap<string, OverlayWidgetEntry>;
  protected readonly logger: Logger = getLogger(LoggingCategory.BaseOverlayController);
  /** The window of the manifest's game that was last in front; null before the first report and after the exit. */
  protected windowInfo: GameWindowInfo | null = null;
  readonly #closings = new InFlight<void, OverlayWindow>();
  readonly #clock: Timers;

  constructor(
    protected readonly eventBus: BaseEventBus,
    protected readonly overlayManagerService: OverlayManagerService,
    clock: Timers,
  ) {
    super(eventBus);
    this.#clock = clock;
  }

  async onGameStarted(_gameInfo: GameLaunchedEvent): Promise<void> {
    const { GAME_WINDOW_UPDATED, GAME_EXIT, OVERLAY_WINDOW_STUCK } = DesktopEventBusKeys;
    this.subscriptions.clear();
    this.subscriptions.listen(GAME_WINDOW_UPDATED, (report) => this.#onGameInfoUpdated(report));
    this.subscriptions.listen(GAME_EXIT, (game) => this.#onGameExit(game));
    this.subscriptions.listen(OVERLAY_WINDOW_STUCK, (stuck) => this.#onOverlayWindowStuck(stuck));
  }

  getWindowState({ gameId, gameWindowInfo }: GameWindowUpdatedEvent): GameWindowState {
    if (!this.manifest.gameIds.includes(gameId)) return GameWindowState.IGNORE;
    const { bounds, focused, dpiScale } = gameWindowInfo ?? {};
    this.logger.info('get window state for', { bounds, focused, dpiScale });
    return compareGameWindows(this.windowInfo, gameWindowInfo);
  }

  async openAllOverlayWindows(): Promise<void> {
    for (const windowKey of this.widgets.keys()) await this.openOverlayWindow(windowKey);
  }

  async closeAllOverlayWindows(): Promise<void> {
    for (const windowKey of this.widgets.keys()) this.overlayManagerService.forgetFailures(windowKey);
    for (const windowKey of this.widgets.keys()) await this.closeOverlayWindow(windowKey);
  }

  async openOverlayWindow(windowKey: string): Promise<void> {
    try {
      if (this.manifest.gameIds.length === 0) return;
      this.windowInfo ??= this.#takeGameWindow();
      // A window that is still closing would pass for open, and then be gone.
      const predecessor = this.overlayManagerService.getWindowByName(windowKey);
      if (predecessor && this.#closings.has(predecessor)) await this.closeOverlayWindow(windowKey);
      const widget = this.widgets.get(windowKey);
      if (!widget || !(await this.#isWanted(widget))) return;
      const overlay = await this.overlayManagerService.openWindow(windowKey);
      if (!overlay || overlay.window.isDestroyed()) return;
      await this.#prepare(widget, overlay);
      if (!(await this.#isWanted(widget))) await this.closeOverlayWindow(windowKey);
      else if (!overlay.window.isDestroyed()) overlay.window.showInactive();
    } catch (error) {
      this.logger.error(`unable to open window ${windowKey}: ${String(error)}`);
    }
  }

  async closeOverlayWindow(windowKey: string): Promise<void> {
    try {
      const overlay = this.overlayManagerService.getWindowByName(windowKey);
      if (!overlay || overlay.window.isDestroyed()) return;
      // Every exit is reported twice.
      await this.#closings.share(overlay, () => this.#close(overlay));
    } catch (error) {
      this.logger.error(`unable to close window ${windowKey}: ${String(error)}`);
    }
  }

  /** Places every open window again. */
  async rearrangeAllWidgets(): Promise<void> {
    this.logger.info('rearrangeAllWidgets');
    for (const [windowKey, widget] of this.widgets) {
      if (!this.windowInfo) return;
      const overlay = this.overlayManagerService.getWindowByName(windowKey);
      try {
        if (overlay) await widget.initPosition(this.windowInfo, overlay);
      } catch (error) {
        this.logger.warn('Failed to reposition widget window', { widget: windowKey }, error);
      }
    }
  }

  /** Every usable report of the game's window. */
  protected async onGameInfoChanged(_report: GameWindowUpdatedEvent): Promise<void> {}

  /** The first usable report, before the windows open. */
  protected async onGameWindowOpened(): Promise<void> {}

  /** The exit of the manifest's last game, before the windows close. */
  protected async onGameWindowClosed(): Promise<void> {}

  /** The game's window as the overlay manager last heard of it, also from before the start of this controller. */
  protected findGameWindow(): GameWindowInfo | null {
    return toGameWindowInfo(this.overlayManagerService.getWindowOfGame(this.manifest.gameIds));
  }

  async #onGameInfoUpdated(report: GameWindowUpdatedEvent): Promise<void> {
    // Where two games have one manifest, the one behind reports too.
    const inFront = report.gameWindowInfo && this.findGameWindow();
    const state = this.getWindowState({ ...report, gameWindowInfo: inFront });
    if (state === GameWindowState.IGNORE) return;
    this.windowInfo = inFront;
    await this.onGameInfoChanged(report);
    if (state === GameWindowState.RESOLUTION_CHANGET) await this.rearrangeAllWidgets();
    if (state !== GameWindowState.OPENED) return;
    await this.onGameWindowOpened();
    await this.openAllOverlayWindows();
  }

  async #onGameExit({ classId }: GameLaunchedEvent): Promise<void> {
    const { gameIds } = this.manifest;
    if (!gameIds.includes(classId)) return;
    // Another game of the manifest goes on, and reports its window when it comes to the front.
    if (this.overlayManagerService.getWindowOfGame(gameIds.filter((id) => id !== classId))) return;
    this.windowInfo = null;
    try {
      await this.onGameWindowClosed();
    } catch (error) {
      this.logger.error('unable to onGameWindowClosed', error);
    }
    await this.closeAllOverlayWindows();
  }

  async #onOverlayWindowStuck({ windowKey }: { windowKey: string }): Promise<void> {
    if (!this.widgets.has(windowKey)) return;
    this.logger.warn('reopening stuck overlay window', windowKey);
    await this.openOverlayWindow(windowKey);
  }

  #takeGameWindow(): GameWindowInfo | null {
    const window = this.findGameWindow();
    if (window) return window;
    const game = this.overlayManagerService.getActiveGameInfo();
    // Not the whole record: a command line can hold the game client's password.
    this.logger.error(`activeGameInfo not compatible: ${JSON.stringify(game, ['classId', 'name'])}`);
    return null;
  }

  async #isWanted(widget: OverlayWidgetEntry): Promise<boolean> {
    if (!this.windowInfo) return false;
    const isAllowed = widget.shouldOpen ? await widget.shouldOpen(this.windowInfo) : true;
    return isAllowed && this.windowInfo !== null;
  }

  async #prepare(widget: OverlayWidgetEntry, overlay: OverlayWindow): Promise<void> {
    const windowInfo = this.windowInfo;
    if (!windowInfo) return;
    await widget.onOpen?.(windowInfo, overlay);
    // Games often change their resolution just after their window appears.
    await widget.initPosition(this.windowInfo ?? windowInfo, overlay);
  }

  async #close(overlay: OverlayWindow): Promise<void> {
    this.widgets.get(overlay.name)?.onClose?.(this.windowInfo, overlay);
    const { promise: closed, resolve } = Promise.withResolvers<void>();
    using _listening = overlay.window.once('closed', resolve);
    overlay.window.close();
    await withTimeLimit(this.#clock, overlayWindowCloseTimeoutMs, closed).catch(() => this.#destroy(overlay));
  }

  #destroy({ name, window }: OverlayWindow): void {
    this.logger.warn(`window ${name} did not close in time, destroying it`);
    try {
      window.destroy();
    } catch (error) {
      this.logger.error(`unable to destroy window ${name}`, error);
    }
  }
}
