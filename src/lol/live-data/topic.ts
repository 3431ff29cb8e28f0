/*
 * Wires up the live data part of the program and ties its polling to the course of a match.
 * `register` tells the registry how each service is built and which keys it depends on. `start`
 * then resolves the poller and subscribes it to the match callbacks, so it needs `register` to
 * have run before it.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { LolServiceKey as Key } from '../service-keys';
import { AugmentRouter } from './controllers/augment-router';
import { LolLiveDataControllerImpl } from './controllers/live-data-controller';
import { LolProviderDataControllerImpl } from './controllers/provider-data-controller';
import { LolStaticDataControllerImpl } from './controllers/static-data-controller';
import { GameDataPoller } from './poller/game-data-poller';
import { LolLiveGameDataServiceImpl } from './state/live-game-data-service';
import { LolStaticDataStorageImpl } from './state/static-data-storage';

/** During the match: the game's own record and the provider's reports become the live game state. */
export const liveDataTopic: GameTopic = {
  register(registry) {
    const { LolEventBus: Bus, LolLiveGameDataService: LiveGame, LolStaticDataStorage: Storage } = Key;
    // A factory, because the last argument is a port number read from the configuration, not a
    // service that a key could stand for.
    registry.addFactory(
      Key.GameDataPoller,
      () =>
        new GameDataPoller(
          registry.resolve(Bus),
          registry.resolve(Key.LocalApiAgent),
          registry.resolve(CoreKey.Clock),
          registry.resolve(Common.EnvService).getConfig().gameLiveDataPort,
        ),
    );
    registry.add(Storage, LolStaticDataStorageImpl);
    // The keys follow the order of the constructor's parameters: bus, static data, clock. A change
    // to that constructor has to be repeated here.
    registry.add(LiveGame, LolLiveGameDataServiceImpl, Bus, Storage, CoreKey.Clock);
    registry.add(Key.LolLiveDataController, LolLiveDataControllerImpl, Bus, LiveGame);
    registry.add(
      Key.LolStaticDataController,
      LolStaticDataControllerImpl,
      Bus,
      Key.LolStaticDataService,
      Key.LolGameSettingsService,
      LiveGame,
      Storage,
    );
    registry.add(
      Key.AugmentRouter,
      AugmentRouter,
      Key.LolLcArenaAugmentsService,
      Key.LolLcMayhemAugmentsService,
      Key.LolLiveCompanionService,
    );
    registry.add(
      Key.LolProviderDataController,
      LolProviderDataControllerImpl,
      Bus,
      Key.AugmentRouter,
      Common.AppSettingsService,
      Common.GameEventService,
    );
  },

  start(registry) {
    // Resolved once and shared by the three callbacks, so that a stop reaches the same poller that
    // was started.
    const poller = registry.resolve(Key.GameDataPoller);
    registry.resolve(Key.ClientFollowers).add({
      onMatchStarted: () => poller.start(),
      // An interruption stops the polling just as the end does, and it takes another
      // `onMatchStarted` to resume it.
      onMatchInterrupted: () => poller.stop(),
      onMatchOver: () => poller.stop(),
    });
  },
};
