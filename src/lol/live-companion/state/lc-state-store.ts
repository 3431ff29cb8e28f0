/*
 * Holds the one live companion state and announces its changes. A change is a function that edits
 * the state in place and returns it, or returns null when there is nothing to announce.
 */
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LcImportStatus } from '@corvantile/game-lol/live-companion/lc-player';
import { INITIAL_LC_STATE, type LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcStateChange, LolLiveCompanionService } from '../live-companion-service.types';

export class LcStateStore implements LolLiveCompanionService {
  readonly #bus: BaseEventBus;
  readonly #state = deepCopy(INITIAL_LC_STATE);

  constructor(bus: BaseEventBus) {
    this.#bus = bus;
  }

  getState(): LcState {
    // A deep copy, so callers may change what they get.
    return deepCopy(this.#state);
  }

  viewState(): Readonly<LcState> {
    // The live object without the cost of a copy; it goes on changing after the call.
    return this.#state;
  }

  applyChange(change: LcStateChange): void {
    // Listeners get a copy, taken after the change.
    if (change(this.#state)) this.#bus.dispatchEvent(LolEventBusKeys.LOL_LC_STATE_CHANGED, this.getState());
  }

  processInGameBuildImport(status: LcImportStatus): void {
    this.applyChange((state) => {
      // Copied, so that the state does not share the caller's object.
      state.player.importedBuild = { ...status };
      return state;
    });
  }
}
