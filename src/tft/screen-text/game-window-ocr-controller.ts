/*
 * Ties the shared screen reader to TFT and lets it capture only while both the user's setting and
 * a remote flag are on. From the game's start to its stop it listens for flag updates, and lets
 * the base bring the capture in line with `isOcrEnabled` after each one.
 */
import type { Registry } from '@corvantile/common/core/registry/registry';
import { NGFGameWindowOCRControllerImpl } from '@corvantile/common/ngf/game-window-ocr/ngf-game-window-ocr.impl';
import { FeatureKey } from '@corvantile/corv-shared/common/types/desktop/feature-flags.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import { tftManifest } from '@corvantile/game-tft/manifest';
import { getLogger, TftLoggingCategory } from '../logging';

/** Reads the game's screen like any other game's, but only while a remote flag allows it too. */
export class TftGameWindowOCRControllerImpl extends NGFGameWindowOCRControllerImpl {
  /**
   * Field initialisers run after `super(...)` returns, so the base's `eventBus` can be read here.
   */
  readonly #subscriptions = new SubscriptionScope(this.eventBus);

  constructor(registry: Registry) {
    super({ manifest: tftManifest, feature: { enable: true, 'screenshot-hotkey': 'F8' }, registry });
    this.logger = getLogger(TftLoggingCategory.TftGameWindowOCRControllerImpl);
    this.logger.info('OCR for Tft created');
  }

  override async onGameStarted(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info('OCR for Tft started');
    // The base reads the flag when its engine is ready; a capture that began earlier would be without it.
    let isEngineReady = false;
    this.#subscriptions.listen(
      CommonEventBusKeys.FEATURE_FLAG_UPDATED_ELECTRON,
      () => isEngineReady && this.syncCaptureState(),
    );
    // Should this fail, `isEngineReady` stays false and flag updates keep doing nothing.
    await super.onGameStarted(gameInfo);
    isEngineReady = true;
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info('OCR for Tft stopped');
    // Comes before the base stops, so that a flag update in the meantime cannot sync the capture
    // again.
    this.#subscriptions.clear();
    await super.onGameStopped(gameInfo);
  }

  override [Symbol.dispose](): void {
    this.#subscriptions.clear();
    super[Symbol.dispose]();
  }

  protected override isOcrEnabled(): boolean {
    const isSettingOn = super.isOcrEnabled();
    const flag = this.featureFlagsService.getFeatureState(FeatureKey.TftGameWindowOCR);
    this.logger.info(`OCR for Tft enabled ${isSettingOn} feature flag is ${flag}`);
    // The strict comparison counts a flag without a value as off.
    return isSettingOn && flag === true;
  }
}
