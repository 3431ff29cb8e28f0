import {
  BaseLiveDataControllerImpl,
  type LiveGameEvent,
} from '@corvantile/common/game-controllers/base-live-data-controller';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { tftManifest } from '@corvantile/game-tft/manifest';
import { hasMatchBegun } from '../client/session-views';
import type { TftLiveGameDataService } from './live-game-data-service.types';

type LiveData = Pick<TftLiveGameDataService, 'start' | 'stop' | 'processEvent'>;

/** Out of the match for now, and perhaps soon back in it. */
const INTERRUPTED = new Set<Phase | null>([Phase.Reconnect, Phase.TerminatedInError]);

/** Begins the live data anew with each match, whether or not anybody is signed in: the overlay shows them to all. */
export class TftLiveDataControllerImpl extends BaseLiveDataControllerImpl {
  readonly #liveData: LiveData;
  #isInMatch = false;

  constructor(bus: BaseEventBus, liveData: LiveData) {
    super(tftManifest, bus);
    this.#liveData = liveData;
  }

  override async onGameStarted(gameInfo: GameLaunchedEvent): Promise<void> {
    await super.onGameStarted(gameInfo);
    this.subscriptions.listen(TftClientEventKeys.TFT_CLIENT_STATE_CHANGED, (state) => this.#follow(state));
  }

  override async onGameStopped(gameInfo: GameLaunchedEvent): Promise<void> {
    await super.onGameStopped(gameInfo);
    this.#isInMatch = false;
    this.#liveData.stop(true);
  }

  protected override async onGameEvent(feature: string, event: LiveGameEvent): Promise<void> {
    this.#liveData.processEvent(feature, event);
  }

  #follow({ flowPhase }: LcuState): void {
    const wasInMatch = this.#isInMatch;
    this.#isInMatch = hasMatchBegun(flowPhase) || (wasInMatch && INTERRUPTED.has(flowPhase));
    if (this.#isInMatch) {
      if (!wasInMatch) this.#liveData.start();
      // Whoever is known when a search begins was in an earlier match, even if that did not look like one: in a queue
      // that the app does not know, the session shows as idle.
    } else if (wasInMatch || flowPhase === Phase.Matchmaking) {
      this.#liveData.stop();
    }
  }
}
