import { LolServiceKey as Key } from '../service-keys';
import type { LolTopic } from '../topic';
import { LolLcPostGameDataStorageImpl } from './post-game-storage';

/** After the match: it is uploaded, its clips are judged, and the windows get the result. */
export const postGameTopic: LolTopic = {
  register(registry) {
    registry.add(Key.LolLcPostGameDataStorage, LolLcPostGameDataStorageImpl, Key.LolEventBus);
  },
};
