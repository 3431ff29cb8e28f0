/*
 * Builds the object through which TFT's windows reach the desktop services. It passes the services
 * on, adds short calls that combine settings, displays and client state, and can give a snapshot
 * of the current state as plain values.
 */
import { chooseFolderForSetting } from '@corvantile/common/services/platform-service/misc.utils';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import type {
  TftDesktopBridge,
  TftDesktopBridgeDefaultSerializableState,
  TftDesktopServices,
  TftLCInitialParams,
} from '@corvantile/game-tft/desktop-bridge';
import { TftSettingsKey } from '@corvantile/game-tft/types/desktop/settings.types';
import { GameSet } from '@corvantile/game-tft/types/game-set';
import type { Desktop } from '@corvantile/platform/runtime/desktop.types';

/** The one bridge of TFT's main and live companion windows. */
export function createDesktopBridge(
  services: TftDesktopServices,
  desktop: Pick<Desktop, 'chooseFolder'>,
): TftDesktopBridge {
  const {
    tftClientStateService: clientState,
    settingsService: settings,
    displaysService: displays,
  } = services;
  // Lives as long as the bridge. Null until a window sets it, and reading doesn't clear it.
  let initialParams: TftLCInitialParams | null = null;
  // The spread comes first, so a member defined below wins over a service of the same name.
  return {
    ...services,
    getDefaultSerializableState: async () => snapshotOf(services),
    setTftLCInitialParams: (params) => void (initialParams = params),
    getTftLCInitialParams: () => initialParams,
    // With one display this is false whatever the setting says. With two it is true unless the
    // setting turns it off, so an unset value counts as enabled.
    tftLcAsSeparateWindowEnabled: () =>
      displays.getDisplaysCount() > 1 && !settings.get(TftSettingsKey.TFT_LC_DISABLE_MULTIPLE_SCREENS),
    getTftCurrentDefaultSet: () =>
      validateStrEnumValue(GameSet, settings.get(TftSettingsKey.TFT_CURRENT_DEFAULT_SET)),
    openSelectFolderDialogInCurrentWindow: () =>
      chooseFolderForSetting(desktop, settings, LolSettingsKey.LOL_HIGHLIGHTS_STORAGE_PATH),
    // Being `async`, it gives a promise, and an error in the client state becomes a rejection.
    getState: async () => clientState.getLcState(),
    getOverallStatus: () => clientState.getOverallStatus(),
    getCurrentSummoner: () => clientState.getCurrentSummoner(),
  };
}

/**
 * Reads all services in one go without waiting, so the values belong to the same moment. The
 * setting is forced to a boolean, which turns an unset one into false.
 */
function snapshotOf(services: TftDesktopServices): TftDesktopBridgeDefaultSerializableState {
  const { competitorsMatchHistoryService: histories, settingsService: settings } = services;
  return {
    dataService: { gameSet: services.dataService.getGameSet() },
    staticDataService: { staticData: services.staticDataService.getStaticData() },
    preGameDataService: { preGameData: services.preGameDataService.getPreGameData() },
    accountService: { accountData: services.accountService.getData() },
    competitorsMatchHistoryService: {
      matchHistoryData: histories.getMatchHistoryData(),
      isLoading: histories.getIsLoading(),
    },
    settings: {
      tftLcDisableMultipleScreens: Boolean(settings.get(TftSettingsKey.TFT_LC_DISABLE_MULTIPLE_SCREENS)),
    },
  };
}
