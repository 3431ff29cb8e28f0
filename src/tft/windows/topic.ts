/*
 * Wires the desktop bridge and the windows controller of TFT out of services that the registry
 * holds. `register` adds a factory for each, and `start` resolves the bridge and hands it to the
 * common bridge service. The controller takes the bridge too, since it asks there whether the
 * companion has its own window and leaves the companion's starting guide there.
 */
import type { Registry } from '@corvantile/common/core/registry/registry';
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { operationsOf } from '@corvantile/common/utils/operations-of';
import { TFT_DESKTOP_BRIDGE, type TftDesktopBridge } from '@corvantile/game-tft/desktop-bridge';
import { TftServiceKey as Key } from '../service-keys';
import { createDesktopBridge } from './desktop-bridge';
import { GameSetUpdates } from './game-set-updates';
import { withPlacesByName, withSettingsByName } from './names-of-web-app';
import { TftWindowsControllerImpl } from './windows-controller';

/** The main and the live companion window: when they come up, and what their pages call. */
export const windowsTopic: GameTopic = {
  // Nothing is resolved in here but inside the factories, so the services that they need may be
  // registered later than this topic.
  register(registry) {
    registry.addFactory(Key.TftDesktopBridgeService, () => createBridge(registry));
    registry.addFactory(Key.TftWindowsController, () => createController(registry));
  },

  start(registry) {
    // `createBridge` adds the web app's names while it builds the bridge's services, so they are
    // in place before the pages can call them.
    const bridge = registry.resolve(Key.TftDesktopBridgeService);
    registry.resolve(Common.BridgeService).bootstrapWindowBridge(TFT_DESKTOP_BRIDGE, bridge);
  },
};

/**
 * `withSettingsByName` and `withPlacesByName` write their operations onto the resolved service and
 * return that same object. Whoever else holds it sees the added names as well, and an operation
 * that already had such a name is replaced.
 */
function createBridge(registry: Registry): TftDesktopBridge {
  // Used twice: as a service of its own, and as the store that the named places are read from and
  // written to.
  const settingsService = registry.resolve(Common.AppSettingsService);
  const services = {
    tftClientStateService: registry.resolve(Key.TftClientStateService),
    i18nService: registry.resolve(Common.I18n),
    envService: registry.resolve(Common.EnvService),
    settingsService,
    windowsManagerService: registry.resolve(Common.WindowsManagerService),
    desktopBridge: registry.resolve(Common.DesktopBridgeService),
    logsService: registry.resolve(Common.LogsService),
    displaysService: registry.resolve(Common.DisplaysService),
    featureFlagsService: registry.resolve(Common.FeatureFlagsService),
    dataService: registry.resolve(Key.TftDataService),
    staticDataService: registry.resolve(Key.TftStaticDataService),
    tftSettingsService: withSettingsByName(registry.resolve(Key.TftSettingsService), settingsService),
    dimensionsService: withPlacesByName(registry.resolve(Key.TftDimensionsService)),
    liveDataService: registry.resolve(Key.TftLiveGameDataService),
    preGameDataService: registry.resolve(Key.TftPreGameDataService),
    // Without `getRawAccountInfo`, whose answer holds a credential.
    accountService: operationsOf(registry.resolve(Common.AccountService), [
      'setData',
      'getData',
      'findSettingsValue',
      'getAbTestKey',
      'updateAccountInfo',
    ]),
    currentSummonerSpecificDataService: registry.resolve(Key.TftCurrentSummonerSpecificDataService),
    recommendedCompositionsService: registry.resolve(Key.TftRecommendedCompositionsService),
    competitorsMatchHistoryService: registry.resolve(Key.TftCompetitorsMatchHistoryService),
  };
  return createDesktopBridge(services, registry.resolve(CoreKey.Runtime).desktop);
}

function createController(registry: Registry): TftWindowsControllerImpl {
  // The controller and `GameSetUpdates` must share these three: the controller reads the set from
  // `data` when it hands over a guide, and has `GameSetUpdates` bring that set up to date.
  const bus = registry.resolve(Key.TftEventBus);
  const clientState = registry.resolve(Key.TftClientStateService);
  const data = registry.resolve(Key.TftDataService);
  return new TftWindowsControllerImpl(bus, registry.resolve(CoreKey.Clock), {
    clientState,
    data,
    auth: registry.resolve(Common.AuthService),
    windows: registry.resolve(Common.WindowsManagerService),
    displays: registry.resolve(Common.DisplaysService),
    store: registry.resolve(Common.LocalStoreService),
    games: registry.resolve(Common.GameManagerService),
    overlays: registry.resolve(Common.OverlayManagerService),
    bridge: registry.resolve(Key.TftDesktopBridgeService),
    gameSets: new GameSetUpdates(bus, clientState, registry.resolve(Key.TftSettingsService), data),
  });
}
