/*
 * Wires up what happens after a match and starts it. `register` adds the storage and a factory
 * that builds the controller with its helpers, and `start` resolves that controller, so it has to
 * run after `register`.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { LolServiceKey as Key } from '../service-keys';
import { ClientMatchReader } from './client-data';
import { GameUpdates } from './game-update';
import { MatchFinisher } from './match-finisher';
import { LolPostGameControllerImpl } from './post-game-controller';
import { LolLcPostGameDataStorageImpl } from './post-game-storage';
import { ResultCollector } from './result-collector';

/** After the match: it is uploaded, its clips are judged, and the windows get the result. */
export const postGameTopic: GameTopic = {
  register(registry) {
    registry.add(
      Key.LolLcPostGameDataStorage,
      LolLcPostGameDataStorageImpl,
      Common.AppSettingsService,
      CoreKey.Clock,
    );
    // The helpers are made in here and not registered, so they are reached only through the
    // controller.
    registry.addFactory(Key.LolPostGameController, () => {
      // The one clock serves the updates, the client reader, the collector and the controller.
      const [bus, clock] = [registry.resolve(Key.LolEventBus), registry.resolve(CoreKey.Clock)];
      const updates = new GameUpdates(registry.resolve(Common.GqlApiService), clock);
      const storage = registry.resolve(Key.LolLcPostGameDataStorage);
      const judge = registry.resolve(Key.LolPostGameHighlightsService);
      // The finisher and the collector must share this reader and the storage: the collector picks
      // matches from the storage and asks the reader for their records, then hands both to the
      // finisher.
      const client = new ClientMatchReader(registry.resolve(Key.LcuApiService), clock);
      const finisher = new MatchFinisher(bus, updates, client, judge, storage);
      return new LolPostGameControllerImpl(bus, clock, {
        settings: registry.resolve(Common.AppSettingsService),
        companion: registry.resolve(Key.LolLiveCompanionService),
        liveGame: registry.resolve(Key.LolLiveGameDataService),
        recording: registry.resolve(Key.LolGameHighlightsService),
        storage,
        updates,
        collector: new ResultCollector(clock, client, storage, finisher),
      });
    });
  },

  start(registry) {
    const { LOL_LC_POST_GAME_DATA } = LOL_IPC_MESSAGE;
    // The main window may open only at the match's end, and its page is still loading when the result is there.
    registry.resolve(CoreKey.MainEventBus).letWait(LOL_LC_POST_GAME_DATA, LolEventBusKeys.LOL_MATCH_BEGUN);
    // Not awaited, so the start goes on while the tidying runs.
    void registry.resolve(Key.LolPostGameController).tidyUp();
  },
};
