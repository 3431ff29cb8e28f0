/*
 * Ties the controllers of one game module to the launch and exit events on the bus. Once `run` has
 * subscribed, an event that `isReportOf` accepts for the manifest goes to the `GameRun` as three
 * steps: a hook, the start or stop of the controllers, and a second hook. The controllers are
 * looked up in the registry through the key table, anew for each start and stop. Whether the game
 * runs is known to the `GameRun` alone.
 */
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { ServiceKey } from '@corvantile/framework/keys';
import type { Logger } from '@corvantile/framework/log-levels';
import { CommonServiceKey, CoreKey } from '../../service-keys';
import { getLogger } from '../logger/logger';
import { LoggingCategory } from '../logger/logging-category';
import type { Registry } from '../registry/registry';
import { BaseGameController } from './base-game-controller';
import { type GameIdentity, GameRun, isReportOf, type NamedController } from './game-run';

export interface LauncherOptions {
  manifest: GameIdentity;
  /** The game controllers under these keys start and stop in the table's order; other objects are only made. */
  keyTable?: Readonly<Record<string, ServiceKey>>;
  logger?: Logger;
}

/** Starts and stops a built-in module's controllers with its game. A module adds its own steps in the four hooks. */
export class BaseGameLauncherController implements Disposable {
  protected readonly manifest: GameIdentity;
  protected readonly eventBus: BaseEventBus;
  protected readonly logger: Logger;
  readonly #registry: Registry;
  readonly #keyTable: Readonly<Record<string, ServiceKey>>;
  readonly #run: GameRun;
  #subscriptions: DisposableStack | undefined;

  constructor(registry: Registry, { manifest, keyTable = {}, logger }: LauncherOptions) {
    this.manifest = manifest;
    this.eventBus = registry.resolve(CommonServiceKey.CommonEventBus);
    this.logger = logger ?? getLogger(LoggingCategory.BaseGameLauncherController);
    this.#registry = registry;
    this.#keyTable = keyTable;
    this.#run = new GameRun(manifest.game, registry.resolve(CoreKey.Clock), this.logger);
  }

  /**
   * True from the first `run` on, whether or not the game itself is running.
   */
  get isRunning(): boolean {
    return this.#subscriptions !== undefined;
  }

  get isGameRunning(): boolean {
    return this.#run.isGameRunning;
  }

  async run(): Promise<void> {
    // A second subscription would handle each launch and exit twice.
    if (this.#subscriptions) return;
    this.logger.info(`Starting launcher controller for ${this.manifest.game}`);
    this.#subscriptions = new DisposableStack();
    // Events of other games arrive here too. For those `isReportOf` ends the expression before the
    // launch is handled.
    this.#subscriptions.use(
      this.eventBus.addEventListener(
        DesktopEventBusKeys.GAME_LAUNCHED,
        (event) => isReportOf(this.manifest, event) && this.onGameLaunch(event),
      ),
    );
    this.#subscriptions.use(
      this.eventBus.addEventListener(
        DesktopEventBusKeys.GAME_EXIT,
        (event) => isReportOf(this.manifest, event) && this.onGameExit(event),
      ),
    );
  }

  onGameLaunch(event: GameLaunchedEvent): Promise<void> {
    // The steps are passed as functions, so none begins before the `GameRun` calls it.
    return this.#run.launch(
      () => this.beforeStartControllers(event),
      () => this.startGameControllers(event),
      () => this.afterStartControllers(event),
    );
  }

  /** The exit of any of the module's ids ends the game, unless a subclass decides otherwise. */
  onGameExit(event: GameLaunchedEvent): Promise<void> {
    return this.#run.exit(
      () => this.beforeStopControllers(event),
      () => this.stopGameControllers(event),
      () => this.afterStopControllers(event),
    );
  }

  /**
   * Does nothing if `run` was never called. Controllers are not stopped here, but through
   * `onGameExit`.
   */
  [Symbol.dispose](): void {
    this.#subscriptions?.dispose();
  }

  /**
   * The hooks are empty, so a subclass that extends this class directly can override them without
   * calling `super`.
   */
  protected async beforeStartControllers(_event: GameLaunchedEvent): Promise<void> {}
  protected async afterStartControllers(_event: GameLaunchedEvent): Promise<void> {}
  protected async beforeStopControllers(_event: GameLaunchedEvent): Promise<void> {}
  protected async afterStopControllers(_event: GameLaunchedEvent): Promise<void> {}

  protected startGameControllers(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info(`Start game controllers for  ${this.manifest.game}`);
    return this.#run.startControllers(this.#controllers(), gameInfo);
  }

  protected stopGameControllers(gameInfo: GameLaunchedEvent): Promise<void> {
    this.logger.info(`Stop game controllers for ${this.manifest.game}`);
    // The generator is a fresh one, so stopping goes by what the registry gives now, not by a list
    // kept from the start.
    return this.#run.stopControllers(this.#controllers(), gameInfo);
  }

  /** Lazy, because an object may count on those before it having started when it is made. */
  *#controllers(): Generator<NamedController> {
    // Entries come in the order they were written, except that names which are whole numbers, such
    // as '2', would come first.
    for (const [name, key] of Object.entries(this.#keyTable)) {
      // A key that the registry doesn't have gives `false`, which the class check then drops, so
      // the table may name services that are absent.
      const instance = this.#registry.has(key) && this.#registry.resolve(key);
      if (instance instanceof BaseGameController) yield [name, instance];
    }
  }
}
