import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameManifest, NGFFeatureConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Timers } from '@corvantile/framework/time/waits';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import {
  BaseOverlayControllerImpl,
  type OverlayWidgetEntry,
} from '../../game-controllers/overlay/base-overlay-controller.impl';
import type { AppSettingsService } from '../../services/app-settings-service/app-settings-service.types';
import type { OverlayManagerService } from '../../services/overlay-manager-service/overlay-manager-service.types';
import { setWindowBoundsToFullScreen } from '../../utils/widget-position';
import { followGameSetting } from './follow-game-setting';
import { NGFOlHotkeysManager } from './ngf-ol-hotkeys-manager';

/** The page belongs to the web app, whose own background would hide the game. */
const TRANSPARENT_PAGE = 'html, body { background: transparent !important; }';

/** The feature `IN_GAME_OVERLAY`: a page of the web app over the whole game, with the hotkeys that it asks for. */
export class NGFOverlayControllerImpl extends BaseOverlayControllerImpl {
  protected override readonly logger = getLogger(LoggingCategory.NGFOverlayController);
  protected readonly widgets = new Map<string, OverlayWidgetEntry>();
  /** An "off" that follows an "on" must wait for the opening, or it would find nothing to close. */
  readonly #overlayStateSync = new SerialQueue();
  readonly #hotkeysManager: NGFOlHotkeysManager;
  readonly #settings: AppSettingsService;
  #settingChanges: Disposable | undefined;
  #isGameRunning = false;

  constructor(
    protected readonly manifest: GameManifest,
    { windowKey }: NGFFeatureConfig,
    eventBus: BaseEventBus,
    settings: AppSettingsService,
    overlayManager: OverlayManagerService,
    clock: Timers,
  ) {
    super(eventBus, overlayManager, clock);
    this.#settings = settings;
    this.#hotkeysManager = new NGFOlHotkeysManager(manifest, eventBus, settings, overlayManager);
    // A window of another game is none of this one's: it would show that game's page, and close with this game.
    const isOwnWindow = typeof windowKey === 'string' && Object.hasOwn(manifest.windows, windowKey);
    if (isOwnWindow) this.widgets.set(windowKey, this.#fullScreenWidget());
    else
      this.logger.error(
        `IN_GAME_OVERLAY feature for ${manifest.game} has no ${windowKey ? 'window of its own' : 'windowKey'}, overlay window disabled`,
      );
  }

  override async onGameStarted(gameInfo: GameLaunchedEvent): Promise<void> {
    this.#isGameRunning = true;
    dispose(this.#settingChanges);
    const setting = { key: NGFSettingsKey.IN_GAME_OVERLAY_ENABLED, game: this.manifest.game };
    this.#settingChanges = followGameSetting(this.eventBus, setting, () => this.syncOverlayState());
    if (this.isOverlayEnabled()) this.#hotkeysManager.start();
    await super.onGameStarted(gameInfo);
    // A window that was reported before this start is not reported again. The other features need not wait for it.
    if (this.findGameWindow()) void this.syncOverlayState();
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    this.#standDown();
    await super.onGameStopped(gameInfo);
    // Without an exit report it would still be held, and the next run's window would not count as new.
    this.windowInfo = null;
    await this.syncOverlayState();
  }

  override [Symbol.dispose](): void {
    this.#standDown();
    super[Symbol.dispose]();
  }

  isOverlayEnabled(): boolean {
    return Boolean(this.#settings.get(NGFSettingsKey.IN_GAME_OVERLAY_ENABLED, this.manifest.game));
  }

  /** Brings window and hotkeys in line with the game and the setting, after all earlier such steps. */
  async syncOverlayState(): Promise<void> {
    try {
      await this.#overlayStateSync.add(() =>
        this.#isOverlayWanted() ? this.#switchOn() : this.#switchOff(),
      );
    } catch (error) {
      this.logger.error('Unable to synchronize overlay state', error);
    }
  }

  override async rearrangeAllWidgets(): Promise<void> {
    await super.rearrangeAllWidgets();
    if (!this.windowInfo) return;
    const { size, logicWidth, logicHeight } = this.windowInfo;
    const resolution = { ...size, logicalWidth: logicWidth, logicalHeight: logicHeight };
    this.eventBus.dispatchEvent(
      CommonEventBusKeys.OVERLAY_RESOLUTION_CHANGED,
      resolution,
      this.manifest.game,
    );
  }

  #isOverlayWanted(): boolean {
    return this.#isGameRunning && this.isOverlayEnabled();
  }

  async #switchOn(): Promise<void> {
    this.#hotkeysManager.start();
    await this.openAllOverlayWindows();
  }

  async #switchOff(): Promise<void> {
    this.#hotkeysManager.stop();
    await this.closeAllOverlayWindows();
  }

  #standDown(): void {
    this.#isGameRunning = false;
    dispose(this.#settingChanges);
    this.#hotkeysManager.stop();
  }

  #fullScreenWidget(): OverlayWidgetEntry {
    return {
      shouldOpen: () => this.#isOverlayWanted(),
      onOpen: async (_windowInfo, { window }) => {
        window.setBackgroundColor('#00000000');
        // The sheet ends with its document, and a page that crashed or reloads itself gets a new one.
        window.page.on('navigated', () =>
          window.page
            .insertCss(TRANSPARENT_PAGE)
            .catch((error: unknown) => this.logger.warn('Unable to keep the overlay transparent', error)),
        );
        await window.page.insertCss(TRANSPARENT_PAGE);
      },
      initPosition: ({ size }, browserWindow) =>
        setWindowBoundsToFullScreen({
          browserWindow,
          physicalGameWidth: size.width,
          physicalGameHeight: size.height,
        }),
    };
  }
}
