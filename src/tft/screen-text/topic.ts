/*
 * Registers the screen reader and a launcher that holds this one controller, and later starts
 * them. `register` must come before `start`, which resolves the launcher by its key and waits for
 * its run.
 */
import { BaseGameLauncherController } from '@corvantile/common/game-controllers/base-game-launcher-controller';
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import {
  NGFSettingsDefaultValues,
  NGFSettingsKey,
} from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { tftManifest } from '@corvantile/game-tft/manifest';
import { TftServiceKey as Key } from '../service-keys';
import { TftGameWindowOCRControllerImpl } from './game-window-ocr-controller';

/** The text on the game's screen. It has a launcher of its own, since preparing its engine can take long. */
export const screenTextTopic: GameTopic = {
  register(registry) {
    registry.add(Key.TftGameWindowOCRController, TftGameWindowOCRControllerImpl, CoreKey.Registry);
    registry.addFactory(
      Key.TftOcrLauncher,
      () =>
        new BaseGameLauncherController(registry.resolve(Key.TftEventBus), registry.resolve(CoreKey.Clock), {
          manifest: tftManifest,
          controllers: [['TftGameWindowOCRController', registry.resolve(Key.TftGameWindowOCRController)]],
        }),
    );
  },

  async start(registry) {
    const defaults = {
      [NGFSettingsKey.GAME_WINDOW_OCR_ENABLED]: NGFSettingsDefaultValues.GAME_WINDOW_OCR_ENABLED,
    };
    // Connected before the launcher runs, so that the setting has its default when the controller
    // starts.
    registry.resolve(Common.AppSettingsService).connectDefaultSettings(defaults, tftManifest.game);
    await registry.resolve(Key.TftOcrLauncher).run();
  },
};
