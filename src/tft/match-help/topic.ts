/*
 * Registers factories for the four services of match help. Each factory gathers the shared bus,
 * clock, backend access, game data and static data from the registry and hands them to its
 * service, two of which also take the pre-game service.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { TftServiceKey as Key } from '../service-keys';
import { TftCompetitorsMatchHistoryServiceImpl } from './match-history-service';
import { TftPreGameDataServiceImpl } from './pre-game-data-service';
import { TftRecommendedCompositionsServiceImpl } from './recommended-compositions-service';
import type { MatchHelpSources } from './sources';
import { TftCurrentSummonerSpecificDataServiceImpl } from './summoner-metrics-service';

/** What the backend knows about this match: the lobby's players, and what is worth playing for the user. */
export const matchHelpTopic: GameTopic = {
  register(registry) {
    // Wrapped in a function so that registering resolves nothing: the keys are looked up when a
    // factory runs, and may be registered after this topic.
    const sources = (): MatchHelpSources => ({
      bus: registry.resolve(Key.TftEventBus),
      clock: registry.resolve(CoreKey.Clock),
      gql: registry.resolve(Common.GqlApiService),
      data: registry.resolve(Key.TftDataService),
      staticData: registry.resolve(Key.TftStaticDataService),
    });
    const preGame = () => registry.resolve(Key.TftPreGameDataService);

    registry.addFactory(Key.TftPreGameDataService, () => new TftPreGameDataServiceImpl(sources()));
    registry.addFactory(
      Key.TftCompetitorsMatchHistoryService,
      () => new TftCompetitorsMatchHistoryServiceImpl(sources(), preGame()),
    );
    registry.addFactory(
      Key.TftCurrentSummonerSpecificDataService,
      () => new TftCurrentSummonerSpecificDataServiceImpl(sources(), preGame()),
    );
    // The recommendations take the live game data, not the pre-game data, as their second
    // argument.
    registry.addFactory(
      Key.TftRecommendedCompositionsService,
      () =>
        new TftRecommendedCompositionsServiceImpl(sources(), registry.resolve(Key.TftLiveGameDataService)),
    );
  },
};
