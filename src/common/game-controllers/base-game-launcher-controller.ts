/*
 * Listens on the event bus for launches and exits of one game and runs a fixed sequence for each:
 * a hook, the controllers, a second hook. The order and the handling of repeated reports lie with
 * the `GameRun`, which gets the steps as functions and decides whether and when to call them.
 * Nothing is heard until `run` has been called, and disposal ends the listening.
 */
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Logger } from '@corvantile/framework/log-levels';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import type { Timers } from '@corvantile/framework/time/waits';
import { getLogger } from '../core/logger/logger';
import { LoggingCategory } from '../core/logger/logging-category';
import { type GameIdentity, GameRun, isReportOf, type NamedController } from './game-run';

export interface LauncherOptions {
  manifest: GameIdentity;
  /** They start, and stop, in this order. */
  controllers: readonly NamedController[];
  logger?: Logger;
}

/** Starts and stops a built-in module's controllers with its game. A module adds its own steps in the four hooks. */
export class BaseGameLauncherController implements Disposable {
  protected readonly manifest: GameIdentity;
  protected readonly eventBus: BaseEventBus;
  protected readonly logger: Logger;
  /** Emptied at the app's end. */
  protected readonly subscriptions: SubscriptionScope;
  readonly #controllers: readonly NamedController[];
  readonly #run: GameRun;
  /**
   * Tells that `run` has been called, not that a game is up; `isGameRunning` answers that.
   * Disposal leaves it set.
   */
  #isRunning = false;

  constructor(eventBus: BaseEventBus, clock: Timers, { manifest, controllers, logger }: LauncherOptions) {
    this.manifest = manifest;
    this.eventBus = eventBus;
    this.logger = logger ?? getLogger(LoggingCategory.BaseGameLauncherController);
    this.subscriptions = new SubscriptionScope(eventBus);
    this.#controllers = controllers;
    this.#run = new GameRun(manifest.game, clock, this.logger);
  }

  get isRunning(): boolean {
    return this.#isRunning;
  }

  get isGameRunning(): boolean {
    return this.#run.isGameRunning;
  }

  async run(): Promise<void> {
    // A second call would otherwise subscribe both handlers again.
    if (this.#isRunning) return;
    this.#isRunning = true;
    this.logger.info(`Starting launcher controller for ${this.manifest.game}`);
    const { GAME_LAUNCHED, GAME_EXIT } = DesktopEventBusKeys;
    // Reports of other games stop at `isReportOf`, as does a class id of 0. The handlers go
    // through `this`, so a subclass's override is the one called.
    this.subscriptions.listen(
      GAME_LAUNCHED,
      (event) => isReportOf(this.manifest, event) && this.onGameLaunch(event),
    );
    this.subscriptions.listen(
      GAME_EXIT,
      (event) => isReportOf(this.manifest, event) && this.onGameExit(event),
    );
  }

  onGameLaunch(event: GameLaunchedEvent): Promise<void> {
    // A hook that rejects drops the steps after it and rejects the returned promise. If
    // `beforeStartControllers` fails, no controller starts, yet the game counts as running until
    // its exit.
    return this.#run.launch(
      () => this.beforeStartControllers(event),
      () => this.startGameControllers(event),
      () => this.afterStartControllers(event),
    );
  }

  /** The exit of any of the module's ids ends the game, unless a subclass decides otherwise. */
  onGameExit(event: GameLaunchedEvent): Promise<void> {
    // Unlike at a launch, a failing hook doesn't keep the later steps from running; the first
    // failure is thrown once all are through.
    return this.#run.exit(
      () => this.beforeStopControllers(event),
      () => this.stopGameControllers(event),
      () => this.afterStopControllers(event),
    );
  }

  /**
   * Ends the listening but runs no exit sequence for a game that is still up.
   */
  [Symbol.dispose](): void {
    this.subscriptions.clear();
  }

  protected async beforeStartControllers(_event: GameLaunchedEvent): Promise<void> {}
  protected async afterStartControllers(_event: GameLaunchedEvent): Promise<void> {}
  protected async beforeStopControllers(_event: GameLaunchedEvent): Promise<void> {}
  protected async afterStopControllers(_event: GameLaunchedEvent): Promise<void> {}

  protected startGameControllers(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info(`Start game controllers for  ${this.manifest.game}`);
    // A controller that fails or exceeds the time limit is logged and passed over, so this doesn't
    // reject for it and `afterStartControllers` still follows.
    return this.#run.startControllers(this.#controllers, gameInfo);
  }

  protected stopGameControllers(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info(`Stop game controllers for ${this.manifest.game}`);
    // Goes through the whole list, including controllers that an early exit kept from starting, so
    // `onGameStopped` has to cope with that.
    return this.#run.stopControllers(this.#controllers, gameInfo);
  }
}
