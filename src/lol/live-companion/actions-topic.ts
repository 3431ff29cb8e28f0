/*
 * Registers the services for build import, challenges and status, and ties them to the course of
 * the game client. Registration names each service's class with the keys of what it needs, and a
 * bridge factory offers a few of their methods to callers. On start, a follower is added that
 * passes client start, phases, champion select and match end on to the import and status services.
 * Registration has to come first, since start resolves these services at once.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { LolServiceKey as Key } from '../service-keys';
import { LolLcImportsServiceImpl } from './build-import/imports-service';
import { LolChallengeControllerImpl } from './challenges/challenge-controller';
import { LolLcStatusServiceImpl } from './status/status-service';

/** What the player does from the live companion (build import, challenges), and its status line. */
export const companionActionsTopic: GameTopic = {
  register(registry) {
    const { LolEventBus: Bus, LolLiveCompanionService: Companion, LolLcImportsService: Imports } = Key;
    const { GameManagerService: Games, GqlApiService: Gql } = Common;
    const { Clock, System } = CoreKey;
    registry.add(
      Imports,
      LolLcImportsServiceImpl,
      Companion,
      Key.LcuApiService,
      Games,
      System,
      Clock,
      Common.LocalStoreService,
      Key.CurrentBuild,
    );
    registry.add(Key.LolChallengeController, LolChallengeControllerImpl, Bus, Gql, Companion, Clock);
    registry.add(
      Key.LolLcStatusService,
      LolLcStatusServiceImpl,
      Bus,
      Common.AppSettingsService,
      Games,
      Key.LcuSocketService,
      Key.LcuStateService,
      System,
    );
    // Each bridge function resolves its service when it is called, so creating the bridge does not
    // require the services yet.
    registry.addFactory(Key.LolActionsBridge, () => ({
      importBuild: (request) => registry.resolve(Imports).importBuild(request),
      importRunes: (pages) => registry.resolve(Imports).importRunes(pages),
      getOverallStatus: () => registry.resolve(Key.LolLcStatusService).getStatus(),
      // This topic does not register the static data service, so it must have been added elsewhere
      // before the first call. Being async, the function turns a failed lookup into a rejected
      // promise.
      getStaticData: async () => registry.resolve(Key.LolStaticDataService).getStaticData(),
    }));
  },

  start(registry) {
    const status = registry.resolve(Key.LolLcStatusService);
    const imports = registry.resolve(Key.LolLcImportsService);
    registry.resolve(Key.ClientFollowers).add({
      onClientStarted(whileRunning) {
        status.start(whileRunning);
        whileRunning.listen(LcuUri.CURRENT_SUMMONER, (summoner) => imports.follow(summoner));
        whileRunning.listen(LcuUri.CURRENT_PERKS_PAGE, () => imports.keepRunes());
        whileRunning.listen(LolEventBusKeys.LOL_LC_STATE_CHANGED, ({ player }) =>
          imports.followChampion(player.championId),
        );
      },
      async onPhaseEntered(phase) {
        // Comes before the awaited restore, so the status hears of the phase without waiting for
        // the rune pages.
        status.processLcuState(phase);
        // In a lobby the user is surely signed in, and no import has to wait.
        if (phase === LcuFlowSessionPhase.Lobby) await imports.restoreRunePages();
      },
      // A selection that begins here can end in several ways, and each has its own cleanup: it is
      // lost, its match is over, or the player is back in the menus.
      onSelectionStarted: () => imports.beginSelection(),
      onSelectionLost: () => imports.takeBackSelectedBuild(),
      onMatchOver: () => imports.deleteLastBuild(),
      onBackInMenus: () => imports.deleteLeftOver(),
      onClientStopped: () => status.checkStatus(),
    });
    // Gives a first status even if no client ever starts. The promise is deliberately not awaited,
    // as start is synchronous.
    void status.checkStatus();
  },
};
