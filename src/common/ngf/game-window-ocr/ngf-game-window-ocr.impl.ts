/*
 * Captures the window of a running game for text recognition and passes the frames to a session,
 * for as long as the game runs and the setting allows it. A launch prepares the injector and the
 * engine, then subscribes to changes of the setting, the feature flags and the running games. Most
 * of these lead to `syncCaptureState`, which compares what is wanted with what runs and starts or
 * stops the capture. The launch, the session and the capturing flag are separate state, because a
 * native error ends the capturing but not the other two.
 */
import { EventProp } from '@corvantile/corv-shared/common/types/analytics.types';
import { FeatureKey } from '@corvantile/corv-shared/common/types/desktop/feature-flags.types';
import { NGFSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameManifest, NGFFeatureConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { OcrError } from '@corvantile/corv-shared/desktop/types/ocr';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Logger } from '@corvantile/framework/log-levels';
import type { CapturePlatform } from '@corvantile/platform/capture/capture-platform.types';
import type { OCRGameCapture } from '@corvantile/platform/capture/ocr-module.types';
import { CorvCapInjector } from '../../core/corvcap/corvcap-injector';
import { getNGFLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { GameBound } from '../../game-controllers/base-game-controller';
import { isReportOf } from '../../game-controllers/game-run';
import { CommonServiceKey as Key, CoreKey } from '../../service-keys';
import type { AppSettingsService } from '../../services/app-settings-service/app-settings-service.types';
import type { FeatureFlagsService } from '../../services/feature-flags-service/feature-flags-service.types';
import type { GameManagerService } from '../../services/game-manager-service/game-manager-service.types';
import type { NGFFeatureContext } from '../ngf-feature.types';
import { followGameSetting } from '../overlay/follow-game-setting';
import { createOcrCapture } from './ocr';
import type { ScreenshotContext } from './ocr-screenshots';
import { OcrSession } from './ocr-session';
import { ensureOneOcrEngine } from './oneocr-setup';

/**
 * Used when the feature's configuration has no number above zero as its period.
 */
export const DEFAULT_OCR_PERIOD_MS = 500;
export const INJECTION_RECHECK_MS = 4000;

/** Reads the text in a game's window while the game runs. A built-in game derives from it to add a gate of its own. */
export class NGFGameWindowOCRControllerImpl implements GameBound, Disposable {
  protected readonly manifest: GameManifest;
  protected readonly eventBus: BaseEventBus;
  protected readonly appSettingsService: AppSettingsService;
  protected readonly featureFlagsService: FeatureFlagsService;
  protected logger: Logger;
  readonly #feature: NGFFeatureConfig;
  readonly #games: Pick<GameManagerService, 'getRunningGames'>;
  readonly #helpers: CapturePlatform;
  readonly #context: Omit<ScreenshotContext, 'logger'>;
  readonly #injector: CorvCapInjector;
  /**
   * Made at the first capture and kept for later launches. A failed creation leaves it undefined,
   * so the next start tries again.
   */
  #ocrCapture: OCRGameCapture | undefined;
  /**
   * Kept once it is known; while undefined, each launch asks for it again and the capture starts
   * without that option.
   */
  #oneOcrDir: string | undefined;
  /** The game that is read. */
  #launch: { pid: number; readonly subscriptions: DisposableStack } | undefined;
  /** Outlasts a native error, unlike `isCapturing`. */
  #session: OcrSession | undefined;
  /**
   * Cleared by a native error too, so that the next sync starts the capture anew.
   */
  #isCapturing = false;

  /**
   * The logger is left out of the context and added when a session is made, so a session gets the
   * one that is set by then.
   */
  constructor({ manifest, feature, registry }: Omit<NGFFeatureContext, 'storage'>) {
    this.manifest = manifest;
    this.eventBus = registry.resolve(Key.CommonEventBus);
    this.appSettingsService = registry.resolve(Key.AppSettingsService);
    this.featureFlagsService = registry.resolve(Key.FeatureFlagsService);
    this.logger = getNGFLogger(manifest.game, LoggingCategory.GameWindowOCRControllerImpl);
    this.#feature = feature;
    this.#games = registry.resolve(Key.GameManagerService);
    this.#helpers = registry.resolve(CoreKey.Capture);
    this.#context = {
      game: manifest.game,
      endpoint: registry.resolve(Key.EnvService).getConfig().gameSamplesUploadAPI,
      auth: registry.resolve(Key.AuthService),
      runtime: registry.resolve(CoreKey.Runtime),
      clock: registry.resolve(CoreKey.Clock),
    };
    this.#injector = new CorvCapInjector(this.#helpers, this.#context.clock, this.logger);
  }

  /**
   * A report without a pid changes nothing, not even an earlier launch. Any other replaces the
   * launch before it, with its subscriptions and its capture.
   */
  async onGameStarted({ pid }: GameLaunchedEvent): Promise<void> {
    if (!pid) return this.logger.warn('game started without pid');
    this.#endLaunch();
    // The local reference tells after the waits below whether this launch is still the current
    // one: its end, or a newer launch, disposes the stack. Checking `#launch` alone would mistake
    // the newer one for this.
    const { subscriptions } = (this.#launch = { pid, subscriptions: new DisposableStack() });
    const { game, clock, runtime } = this.#context;
    await this.#injector.setup();
    const { userData } = runtime.app.paths;
    this.#oneOcrDir ??= await ensureOneOcrEngine({
      helpers: this.#helpers,
      clock,
      userData,
      logger: this.logger,
    });
    // The game may have ended meanwhile.
    if (subscriptions.disposed) return;

    const setting = { key: NGFSettingsKey.GAME_WINDOW_OCR_ENABLED, game };
    subscriptions.use(followGameSetting(this.eventBus, setting, () => this.syncCaptureState()));
    subscriptions.use(
      this.eventBus.addEventListener(CommonEventBusKeys.FEATURE_FLAG_UPDATED_ELECTRON, () => {
        // Without a running capture there is nothing to update, as each start reads the flag
        // itself.
        if (this.#isCapturing) this.#registerScreenshotHotkey();
      }),
    );
    for (const change of [DesktopEventBusKeys.GAME_LAUNCHED, DesktopEventBusKeys.GAME_EXIT])
      subscriptions.use(this.eventBus.addEventListener(change, () => this.#followNewestGame()));
    this.syncCaptureState();
  }

  async onGameStopped(_gameInfo: GameLaunchedEvent): Promise<void> {
    this.#endLaunch();
  }

  /**
   * The launch goes first, because stopping the capture still uses the injector.
   */
  [Symbol.dispose](): void {
    this.#endLaunch();
    dispose(this.#injector);
  }

  /**
   * The gate that a derived class can narrow. It is asked at each sync only, so whatever changes
   * its answer must call `syncCaptureState`. A setting without a value counts as off.
   */
  protected isOcrEnabled(): boolean {
    return Boolean(this.appSettingsService.get(NGFSettingsKey.GAME_WINDOW_OCR_ENABLED, this.manifest.game));
  }

  /**
   * Can be called at any time and repeatedly: a capture that already runs is left alone, and
   * without a launch nothing starts.
   */
  protected syncCaptureState(): void {
    if (!this.isOcrEnabled()) this.stopCapture();
    else if (this.#launch && !this.#isCapturing) this.#startCaptureForGame(this.#launch.pid);
  }

  /**
   * The watch and the session end even when nothing is capturing, since a native error clears only
   * the flag. The flag falls before the native call, so a stop that throws is logged and still
   * leaves room for a new start.
   */
  protected stopCapture(): void {
    this.#injector.stopWatch();
    dispose(this.#session);
    this.#session = undefined;
    if (!this.#isCapturing) return;
    this.#isCapturing = false;
    try {
      this.#ocrCapture?.stopCapture();
      this.logger.info('OCR stopped');
    } catch (error) {
      this.logger.error('unable to stop OCR:', error);
    }
  }

  /** Several games of the manifest can run at once, and each may end, or crash and come back, before the others. */
  #followNewestGame(): void {
    // Takes the last match in the list. If games 10 and 20 run and 20 is being read, the exit of
    // 20 leaves 10, and the capture moves there. With none left nothing happens here;
    // `onGameStopped` ends the launch.
    const { pid } = this.#games.getRunningGames().findLast((game) => isReportOf(this.manifest, game)) ?? {};
    if (!pid || !this.#launch || pid === this.#launch.pid) return;
    // The new pid must be set before the sync, which reads it, and the old capture stopped, or the
    // sync would take it for the wanted one. The subscriptions carry on.
    this.#launch.pid = pid;
    this.stopCapture();
    this.syncCaptureState();
  }

  /**
   * With the subscriptions and the launch gone first, no event can start the capture again.
   * Harmless when there is no launch.
   */
  #endLaunch(): void {
    this.#launch?.subscriptions.dispose();
    this.#launch = undefined;
    this.stopCapture();
  }

  #startCaptureForGame(pid: number): void {
    // After a native error the old session and watch are still there.
    this.stopCapture();
    // Not before it is needed: most runs of the app never see this game.
    const capture = (this.#ocrCapture ??= this.#createOcrCapture());
    if (!capture) return this.logger.warn('OCR native module unavailable — capture skipped');
    this.#injector.injectIfAbsent(pid);
    try {
      this.#startNativeCapture(capture, pid);
    } catch (error) {
      this.logger.error('unable to start OCR:', error);
    }
  }

  #startNativeCapture(capture: OCRGameCapture, pid: number): void {
    const period = periodOf(this.#feature);
    const result = capture.startCapture(pid, {
      lang: 'en-US',
      period,
      ...(this.#oneOcrDir && { oneOcrDir: this.#oneOcrDir }),
      // A frame that was on its way at the stop finds no session.
      onFrame: (frame, processingMs) => this.#session?.onFrame(frame, processingMs),
      // May come long after the start. The session and the watch stay until the next stop or
      // start.
      onError: (error) => {
        this.#isCapturing = false;
        this.#handleError(error);
      },
    });
    this.#isCapturing = result.ok;
    // No watch or session exists yet at this point, so a refused start leaves nothing to undo, and
    // a later sync may try again.
    if (!result.ok) {
      Mixpanel.trackEvent('OCR start capture error', { [EventProp.Error]: result.problem });
      return this.#handleError(result.problem);
    }
    Mixpanel.trackEvent('OCR start capture');
    this.logger.info(`OCR capture started for pid ${pid}, period ${period} ms`);
    this.#injector.startWatch(pid, INJECTION_RECHECK_MS);
    this.#session = new OcrSession({ ...this.#context, logger: this.logger }, capture, this.eventBus);
    // Needs the session made just above; without one the registration does nothing.
    this.#registerScreenshotHotkey();
  }

  #createOcrCapture(): OCRGameCapture | undefined {
    const { options } = this.#feature;
    try {
      // The options come last, so one named `game` would replace the manifest's. Options that are
      // no record add nothing.
      return createOcrCapture(this.#helpers, { game: this.manifest.game, ...(isRecord(options) && options) });
    } catch (error) {
      this.logger.error('unable to create OCRGameCapture', error);
      return undefined;
    }
  }

  #registerScreenshotHotkey(): void {
    const isFlagOn = this.featureFlagsService.isEnabled(FeatureKey.GameWindowOCRUpload);
    this.#session?.screenshotHotkey.register(this.#feature['screenshot-hotkey'], isFlagOn);
  }

  /**
   * Only logs: neither stops the capture nor retries it.
   */
  #handleError(error: OcrError): void {
    if (error !== OcrError.None) this.logger.error(`OCR error: ${error}`);
  }
}

/**
 * 250 stays 250, while 0, -1, NaN and the string `250` all give 500.
 */
function periodOf({ period }: NGFFeatureConfig): number {
  return typeof period === 'number' && period > 0 ? period : DEFAULT_OCR_PERIOD_MS;
}
