/*
 * Turns client states into at most one profile refresh request for each stage of a match. Every
 * state, whether it comes by event or is read at the start, takes the same path: the followed
 * session gives a phase, the phase gives a source, and a source that differs from the last one is
 * sent with the player's data. The remembered source is what keeps the many states of one match
 * from repeating the request.
 */
import { BaseGameController } from '@corvantile/common/game-controllers/base-game-controller';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { type LcuState, summarizeState } from '@corvantile/game-lol/client/lcu-state';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { TftRequestSource } from '@corvantile/game-tft/api/dynamic/enums.generated';
import type { TftClientStateAccess } from '@corvantile/game-tft/client/client-state';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { followedSessionOf } from '../client/session-views';
import { getLogger, TftLoggingCategory } from '../logging';

const logger = getLogger(TftLoggingCategory.TftOverlayControllerProfile);

/**
 * Phases left out, such as Reconnect and TerminatedInError, ask for nothing.
 */
const SOURCE_OF_PHASE = new Map<Phase, TftRequestSource>([
  [Phase.ChampSelect, TftRequestSource.PREGAME],
  [Phase.GameStart, TftRequestSource.PREGAME],
  [Phase.InProgress, TftRequestSource.PREGAME],
  [Phase.WaitingForStats, TftRequestSource.POSTGAME],
  [Phase.PreEndOfGame, TftRequestSource.POSTGAME],
  [Phase.EndOfGame, TftRequestSource.POSTGAME],
]);

type ClientState = Pick<TftClientStateAccess, 'getState'>;

/** Asks the web app to refresh the player's profile, once when a match begins and once when it is over. */
export class TftOverlayProfileControllerImpl extends BaseGameController {
  readonly #clientState: ClientState;
  readonly #bus: BaseEventBus;
  /**
   * The source sent last, or null when the next match may ask again.
   */
  #lastSource: TftRequestSource | null = null;

  constructor(clientState: ClientState, bus: BaseEventBus) {
    super(bus);
    this.#clientState = clientState;
    this.#bus = bus;
    logger.debug('Tft profile processor | created');
  }

  async onGameStarted(): Promise<void> {
    this.subscriptions.listen(TftClientEventKeys.TFT_CLIENT_STATE_CHANGED, (state) =>
      this.#processState(state),
    );
    // The state may already be that of a running match, which no later event need repeat.
    this.#processState(this.#clientState.getState());
  }

  #processState(state: LcuState): void {
    logger.debug('processState', summarizeState(state));
    const session = followedSessionOf(state);
    if (!session) return;
    const { flowPhase, player } = session;
    // Back in the lobby, a new match can follow without a POSTGAME in between. Without this, its
    // PREGAME would equal the last one and be dropped.
    if (flowPhase === Phase.Lobby || flowPhase === Phase.None) {
      this.#lastSource = null;
      logger.debug('Tft profile processor | update state cleared', player);
    }
    const source = SOURCE_OF_PHASE.get(flowPhase);
    // A phase without a source leaves #lastSource alone, so InProgress, Reconnect, InProgress
    // sends a single PREGAME.
    if (!source || source === this.#lastSource) return;
    this.#lastSource = source;
    this.#bus.dispatchEvent(TftEventBusKeys.TFT_REFRESH_PROFILE, { ...player, source });
  }
}
