/*
 * Adds three statistics services to the registry it is handed, each as a key, an implementation
 * class and the keys of what that class depends on. This code makes no instance itself, but only
 * passes classes and keys on.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { LolServiceKey as Key } from '../service-keys';
import { LolLcArenaAugmentsServiceImpl } from './augments/arena-augments-service';
import { LolLcMayhemAugmentsServiceImpl } from './augments/mayhem-augments-service';
import { LolLcSummonerTierMetricsServiceImpl } from './tier-metrics/tier-metrics-service';

/** The statistics that the overlay shows during a match: the trackers' goals, and the worth of offered augments. */
export const inMatchAdviceTopic: GameTopic = {
  register(registry) {
    const { LolEventBus: Bus, LolLiveCompanionService: Companion } = Key;
    const [Gql, Clock] = [Common.GqlApiService, CoreKey.Clock];
    registry.add(Key.LolLcSummonerTierMetricsService, LolLcSummonerTierMetricsServiceImpl, Bus, Gql, Clock);
    registry.add(
      Key.LolLcArenaAugmentsService,
      LolLcArenaAugmentsServiceImpl,
      Bus,
      Key.LolStaticDataService,
      Companion,
    );
    // Unlike Arena's service, this one is given the GraphQL service and the clock, and no static
    // data.
    registry.add(Key.LolLcMayhemAugmentsService, LolLcMayhemAugmentsServiceImpl, Bus, Gql, Companion, Clock);
  },
};
