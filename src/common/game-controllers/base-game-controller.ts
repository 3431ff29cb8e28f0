import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';

/** What a launcher starts and stops with its game. */
export interface GameBound {
  onGameStarted(gameInfo: GameLaunchedEvent): Promise<void>;
  onGameStopped(gameInfo: GameLaunchedEvent): Promise<void>;
}

/** Listens only while its game runs. A subclass that overrides the stop or the disposal calls the base's too. */
export abstract class BaseGameController implements GameBound, Disposable {
  /** Emptied at the game's stop and at the app's end. */
  protected readonly subscriptions: SubscriptionScope;

  constructor(eventBus: BaseEventBus) {
    this.subscriptions = new SubscriptionScope(eventBus);
  }

  abstract onGameStarted(gameInfo: GameLaunchedEvent): Promise<void>;

  async onGameStopped(_gameInfo: GameLaunchedEvent): Promise<void> {
    this.subscriptions.clear();
  }

  [Symbol.dispose](): void {
    this.subscriptions.clear();
  }
}
