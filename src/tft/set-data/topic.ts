/*
 * Registers the services that hold a TFT set's content. The static data service has a key of its
 * own, and the data service gets it through that key. The played set and the dynamic data are
 * built inside the factory and handed straight to the data service, without keys.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { TftServiceKey as Key } from '../service-keys';
import { TftDataServiceImpl } from './data-service.impl';
import { TftDynamicDataServiceImpl } from './dynamic-data-service';
import { PlayedSet } from './played-set';
import { TftStaticDataServiceImpl } from './static-data-service.impl';

/** Which set is played, its content, and its compositions. */
export const setDataTopic: GameTopic = {
  register(registry) {
    // The keys after the class stand in the order of its constructor's parameters: bus, GraphQL
    // service, clock.
    registry.add(
      Key.TftStaticDataService,
      TftStaticDataServiceImpl,
      Key.TftEventBus,
      Common.GqlApiService,
      CoreKey.Clock,
    );
    // Dependencies are resolved when the factory runs, not during registration.
    registry.addFactory(Key.TftDataService, () => {
      const bus = registry.resolve(Key.TftEventBus);
      const gql = registry.resolve(Common.GqlApiService);
      const settings = registry.resolve(Key.TftSettingsService);
      const clock = registry.resolve(CoreKey.Clock);
      return new TftDataServiceImpl(
        bus,
        registry.resolve(Key.TftStaticDataService),
        new PlayedSet(bus, gql, settings, clock, registry.resolve(Common.GameManagerService)),
        new TftDynamicDataServiceImpl(gql, settings, clock),
        settings,
        registry.resolve(Common.EnvService),
        clock,
        registry.resolve(CoreKey.Runtime).messages,
      );
    });
  },
};
