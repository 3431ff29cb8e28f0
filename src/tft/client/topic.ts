import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { TftServiceKey as Key } from '../service-keys';
import { TftClientStateServiceImpl } from './client-state-service.impl';

/** The session: phase, queue, player and version, all from the game events provider. */
export const clientTopic: GameTopic = {
  register(registry) {
    registry.add(
      Key.TftClientStateService,
      TftClientStateServiceImpl,
      Common.GameManagerService,
      Key.TftEventBus,
      Common.GameEventService,
      CoreKey.Clock,
    );
  },
};
