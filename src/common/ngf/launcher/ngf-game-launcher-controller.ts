import { ngfBridgeOf } from '@corvantile/corv-shared/desktop/bridge/ngf-bridge';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import type { GameLaunchedEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { dispose } from '@corvantile/framework/disposable';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { Registry } from '../../core/registry/registry';
import { GameRun, isReportOf, type NamedController } from '../../game-controllers/game-run';
import { CommonServiceKey as Key, CoreKey } from '../../service-keys';
import { isLaunchFlow, ngfControllers } from '../ngf-controllers';
import { NGFStateStorage } from '../ngf-state-storage';
import { NGFGameBridge } from './ngf-game-bridge';

/** Seconds without input after which a stop no longer waits for the game's exit. */
export const IDLE_THREASHOLD = 30 * 60;
const IDLE_CHECK_MS = 60_000;
/** Until then a game counts as just launched, however late its manifest comes. */
const LAUNCH_MS = 60_000;

const logger = getLogger(LoggingCategory.NGFGameLauncherController);

/** Turns one manifest into behaviour: its features start and stop with its game, and its pages get a bridge. */
export class NGFGameLauncherController implements Disposable {
  readonly manifest: GameManifest;
  readonly #registry: Registry;
  readonly #run: GameRun;
  readonly #gameBridge: NGFGameBridge;
  readonly #instances: NamedController[] = [];
  readonly #owned: DisposableStack;
  #state: 'created' | 'running' | 'stopping' | 'stopped' = 'created';
  #lastLaunch: GameLaunchedEvent | undefined;

  constructor(manifest: GameManifest, registry: Registry) {
    // Should a feature fail to be made, this ends what was made before it.
    using owned = new DisposableStack();
    const storage = new NGFStateStorage();
    this.manifest = manifest;
    this.#registry = registry;
    this.#run = new GameRun(manifest.game, registry.resolve(CoreKey.Clock), logger);
    this.#gameBridge = new NGFGameBridge(registry, manifest, storage);
    for (const [key, feature] of Object.entries(manifest.features ?? {})) {
      const create = feature?.enable ? ngfControllers.get(key) : undefined;
      if (!create) continue;
      const controller = create({ manifest, feature, storage, registry });
      if (Symbol.dispose in controller) owned.use(controller as Disposable);
      this.#instances.push([key, controller]);
    }
    this.#owned = owned.move();
  }

  start(): void {
    if (this.#state !== 'created') return;
    logger.info(`Starting launcher controller for ${this.manifest.game}`);
    this.#state = 'running';
    this.#bindBridge(this.#gameBridge);
    this.#owned.defer(() => this.#bindBridge(undefined));

    const bus = this.#registry.resolve(Key.CommonEventBus);
    this.#owned.use(
      bus.addEventListener(DesktopEventBusKeys.GAME_LAUNCHED, (event) => this.#onLaunch(event)),
    );
    this.#owned.use(bus.addEventListener(DesktopEventBusKeys.GAME_EXIT, (event) => this.#onExit(event)));
    // The platform may have started the app for this very game, and it does not report a launch again.
    for (const game of this.#registry.resolve(Key.GameManagerService).getRunningGames())
      void this.#onLaunch(game);
  }

  /** Takes no further launch, and stops once the game has ended or its player has walked away. */
  async waitForStop(): Promise<void> {
    if (this.#state !== 'running') return;
    logger.info(`Initiating stop for ${this.manifest.game}`);
    this.#state = 'stopping';
    if (this.#run.isGameRunning) await this.#untilExitOrIdle();
    dispose(this);
    logger.info(`Controller for ${this.manifest.game} fully stopped.`);
  }

  [Symbol.dispose](): void {
    this.#state = 'stopped';
    this.#instances.length = 0;
    this.#owned.dispose();
  }

  async #untilExitOrIdle(): Promise<void> {
    const { desktop } = this.#registry.resolve(CoreKey.Runtime);
    const stopIfIdle = () => {
      if (desktop.idleSeconds() <= IDLE_THREASHOLD || !this.#lastLaunch) return;
      logger.info(`User is IDLE. Force stopping ${this.manifest.game}`);
      // Stopped as at an exit, or their windows and hotkeys would be in the next launcher's way.
      void this.#endRun(this.#lastLaunch);
    };
    this.#owned.use(this.#registry.resolve(CoreKey.Clock).every(IDLE_CHECK_MS, stopIfIdle));
    stopIfIdle();
    await this.#run.ended();
  }

  async #onLaunch(event: GameLaunchedEvent): Promise<void> {
    if (this.#state !== 'running' || !isReportOf(this.manifest, event)) return;
    this.#lastLaunch = event;
    await this.#run.launch(async () => {
      // A launch that waited for the last exit may come too late: the next launcher finds the game running.
      if (this.#state !== 'running') return;
      const isUnderWay = this.#isUnderWay(event);
      const controllers = this.#instances.filter(([feature]) => !isUnderWay || !isLaunchFlow(feature));
      await this.#run.startControllers(controllers, event);
    });
  }

  /** Whether the game has run for a while. The launcher of an earlier manifest has then brought the main window up. */
  #isUnderWay({ classId }: GameLaunchedEvent): boolean {
    const now = this.#registry.resolve(CoreKey.Clock).monotonic();
    const launchedAt = this.#registry.resolve(Key.GameManagerService).getLaunchTime(classId) ?? now;
    return now - launchedAt > LAUNCH_MS;
  }

  /** A manifest can describe several games, and then serves them until the last one ends. */
  async #onExit(event: GameLaunchedEvent): Promise<void> {
    if (!isReportOf(this.manifest, event)) return;
    const others = this.#registry
      .resolve(Key.GameManagerService)
      .getRunningGames()
      .filter((game) => game.classId !== event.classId);
    if (!others.some((game) => isReportOf(this.manifest, game))) await this.#endRun(event);
  }

  async #endRun(event: GameLaunchedEvent): Promise<void> {
    await this.#run.exit(() => this.#run.stopControllers(this.#instances, event));
  }

  #bindBridge(bridge: NGFGameBridge | undefined): void {
    this.#registry.resolve(Key.BridgeService).bootstrapWindowBridge(ngfBridgeOf(this.manifest.game), bridge);
  }
}
