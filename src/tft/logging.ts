/*
 * Gives the TFT code loggers that share one log and differ by category. A caller passes a member
 * of the enum to getLogger, which hands its text on to the shared logger; provider-records does so
 * once, while its module loads.
 */
import { getNGFLogger } from '@corvantile/common/core/logger/logger';
import type { Logger } from '@corvantile/framework/log-levels';

/** The names under which the TFT code logs; the value stands in each line. */
export enum TftLoggingCategory {
  /**
   * The values are written out, so renaming a member alone leaves the log lines as they were. A
   * search through the logs depends on the value.
   */
  TftClientStateService = 'TftClientStateService',
  TftLauncherController = 'TftLauncherController',
  TftController = 'TftController',
  TftApi = 'TftApi',
  TftStaticDataService = 'TftStaticDataService',
  TftDynamicDataService = 'TftDynamicDataService',
  TftOverlayController = 'TftOverlayController',
  TftEventBus = 'TftEventBus',
  TftOverlayControllerHotkeys = 'TftOverlayControllerHotkeys',
  TftWindowsController = 'TftWindowsController',
  TftOverlayControllerProfile = 'TftOverlayControllerProfile',
  TftLiveCompanionController = 'TftLiveCompanionController',
  TftPreGameDataService = 'TftPreGameDataService',
  TftLiveGameDataService = 'TftLiveGameDataService',
  TftRecommendedCompositionsService = 'TftRecommendedCompositionsService',
  TftCurrentSummonerSpecificDataService = 'TftCurrentSummonerSpecificDataService',
  TftCompetitorsMatchHistoryService = 'TftCompetitorsMatchHistoryService',
  TftOverlayServiceIn = 'TftOverlayServiceIn',
  TftNotificationsService = 'TftNotificationsService',
  TftSettingsService = 'TftSettingsService',
  TftGameWindowOCRControllerImpl = 'TftGameWindowOCRControllerImpl',
}

/** Writes to `TFT.log`. */
export function getLogger(name: TftLoggingCategory): Logger {
  // The first argument is the same for every category, which brings their lines together in one
  // place.
  return getNGFLogger('TFT', name);
}
