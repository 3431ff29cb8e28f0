import type { GameBound } from '@corvantile/common/game-controllers/base-game-controller';
import type { BaseGameLauncherController } from '@corvantile/common/game-controllers/base-game-launcher-controller';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { service } from '@corvantile/framework/keys';
import type { TftDesktopBridge } from '@corvantile/game-tft/desktop-bridge';
import type { TftOverlayBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import type { TftClientStateService } from './client/client-state-service.types';
import type { TftLauncherControllerImpl } from './client/launcher-controller';
import type { SessionSource } from './client/own-source/session-source';
import type { TftLiveGameDataService } from './live-data/live-game-data-service.types';
import type { TftCompetitorsMatchHistoryServiceImpl } from './match-help/match-history-service';
import type { TftPreGameDataServiceImpl } from './match-help/pre-game-data-service';
import type { TftRecommendedCompositionsServiceImpl } from './match-help/recommended-compositions-service';
import type { TftCurrentSummonerSpecificDataServiceImpl } from './match-help/summoner-metrics-service';
import type { TftAnalyticsServiceImpl } from './overlay/analytics-service';
import type { TftDimensionsServiceImpl } from './overlay/dimensions-service';
import type { TftHotkeysControllerImpl } from './overlay/hotkeys-controller';
import type { TftNotificationsServiceImpl } from './overlay/notifications-service';
import type { TftOverlayControllerImpl } from './overlay/overlay-controller';
import type { TftOverlayServiceImpl } from './overlay/overlay-service';
import type { SelectableCompositionsFeed } from './overlay/selectable-compositions';
import type { TftSettingsServiceImpl } from './overlay/settings-service';
import type { TftDataService } from './set-data/data-service.types';
import type { TftStaticDataService } from './set-data/static-data-service.types';

/** Every lasting object of the TFT module, by topic. */
export const TftServiceKey = {
  TftEventBus: service<BaseEventBus>('tft-event-bus'),

  // client
  TftClientStateService: service<TftClientStateService>('tft-client-state-service'),
  TftSessionSource: service<SessionSource>('tft-session-source'),
  TftLauncherController: service<TftLauncherControllerImpl>('tft-launcher-controller'),

  // set-data
  TftStaticDataService: service<TftStaticDataService>('tft-static-data-service'),
  TftDataService: service<TftDataService>('tft-data-service'),

  // live-data
  TftLiveGameDataService: service<TftLiveGameDataService>('tft-live-game-data-service'),
  TftLiveDataController: service<GameBound>('tft-live-data-controller'),

  // windows
  TftDesktopBridgeService: service<TftDesktopBridge>('tft-desktop-bridge-service'),
  TftWindowsController: service<GameBound>('tft-windows-controller'),

  // live-companion
  TftLiveCompanionController: service<GameBound>('tft-live-companion-controller'),
  TftOverlayProfileController: service<GameBound>('tft-overlay-profile-controller'),

  // screen-text
  TftGameWindowOCRController: service<GameBound>('tft-game-window-ocr-controller'),
  TftOcrLauncher: service<BaseGameLauncherController>('tft-ocr-launcher'),

  // match-help
  TftPreGameDataService: service<TftPreGameDataServiceImpl>('tft-pre-game-data-service'),
  TftCompetitorsMatchHistoryService: service<TftCompetitorsMatchHistoryServiceImpl>(
    'tft-competitors-match-history-service',
  ),
  TftCurrentSummonerSpecificDataService: service<TftCurrentSummonerSpecificDataServiceImpl>(
    'tft-current-summoner-specific-data-service',
  ),
  TftRecommendedCompositionsService: service<TftRecommendedCompositionsServiceImpl>(
    'tft-recommended-compositions-service',
  ),

  // overlay
  TftAnalyticsService: service<TftAnalyticsServiceImpl>('tft-analytics-service'),
  TftSettingsService: service<TftSettingsServiceImpl>('tft-settings-service'),
  TftSelectableCompositions: service<SelectableCompositionsFeed>('tft-selectable-compositions'),
  TftDimensionsService: service<TftDimensionsServiceImpl>('tft-dimensions-service'),
  TftOverlayService: service<TftOverlayServiceImpl>('tft-overlay-service'),
  TftNotificationsService: service<TftNotificationsServiceImpl>('tft-notifications-service'),
  TftHotkeysController: service<TftHotkeysControllerImpl>('tft-hotkeys-controller'),
  TftOverlayController: service<TftOverlayControllerImpl>('tft-overlay-controller'),
  TftOverlayBridgeService: service<TftOverlayBridge>('tft-overlay-bridge-service'),
} as const;
