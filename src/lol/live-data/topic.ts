import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { LolServiceKey as Key } from '../service-keys';
import { AugmentRouter } from './controllers/augment-router';
import { LolInMemoryDataControllerImpl } from './controllers/in-memory-data-controller';
import { LolLiveDataControllerImpl } from './controllers/live-data-controller';
import { LolStaticDataControllerImpl } from './controllers/static-data-controller';
import { RiotLcuGameDataServiceImpl } from './poller/game-data-poller';
import { LolLiveGameDataServiceImpl } from './state/live-game-data-service';
import { LolStaticDataStorageImpl } from './state/static-data-storage';

/** During the match: the game's own record and the provider's reports become the live game state. */
export const liveDataTopic: GameTopic = {
  register(registry) {
    const { LolEventBus: Bus, LolLiveGameDataService: LiveGame, LolStaticDataStorage: Storage } = Key;
    registry.addFactory(
      Key.LcuGameDataService,
      () =>
        new RiotLcuGameDataServiceImpl(
          registry.resolve(Bus),
          registry.resolve(Key.LcuHttpsAgent),
          registry.resolve(CoreKey.Clock),
          registry.resolve(Common.EnvService).getConfig().gameLiveDataPort,
        ),
    );
    registry.add(Storage, LolStaticDataStorageImpl);
    registry.add(LiveGame, LolLiveGameDataServiceImpl, Bus, Storage, CoreKey.Clock);
    registry.add(Key.LolLiveDataController, LolLiveDataControllerImpl, Bus, LiveGame);
    registry.add(
      Key.LolStaticDataController,
      LolStaticDataControllerImpl,
      Bus,
      Key.LolStaticDataService,
      Key.LolSettingsService,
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
      Key.LolInMemoryDataController,
      LolInMemoryDataControllerImpl,
      Bus,
      Key.AugmentRouter,
      Common.AppSettingsService,
      Common.GameEventService,
    );
  },

  start(registry) {
    const poller = registry.resolve(Key.LcuGameDataService);
    registry.resolve(Key.ClientFollowers).add({
      onMatchStarted: () => poller.start(),
      onMatchInterrupted: () => poller.stop(),
      onMatchOver: () => poller.stop(),
    });
  },
};
