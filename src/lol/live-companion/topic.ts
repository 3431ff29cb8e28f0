/*
 * Registers the services around the match in preparation and connects the companion to the game
 * client. `register` names the dependencies of each service by key, and the companion itself is
 * built by a factory from the others. `start` then resolves the companion and the analytics and
 * adds a follower that hands them the client's events, states and phases. It needs the
 * registrations first, including those for keys that are not added here, such as the static data
 * service.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { LolServiceKey as Key } from '../service-keys';
import { LolLcAnalyticsServiceImpl } from './analytics-service';
import { CurrentBuild } from './build-import/current-build';
import { LolLcChampionBuildsServiceImpl } from './builds/champion-builds-service';
import { LolLiveCompanionServiceImpl } from './live-companion-service.impl';
import { LolDataLoaderServiceImpl } from './loading/data-loader-service';
import { LolDynamicDataServiceImpl } from './loading/dynamic-data-service';
import { LolObservableSummonerDataLoaderImpl, LolTeamsSummonerDataLoaderImpl } from './loading/guide-loaders';
import { LolProfileRefreshServiceImpl } from './profile-refresh/profile-refresh-service';

/** The state of the match that is being prepared: both teams with their statistics, matchups and builds. */
export const liveCompanionTopic: GameTopic = {
  register(registry) {
    // The two keys most services here share; they are passed on in this order.
    const [Gql, Clock] = [Common.GqlApiService, CoreKey.Clock];
    registry.add(Key.LolDynamicDataService, LolDynamicDataServiceImpl, Gql, Clock);
    registry.add(Key.LolObservableSummonerDataLoader, LolObservableSummonerDataLoaderImpl, Gql, Clock);
    registry.add(Key.LolTeamsSummonerDataLoader, LolTeamsSummonerDataLoaderImpl, Gql, Clock);
    // The loader brings together the static data, both summoner loaders and the dynamic data.
    registry.add(
      Key.LolDataLoaderService,
      LolDataLoaderServiceImpl,
      Key.LolStaticDataService,
      Key.LolObservableSummonerDataLoader,
      Key.LolTeamsSummonerDataLoader,
      Key.LolDynamicDataService,
      Clock,
    );
    registry.add(Key.LolChampionBuildsService, LolLcChampionBuildsServiceImpl, Gql, Clock);
    registry.add(
      Key.LolProfileRefreshService,
      LolProfileRefreshServiceImpl,
      Key.LolEventBus,
      Gql,
      Common.DocumentStoreService,
    );
    registry.add(Key.LolLcAnalyticsService, LolLcAnalyticsServiceImpl, Common.MixpanelService);
    registry.add(Key.CurrentBuild, CurrentBuild, Common.LocalStoreService);
    // A factory is used because the constructor takes the bus, the clock and one object of named
    // services, which a flat list of keys can't express. The keys are resolved when the factory
    // runs, so they need not be registered before this call.
    registry.addFactory(
      Key.LolLiveCompanionService,
      () =>
        new LolLiveCompanionServiceImpl(registry.resolve(Key.LolEventBus), registry.resolve(Clock), {
          staticData: registry.resolve(Key.LolStaticDataService),
          spells: registry.resolve(Key.CombosRunesSpells),
          builds: registry.resolve(Key.LolChampionBuildsService),
          loader: registry.resolve(Key.LolDataLoaderService),
          profiles: registry.resolve(Key.LolProfileRefreshService),
          gameSettings: registry.resolve(Key.LolGameSettingsService),
          currentBuild: registry.resolve(Key.CurrentBuild),
        }),
    );
  },

  start(registry) {
    const companion = registry.resolve(Key.LolLiveCompanionService);
    const analytics = registry.resolve(Key.LolLcAnalyticsService);
    registry.resolve(Key.ClientFollowers).add({
      onClientStarted(whileRunning) {
        // The companion's handlers are passed without their object here and in the next three
        // lines. They have to keep their own `this`, as arrow function fields do; an ordinary
        // method that uses `this` would fail when the event comes.
        whileRunning.listen(LolEventBusKeys.LOL_PROFILE_UPDATE, companion.onSummonerProfileUpdate);
        whileRunning.listen(LolEventBusKeys.LOL_STATIC_DATA, companion.onStaticData);
        whileRunning.listen(LolEventBusKeys.LOL_SUMMONER_SPELLS_LOADED, companion.onSummonerSpells);
        whileRunning.listen(LOL_IPC_MESSAGE.LOL_CHANGE_LC_SUMMONER_ROLE, companion.changeSummonerRole);
      },
      // Called on the companion, so this one works as an ordinary method too.
      onState: (state) => companion.processState(state),
      onPhaseEntered(phase, { queueInfo }) {
        // Other phases are not reported. The queue may be missing, and then all three values are
        // undefined; a type of null is turned into undefined as well.
        if (phase === LcuFlowSessionPhase.ChampSelect)
          analytics.gameDetected(queueInfo?.id, queueInfo?.type ?? undefined, queueInfo?.gameMode);
      },
      onClientStopped: () => companion.loseClient(),
    });
  },
};
