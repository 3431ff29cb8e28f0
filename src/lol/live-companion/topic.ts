import { LolServiceKey as Key } from '../service-keys';
import type { LolTopic } from '../topic';
import { LcStateStore } from './state/lc-state-store';

/** Before the match: both teams with their statistics, matchups and builds, and a build's import into the client. */
export const liveCompanionTopic: LolTopic = {
  register(registry) {
    registry.add(Key.LolLiveCompanionService, LcStateStore, Key.LolEventBus);
  },
};
