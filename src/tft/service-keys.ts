import type { GameBound } from '@corvantile/common/game-controllers/base-game-controller';
import type { BaseGameLauncherController } from '@corvantile/common/game-controllers/base-game-launcher-controller';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { service } from '@corvantile/framework/keys';
import type { TftClientStateService } from './client/client-state-service.types';
import type { TftLauncherControllerImpl } from './client/launcher-controller';
import type { TftLiveGameDataService } from './live-data/live-game-data-service.types';
import type { SetDataSettings, TftDataService } from './set-data/data-service.types';
import type { TftStaticDataService } from './set-data/static-data-service.types';

/** Every lasting object of the TFT module, by topic. */
export const TftServiceKey = {
  TftEventBus: service<BaseEventBus>('tft-event-bus'),

  // client
  TftClientStateService: service<TftClientStateService>('tft-client-state-service'),
  TftLauncherController: service<TftLauncherControllerImpl>('tft-launcher-controller'),

  // set-data
  TftStaticDataService: service<TftStaticDataService>('tft-static-data-service'),
  TftDataService: service<TftDataService>('tft-data-service'),

  // live-data
  TftLiveGameDataService: service<TftLiveGameDataService>('tft-live-game-data-service'),
  TftLiveDataController: service<GameBound>('tft-live-data-controller'),

  // live-companion
  TftOverlayProfileController: service<GameBound>('tft-overlay-profile-controller'),

  // screen-text
  TftGameWindowOCRController: service<GameBound>('tft-game-window-ocr-controller'),
  TftOcrLauncher: service<BaseGameLauncherController>('tft-ocr-launcher'),

  // match-help

  // overlay
  TftSettingsService: service<SetDataSettings>('tft-settings-service'),
} as const;
