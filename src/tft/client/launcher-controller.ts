import { BaseGameLauncherController } from '@corvantile/common/game-controllers/base-game-launcher-controller';
import type { NamedController } from '@corvantile/common/game-controllers/game-run';
import { Game } from '@corvantile/corv-shared/common/types/game';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Timers } from '@corvantile/framework/time/waits';
import { tftManifest } from '@corvantile/game-tft/manifest';
import { getLogger, TftLoggingCategory } from '../logging';
import type { TftClientStateService } from './client-state-service.types';
import { activeTftGameIds, type Provider } from './provider';

type Games = Pick<Provider, 'getActiveGameIds'>;
type ClientState = Pick<TftClientStateService, 'start' | 'stop'>;

/** Runs the module from the game's start to its exit. TFT's program holds the lobby too, so that is many matches. */
export class TftLauncherControllerImpl extends BaseGameLauncherController {
  readonly #games: Games;
  readonly #clientState: ClientState;
  readonly #launches = new SerialQueue();
  /** The games that were launched and have not exited since. */
  readonly #launched = new Set<number>();
  #exiting: Promise<unknown> = Promise.resolve();

  constructor(
    bus: BaseEventBus,
    clock: Timers,
    games: Games,
    clientState: ClientState,
    controllers: readonly NamedController[],
  ) {
    super(bus, clock, {
      manifest: tftManifest,
      controllers,
      logger: getLogger(TftLoggingCategory.TftLauncherController),
    });
    this.#games = games;
    this.#clientState = clientState;
  }

  /** Also takes up a game that was running before the app. */
  override async run(): Promise<void> {
    if (this.isRunning) return;
    await super.run();
    const [classId] = activeTftGameIds(this.#games);
    if (classId) await this.onGameLaunch({ classId, name: Game.TFT });
  }

  /** Waits for the exit that is under way, so that a game that restarts quickly is not missed. */
  override onGameLaunch(event: GameLaunchedEvent): Promise<void> {
    this.#launched.add(event.classId);
    return this.#launches.add(async () => {
      await this.#exiting;
      if (this.#launched.has(event.classId)) await super.onGameLaunch(event);
    });
  }

  override async onGameExit(event: GameLaunchedEvent): Promise<void> {
    this.#launched.delete(event.classId);
    if (activeTftGameIds(this.#games).some((id) => id !== event.classId)) return;
    const exit = super.onGameExit(event);
    this.#exiting = Promise.allSettled([this.#exiting, exit]);
    await exit;
  }

  protected override afterStartControllers(): Promise<void> {
    return this.#clientState.start();
  }

  protected override async afterStopControllers(): Promise<void> {
    this.#clientState.stop();
  }
}
