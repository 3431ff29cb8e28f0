import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LcPostGameDataSourceSet, PostGameClientData } from '@corvantile/game-lol/post-game/data-source';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolLcPostGameDataStorage);

type Inputs = { [Name in keyof LcPostGameDataSourceSet]?: Nullable<LcPostGameDataSourceSet[Name]> };

/** Gathers the inputs of one match, and announces once that they are complete. It copies nothing. */
export class LolLcPostGameDataStorageImpl {
  readonly #bus: BaseEventBus;
  #inputs: Inputs = {};
  #isDataSourceReadyEventDispatched = false;

  constructor(bus: BaseEventBus) {
    this.#bus = bus;
  }

  /** Not waited for: a capture that never started reports nothing. */
  setCapturingResult(capturingResult: Inputs['capturingResult']): void {
    this.#store({ capturingResult }, 'set capture result');
  }

  setLcState(lcState: Inputs['lcState']): void {
    this.#store({ lcState }, 'set live companion state');
  }

  setLcuState(lcuState: Inputs['lcuState']): void {
    this.#store({ lcuState }, 'set lcu state');
  }

  setPostGameDataSource(postGameDataSource: PostGameClientData): void {
    const { endOfGame } = postGameDataSource;
    this.#store(
      { postGameDataSource },
      'set post game data source (eof:)',
      endOfGame && { gameId: endOfGame.gameId },
    );
  }

  setLiveGameStateTimeLine(liveGameStateTimeLine: Inputs['liveGameStateTimeLine']): void {
    this.#store({ liveGameStateTimeLine }, 'set live game state time line');
  }

  setLiveGameState(liveGameState: Inputs['liveGameState']): void {
    this.#store({ liveGameState }, 'set live game state');
  }

  reset(): void {
    this.#inputs = {};
    this.#isDataSourceReadyEventDispatched = false;
    logger.info('reset');
  }

  #store(input: Inputs, message: string, ...details: unknown[]): void {
    logger.debug(message, ...details);
    this.#inputs = { ...this.#inputs, ...input };
    this.#mayBePostGameDataSourceReady();
  }

  #mayBePostGameDataSourceReady(): void {
    const isDataSourceReadyEventDispatched = this.#isDataSourceReadyEventDispatched;
    logger.debug('mayBePostGameDataSourceReady', { isDataSourceReadyEventDispatched });
    if (isDataSourceReadyEventDispatched || !isComplete(this.#inputs)) return;
    logger.info('post game data ready');
    this.#isDataSourceReadyEventDispatched = true;
    this.#bus.dispatchEvent(LolEventBusKeys.LOL_POST_GAME_DATA_SOURCE_READY, this.#inputs);
  }
}

function isComplete(inputs: Inputs): inputs is LcPostGameDataSourceSet {
  const { lcState, lcuState, postGameDataSource, liveGameState, liveGameStateTimeLine } = inputs;
  return Boolean(lcState && lcuState && postGameDataSource && liveGameState && liveGameStateTimeLine);
}
