import { BaseGameController } from '@corvantile/common/game-controllers/base-game-controller';
import type { AuthService } from '@corvantile/common/services/auth-service/auth-service.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { Generation } from '@corvantile/framework/async/generation';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import type { TftClientStateAccess } from '@corvantile/game-tft/client/client-state';
import { TftClientEventKeys } from '@corvantile/game-tft/client/events';
import { followedSessionOf } from './session-views';

export type Auth = Pick<AuthService, 'isAuthorized'>;

/** Hears the states of a supported session while the user is signed in: in their order, and none after the game. */
export abstract class SignedInController extends BaseGameController {
  readonly #clientState: Pick<TftClientStateAccess, 'getState'>;
  readonly #auth: Auth;
  /** The sign-in check can take a while, when it renews the token. All run at once, and the states keep their order. */
  readonly #states = new SerialQueue();
  readonly #runs = new Generation();

  constructor(bus: BaseEventBus, clientState: Pick<TftClientStateAccess, 'getState'>, auth: Auth) {
    super(bus);
    this.#clientState = clientState;
    this.#auth = auth;
  }

  async onGameStarted(): Promise<void> {
    this.subscriptions.listen(TftClientEventKeys.TFT_CLIENT_STATE_CHANGED, (state) => this.#enqueue(state));
    for (const change of [CommonEventBusKeys.SIGN_IN, CommonEventBusKeys.SIGN_OUT])
      this.subscriptions.listen(change, () => this.repeatState());
    void this.repeatState();
  }

  override async onGameStopped(): Promise<void> {
    this.#runs.next();
    this.subscriptions.clear();
  }

  /** Handles the current state once more, for what has changed around it. */
  protected repeatState(): Promise<void> {
    return this.#enqueue(this.#clientState.getState());
  }

  protected abstract processState(state: LcuState, flowPhase: Phase): void;
  /**
   * In place of `processState` while nobody is signed in or it is not known who plays or in which queue, and with `None`
   * in a queue that the app does not serve.
   */
  protected abstract processUnfollowed(flowPhase: Phase): void;

  async #enqueue(state: LcuState): Promise<void> {
    const session = followedSessionOf(state);
    const isSameRun = this.#runs.current();
    const check = this.#auth.isAuthorized();
    await this.#states.add(async () => {
      const isSignedIn = await check;
      if (!isSameRun()) return;
      if (session && isSignedIn) this.processState(state, session.flowPhase);
      else this.processUnfollowed((state.isGameSupported !== false && state.flowPhase) || Phase.None);
    });
  }
}
