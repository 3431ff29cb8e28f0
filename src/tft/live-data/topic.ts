/*
 * Registers the live data service and the controller that works on it, so that both can be had by
 * their keys.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { TftServiceKey as Key } from '../service-keys';
import { TftLiveDataControllerImpl } from './live-data-controller';
import { TftLiveGameDataServiceImpl } from './live-game-data-service.impl';

/** During the match: the provider's reports become shop, board, bench, players and offers. */
export const liveDataTopic: GameTopic = {
  register(registry) {
    // The keys after the class stand in the order of its constructor's parameters: bus, set data,
    // provider, clock. They have to be changed together.
    registry.add(
      Key.TftLiveGameDataService,
      TftLiveGameDataServiceImpl,
      Key.TftEventBus,
      Key.TftStaticDataService,
      Common.GameEventService,
      CoreKey.Clock,
    );
    registry.add(
      Key.TftLiveDataController,
      TftLiveDataControllerImpl,
      Key.TftEventBus,
      Key.TftLiveGameDataService,
    );
  },
};
