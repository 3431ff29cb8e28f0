/*
 * Wires the overlay into the app in two steps: `register` tells the registry how the overlay's
 * services are made, and `start` connects them to the main event bus, the window bridge and the
 * client followers. The service and the controller take their many collaborators as one object, so
 * the functions at the end build them and no list of keys is given. Both the bridge and the
 * controller are made over the overlay service, which depends on neither of them.
 */
import type { Registry } from '@corvantile/common/core/registry/registry';
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LOL_OVERLAY_BRIDGE } from '@corvantile/game-lol/overlay/overlay-bridge';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { LolServiceKey as Key } from '../service-keys';
import { LolOverlayHotkeysControllerImpl } from './hotkeys/hotkeys-controller';
import { LolOverlayInputTrackingServiceImpl } from './hotkeys/input-tracking-service';
import { LolOverlayMixpanelServiceImpl } from './overlay-analytics';
import { createOverlayBridge } from './overlay-bridge-service';
import { LolOverlayControllerImpl } from './overlay-controller';
import { LolOverlayServiceImpl } from './overlay-service';

/** The window over the running game: when it is open, its hotkeys, and all that its page shows. */
export const overlayTopic: GameTopic = {
  // The factories hold the registry and ask it only when they are called. A factory may therefore
  // name a key that is added after it or by another topic, as long as that key is there when the
  // first resolve comes.
  register(registry) {
    registry.add(Key.LolOverlayMixpanelService, LolOverlayMixpanelServiceImpl);
    registry.add(
      Key.LolOverlayInputTrackingService,
      LolOverlayInputTrackingServiceImpl,
      Key.LolEventBus,
      Key.LolGameSettingsService,
      Common.OverlayManagerService,
    );
    registry.add(
      Key.LolOverlayHotkeysController,
      LolOverlayHotkeysControllerImpl,
      Common.OverlayManagerService,
      Key.LolEventBus,
      Common.AppSettingsService,
      Key.LolOverlayService,
      Key.LolOverlayMixpanelService,
      Key.LcuStateService,
    );
    registry.addFactory(Key.LolOverlayService, () => createService(registry));
    registry.addFactory(Key.LolOverlayController, () => createController(registry));
    registry.addFactory(Key.LolOverlayBridgeService, () =>
      createOverlayBridge(registry.resolve(Key.LolOverlayService), {
        i18n: registry.resolve(Common.I18n),
        env: registry.resolve(Common.EnvService),
        settings: registry.resolve(Common.AppSettingsService),
      }),
    );
  },

  start(registry) {
    // The window that is asked for a build may have to open first.
    registry
      .resolve(CoreKey.MainEventBus)
      .letWait(LOL_IPC_MESSAGE.LOL_LC_ARENA_SELECT_BUILD_BY_PRISMATIC, LolEventBusKeys.LOL_MATCH_BEGUN);
    // The bridge's factory resolves the overlay service in turn, so this line needs the keys of
    // both to be registered.
    registry
      .resolve(Common.BridgeService)
      .bootstrapWindowBridge(LOL_OVERLAY_BRIDGE, registry.resolve(Key.LolOverlayBridgeService));
    // The controller's key is resolved nowhere else in this topic. Without this line nothing here
    // would ask for a controller.
    registry.resolve(Key.ClientFollowers).add(registry.resolve(Key.LolOverlayController));
  },
};

/**
 * Must not resolve the controller: `createController` resolves this service, and the two factories
 * would then call each other in a circle.
 */
function createService(registry: Registry): LolOverlayServiceImpl {
  return new LolOverlayServiceImpl(registry.resolve(Key.LolEventBus), {
    ...sharedServices(registry),
    settings: registry.resolve(Common.AppSettingsService),
    account: registry.resolve(Common.AccountService),
    gql: registry.resolve(Common.GqlApiService),
    windows: registry.resolve(Common.WindowsManagerService),
    desktopBridge: registry.resolve(Key.LolDesktopBridge),
    gameSettings: registry.resolve(Key.LolGameSettingsService),
    companion: registry.resolve(Key.LolLiveCompanionService),
    tierMetrics: registry.resolve(Key.LolLcSummonerTierMetricsService),
    arenaAugments: registry.resolve(Key.LolLcArenaAugmentsService),
    mayhemAugments: registry.resolve(Key.LolLcMayhemAugmentsService),
  });
}

function createController(registry: Registry): LolOverlayControllerImpl {
  return new LolOverlayControllerImpl(registry.resolve(Key.LolEventBus), registry.resolve(CoreKey.Clock), {
    ...sharedServices(registry),
    overlay: registry.resolve(Key.LolOverlayService),
    inputTracking: registry.resolve(Key.LolOverlayInputTrackingService),
  });
}

/**
 * What both constructors take under the same names. The result is spread first into their objects,
 * so an entry of the same name written after it would win.
 */
function sharedServices(registry: Registry) {
  return {
    overlays: registry.resolve(Common.OverlayManagerService),
    client: registry.resolve(Key.LcuStateService),
    staticData: registry.resolve(Key.LolStaticDataService),
    staticCache: registry.resolve(Key.CombosRunesSpells),
    imports: registry.resolve(Key.LolLcImportsService),
    analytics: registry.resolve(Key.LolOverlayMixpanelService),
  };
}
