/*
 * Carries bus events into the live game state service: the game's records, damage increases, the
 * creep score, jungle camps and the client's state. The listeners are registered when the client
 * starts and live in the base controller's subscriptions. The controller keeps no match data
 * itself; it only decides when the service is emptied, which is on entering a match and not on
 * leaving one, so the last state can still be read afterwards.
 */
import { BaseGameController } from '@corvantile/common/game-controllers/base-game-controller';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { isPhaseChanged } from '@corvantile/game-lol/client/flow-phases';
import { LolEventBusKeys, type LolPhaseChangedEvent } from '@corvantile/game-lol/events';
import { LcuFlowSessionPhase } from '@corvantile/game-lol/types/game-flow';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LolLiveGameDataServiceImpl } from '../state/live-game-data-service';

const logger = getLogger(LolLoggingCategory.LolLiveGameDataController);

/** Feeds the live game state while the client runs, and empties it when a match loads. */
export class LolLiveDataControllerImpl extends BaseGameController {
  readonly #liveGame: LolLiveGameDataServiceImpl;

  constructor(bus: BaseEventBus, liveGame: LolLiveGameDataServiceImpl) {
    super(bus);
    this.#liveGame = liveGame;
  }

  async onGameStarted(): Promise<void> {
    logger.info('registerListeners');
    const [scope, liveGame] = [this.subscriptions, this.#liveGame];
    scope.listen(LolEventBusKeys.LOL_PHASE_CHANGED, (event) => this.#onPhaseChanged(event));
    scope.listen(LolEventBusKeys.LOL_LIVE_DATA, (data) => liveGame.setLiveGameData(data));
    // These are increases and not totals: reports of 1235 and 5 make 1240 in the state. Sending
    // one twice would count it twice.
    scope.listen(LolEventBusKeys.LOL_NEW_DAMAGE_STATS_DATA, (increase) => {
      logger.info('received damage stats', increase);
      liveGame.setDamageStats(increase);
    });
    // Unlike the damage, this is the whole score so far, already summed up by the sender.
    scope.listen(LolEventBusKeys.LOL_CS_INFO, (creepScore) => liveGame.setCurrentPlayerCsData(creepScore));
    scope.listen(LolEventBusKeys.LOL_JUNGLE_CAMPS_INFO, (camps) => liveGame.setJungleTimerData(camps));
    logger.info('successfully running');
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    await super.onGameStopped(gameInfo);
    logger.info('successfully stopped');
  }

  #onPhaseChanged({ from, to, state }: LolPhaseChangedEvent): void {
    // Emptied first, or the last match's state would be sent once more as the new one begins.
    if (to === LcuFlowSessionPhase.InProgress && isPhaseChanged(from, to)) {
      logger.info('reset GameDataService', { from, to });
      this.#liveGame.reset();
    }
    // Passed on at every phase event, even when the phase is the same, and after the reset, so
    // that the new match starts with the client's current state.
    this.#liveGame.setLcuStateData(state);
  }
}
