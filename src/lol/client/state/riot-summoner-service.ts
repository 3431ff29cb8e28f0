import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.RiotSummonerService);

/** Tells the pages who is signed in to the game client, each time anew, since a page may have opened meanwhile. */
export class RiotSummonerServiceImpl {
  readonly #bus: BaseEventBus;

  constructor(bus: BaseEventBus) {
    this.#bus = bus;
  }

  processState({ observableSummoner }: LcuState): void {
    const { riotId, region } = observableSummoner ?? {};
    if (!riotId || !region) return;
    logger.info('check summoner info update', { observableSummoner });
    this.#bus.dispatchEvent(CommonEventBusKeys.SUMMONER_NAME_DETECTED, { riotId, region });
  }
}
