import type { LocalApiCredentials } from '@corvantile/common/core/local-api/local-api-credentials';
import { BaseGameLauncherController } from '@corvantile/common/game-controllers/base-game-launcher-controller';
import { isReportOf, type NamedController } from '@corvantile/common/game-controllers/game-run';
import { isMatchRunning } from '@corvantile/common/game-controllers/running-match';
import type { GameManagerService } from '@corvantile/common/services/game-manager-service/game-manager-service.types';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import type { SettingsAccess } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { TryAgain } from '@corvantile/framework/time/try-again';
import type { Timers } from '@corvantile/framework/time/waits';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { lolManifest } from '@corvantile/game-lol/manifest';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { getLogger, LolLoggingCategory } from '../logging';
import type { ClientConnection } from './client-connection';
import type { ClientFollowers } from './flow/client-followers';
import type { LolFlowServiceImpl } from './flow/lol-flow-service';

/** Most clients can be reached within seconds, and one that is still not may stay so all day. */
const PACE = { firstMs: 1000, longestMs: 10 * 60_000 };

export interface LauncherServices {
  connection: ClientConnection;
  flow: Pick<LolFlowServiceImpl, 'start' | 'stop' | 'getPhase' | 'isMatchRunning' | 'followGame'>;
  followers: ClientFollowers;
  games: Pick<GameManagerService, 'getRunningGames' | 'getGameRunningInfo'>;
  settings: Pick<SettingsAccess, 'set'>;
}

/**
 * Starts and stops the module with the game client. The platform's names mislead: `LCU_Launcher` is the client,
 * with lobby and champion select, and `LCU` is the game itself, which the client starts for each match.
 */
export class LOLLauncherControllerImpl extends BaseGameLauncherController {
  readonly #services: LauncherServices;
  readonly #launches = new SerialQueue();
  readonly #lookAgain: TryAgain;
  #exiting: Promise<unknown> = Promise.resolve();
  #credits: LocalApiCredentials | null = null;
  /** The exit of a client that left in the middle of a match. */
  #clientExit: GameLaunchedEvent | undefined;

  constructor(
    bus: BaseEventBus,
    clock: Timers,
    services: LauncherServices,
    controllers: readonly NamedController[],
  ) {
    super(bus, clock, {
      manifest: lolManifest,
      controllers,
      logger: getLogger(LolLoggingCategory.LolLauncherController),
    });
    this.#services = services;
    this.#lookAgain = new TryAgain(clock, PACE);
    this.subscriptions.listen(LOL_IPC_MESSAGE.LOL_OVERLAY_ENABLED, (isEnabled) =>
      services.settings.set(LolSettingsKey.LOL_OVERLAY_IS_ENABLED, isEnabled),
    );
    this.subscriptions.listen(LolEventBusKeys.LOL_WS_DISCONNECTED, () => this.#stopIfDeserted());
  }

  /** Also takes up a client or game that was running before the app. */
  override async run(): Promise<void> {
    if (this.isRunning) return;
    const earlier = this.#services.games.getRunningGames().filter((game) => isReportOf(this.manifest, game));
    await Promise.all([super.run(), ...earlier.map((game) => this.onGameLaunch(game))]);
  }

  /** Waits for the launch or exit that is under way, so that a client that restarts quickly is not missed. */
  override onGameLaunch(event: GameLaunchedEvent): Promise<void> {
    return this.#launches.add(async () => {
      await this.#exiting;
      const process = this.#services.games.getGameRunningInfo(event.classId);
      if (!process) return;
      if (!this.isGameRunning) await super.onGameLaunch(process);
      else if (event.classId === OwGameId.LCU_Launcher) await this.#reconnect(process);
      else void this.#services.flow.followGame();
      if (event.classId === OwGameId.LCU_Launcher) this.#ensureReached(event);
    });
  }

  override async onGameExit(event: GameLaunchedEvent): Promise<void> {
    if (event.classId === OwGameId.LCU_Launcher) {
      this.#lookAgain.reset();
      // A match goes on without the client, and so does the help with it.
      if (this.#services.flow.isMatchRunning()) this.#clientExit = event;
      else await this.#stop(event);
    } else {
      void this.#services.flow.followGame();
    }
    await this.#stopIfDeserted();
  }

  override [Symbol.dispose](): void {
    dispose(this.#lookAgain);
    super[Symbol.dispose]();
  }

  protected override async beforeStartControllers(event: GameLaunchedEvent): Promise<void> {
    this.#clientExit = undefined;
    this.#credits = await this.#services.connection.findCredentials(event);
  }

  protected override async afterStartControllers(event: GameLaunchedEvent): Promise<void> {
    this.#services.flow.start();
    if (this.#credits) await this.#connect(this.#credits);
    this.eventBus.dispatchEvent(LolEventBusKeys.LOL_GAME_LAUNCHED, event);
  }

  protected override async beforeStopControllers(event: GameLaunchedEvent): Promise<void> {
    const { connection, flow } = this.#services;
    const phase = flow.getPhase();
    connection.close();
    await flow.stop();
    // Closing the client is a usual way to leave champion select.
    if (phase === Phase.ChampSelect || phase === Phase.ReadyCheck)
      this.eventBus.dispatchEvent(CommonEventBusKeys.ON_NAVIGATE, AppPath.LOL_PROFILE_ROOT);
    this.logger.info('League of legends closed');
    this.eventBus.dispatchEvent(LolEventBusKeys.LOL_GAME_EXIT, event);
  }

  /** Where only the lockfile tells the way, it may come late, and until then be that of a client that crashed. */
  #ensureReached(client: GameLaunchedEvent): void {
    const { connection, games } = this.#services;
    if (connection.isOpen) this.#lookAgain.reset();
    else if (games.getGameRunningInfo(client.classId)) this.#lookAgain.later(() => this.onGameLaunch(client));
  }

  /** Client, socket and game go in any order, and after the last nobody is left to tell of the match's end. */
  async #stopIfDeserted(): Promise<void> {
    const { connection, games } = this.#services;
    if (this.#clientExit && !connection.hasSocket && !isMatchRunning(games))
      await this.#stop(this.#clientExit);
  }

  async #stop(event: GameLaunchedEvent): Promise<void> {
    this.#clientExit = undefined;
    this.logger.info('League launcher terminated', event);
    this.#services.connection.abandon();
    const exit = super.onGameExit(event);
    this.#exiting = Promise.allSettled([this.#exiting, exit]);
    await exit;
  }

  /**
   * A client that has come back has a new port and password. The controllers run on. One that only closed its
   * window for the match has kept both, and its state must stay: a new one would not know the match that just ended.
   */
  async #reconnect(event: GameLaunchedEvent): Promise<void> {
    const { connection, games } = this.#services;
    if (connection.hasSocket && !this.#clientExit) return;
    this.#clientExit = undefined;
    const credentials = await connection.findCredentials(event);
    if (!credentials || connection.isFollowing(credentials)) return;
    if (games.getGameRunningInfo(event.classId)) await this.#connect(credentials);
  }

  async #connect(credentials: LocalApiCredentials): Promise<void> {
    const { connection, followers } = this.#services;
    const opening = connection.open(credentials);
    followers.tell('onClientReachable');
    await opening;
  }
}
