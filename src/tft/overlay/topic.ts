/*
 * Wires the overlay's services into the registry and starts the two that have to exist from the
 * beginning. Registering names a class and the keys of its constructor arguments, or a factory
 * where the arguments are not a plain list of services. Starting comes afterwards: it resolves the
 * compositions feed, then the bridge, which draws in the services it exposes.
 */
import type { Registry } from '@corvantile/common/core/registry/registry';
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { TFT_OVERLAY_BRIDGE, type TftOverlayBridge } from '@corvantile/game-tft/overlay/overlay-bridge';
import { TftServiceKey as Key } from '../service-keys';
import { TftAnalyticsServiceImpl } from './analytics-service';
import { TftDimensionsServiceImpl } from './dimensions-service';
import { TftHotkeysControllerImpl } from './hotkeys-controller';
import { TftNotificationsServiceImpl } from './notifications-service';
import { createOverlayBridge } from './overlay-bridge-service';
import { TftOverlayControllerImpl } from './overlay-controller';
import { TftOverlayServiceImpl } from './overlay-service';
import { SelectableCompositionsFeed } from './selectable-compositions';
import { TftSettingsServiceImpl } from './settings-service';

/** The three windows over the running game: when they are open, their settings and hotkeys, and their bridge. */
export const overlayTopic: GameTopic = {
  register(registry) {
    const { TftEventBus: Bus, TftSettingsService: Settings } = Key;
    registry.add(Key.TftAnalyticsService, TftAnalyticsServiceImpl);
    // The keys after the class stand in the order of its constructor's parameters: bus, analytics,
    // app settings. A change to a constructor needs the same change here, and this holds for the
    // other registrations too.
    registry.add(Settings, TftSettingsServiceImpl, Bus, Key.TftAnalyticsService, Common.AppSettingsService);
    // The third key supplies the feed's statistics, of which it uses getMetricsData() alone. The
    // settings come last, as the receiver of what the feed works out.
    registry.add(
      Key.TftSelectableCompositions,
      SelectableCompositionsFeed,
      Bus,
      Key.TftDataService,
      Key.TftCurrentSummonerSpecificDataService,
      Settings,
    );
    registry.add(
      Key.TftDimensionsService,
      TftDimensionsServiceImpl,
      Bus,
      Common.AppSettingsService,
      Settings,
    );
    registry.add(Key.TftOverlayService, TftOverlayServiceImpl, Bus, Settings, Common.OverlayManagerService);
    // Time comes from the registry's clock, so tests can move it by hand.
    registry.add(Key.TftNotificationsService, TftNotificationsServiceImpl, Bus, CoreKey.Clock, Settings);
    registry.add(
      Key.TftHotkeysController,
      TftHotkeysControllerImpl,
      Key.TftClientStateService,
      Common.OverlayManagerService,
      Bus,
      Common.AppSettingsService,
      Settings,
    );
    // The closures resolve their services when the factory runs and not at registration. Services
    // of other topics can therefore be registered later than this one.
    registry.addFactory(Key.TftOverlayController, () => createController(registry));
    registry.addFactory(Key.TftOverlayBridgeService, () => createBridge(registry));
  },

  start(registry) {
    // The result is dropped on purpose. The feed works through the listeners that its constructor
    // adds, and no registration here asks for it, so without this line the settings would not hear
    // of a match's compositions.
    registry.resolve(Key.TftSelectableCompositions);
    registry
      .resolve(Common.BridgeService)
      .bootstrapWindowBridge(TFT_OVERLAY_BRIDGE, registry.resolve(Key.TftOverlayBridgeService));
  },
};

/**
 * Bus and clock go in by position, the rest by name, so the order of the entries below does not
 * matter.
 */
function createController(registry: Registry): TftOverlayControllerImpl {
  return new TftOverlayControllerImpl(registry.resolve(Key.TftEventBus), registry.resolve(CoreKey.Clock), {
    client: registry.resolve(Key.TftClientStateService),
    data: registry.resolve(Key.TftDataService),
    recommendations: registry.resolve(Key.TftRecommendedCompositionsService),
    overlay: registry.resolve(Key.TftOverlayService),
    dimensions: registry.resolve(Key.TftDimensionsService),
    settings: registry.resolve(Key.TftSettingsService),
    windows: registry.resolve(Common.WindowsManagerService),
    overlays: registry.resolve(Common.OverlayManagerService),
    appSettings: registry.resolve(Common.AppSettingsService),
  });
}

function createBridge(registry: Registry): TftOverlayBridge {
  // The names are what createOverlayBridge() looks its services up by, so they are part of its
  // contract, unlike the registry keys beside them.
  const services = {
    i18nService: registry.resolve(Common.I18n),
    displayService: registry.resolve(Common.DisplaysService),
    accountService: registry.resolve(Common.AccountService),
    dataService: registry.resolve(Key.TftDataService),
    staticDataService: registry.resolve(Key.TftStaticDataService),
    settingsService: registry.resolve(Key.TftSettingsService),
    dimensionsService: registry.resolve(Key.TftDimensionsService),
    overlayService: registry.resolve(Key.TftOverlayService),
    notificationsService: registry.resolve(Key.TftNotificationsService),
    liveDataService: registry.resolve(Key.TftLiveGameDataService),
    preGameDataService: registry.resolve(Key.TftPreGameDataService),
    currentSummonerSpecificDataService: registry.resolve(Key.TftCurrentSummonerSpecificDataService),
    recommendedCompositionsService: registry.resolve(Key.TftRecommendedCompositionsService),
    competitorsMatchHistoryService: registry.resolve(Key.TftCompetitorsMatchHistoryService),
  };
  // Environment, app settings and client state are passed beside the named services, and their
  // order counts.
  return createOverlayBridge(
    services,
    registry.resolve(Common.EnvService),
    registry.resolve(Common.AppSettingsService),
    registry.resolve(Key.TftClientStateService),
  );
}
