import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import {
  defaultsByStoredKey,
  NGFSettingsDefaultValues,
  NGFSettingsKey,
} from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { InFlight } from '@corvantile/framework/async/in-flight';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { service } from '@corvantile/framework/keys';
import type { Clock } from '@corvantile/framework/time/clock';
import { TryAgain } from '@corvantile/framework/time/try-again';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { captureSentry } from '../../core/error-reports/error-reports';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { Registry } from '../../core/registry/registry';
import type { GameModule } from '../../game-controllers/game-module';
import { NGFGameLauncherController } from '../../ngf/launcher/ngf-game-launcher-controller';
import { CommonServiceKey as Key, CoreKey } from '../../service-keys';
import { ActiveLaunchers } from './active-launchers';
import type { GameController } from './game-controller.types';
import { newestByGame } from './manifest-rules';
import { ManifestSource } from './manifest-source';

export const NGF_CHECKOUT_SECONDS = 1800;

/** How long the app's start waits for the further games and the first download, which go on after that. */
export const FIRST_CHECKOUT_WAIT_MS = 3000;

const logger = getLogger(LoggingCategory.Ngf);

export class GameControllerImpl implements GameController, Disposable {
  readonly #registry: Registry;
  readonly #clock: Clock;
  readonly #source: ManifestSource;
  readonly #owned = new DisposableStack();
  readonly #launchers = this.#owned.use(new ActiveLaunchers((manifest) => this.#createLauncher(manifest)));
  readonly #download = new InFlight<void>();
  readonly #tryAgain: TryAgain;

  /** Takes the registry because it hands it on to modules and launchers. */
  constructor(registry: Registry) {
    const { paths } = registry.resolve(CoreKey.Runtime).app;
    this.#registry = registry;
    this.#clock = registry.resolve(CoreKey.Clock);
    const pace = { firstMs: MINUTE / 4, longestMs: NGF_CHECKOUT_SECONDS * 1000 };
    this.#tryAgain = this.#owned.use(new TryAgain(this.#clock, pace));
    this.#source = new ManifestSource(paths, registry.resolve(Key.EnvService), this.#clock);
  }

  async run(builtInGames: readonly GameModule[]): Promise<void> {
    logger.info('Initializing Game Controller...');
    logger.info('Bootstrapping non-NGF games');
    for (const module of builtInGames) await this.#startModule(module);
    await withTimeLimit(this.#clock, FIRST_CHECKOUT_WAIT_MS, this.#startFurtherGames()).catch(
      (error: unknown) =>
        logger.info(`Starting without waiting any longer for the manifest list: ${String(error)}`),
    );
  }

  getNgfManifest(game: string): GameManifest | null {
    return this.#launchers.manifestOf(game);
  }

  checkout(): Promise<void> {
    return this.#download.share(undefined, async () => {
      const manifests = await this.#source.download();
      if (manifests === null) this.#tryAgain.later(() => this.checkout());
      else this.#tryAgain.reset();
      if (manifests) void this.#sync(manifests);
    });
  }

  [Symbol.dispose](): void {
    this.#owned.dispose();
  }

  async #startModule(module: GameModule): Promise<void> {
    const { game } = module.manifest;
    try {
      const bus = this.#registry.resolve(CoreKey.MainEventBus);
      bus.registerEventBus(this.#registry, service<BaseEventBus>(`${game}-event-bus`), module.events);
      bus.registerAllowedIPCTypes(module.pageEvents);
      await module.start(this.#registry);
    } catch (error) {
      logger.error(`Failed to bootstrap non-NGF game ${game}`, error);
      captureSentry(`Bootstrap failed for non-NGF game ${game}`, error);
    }
  }

  async #startFurtherGames(): Promise<void> {
    await this.#initNGFGames();
    if (this.#owned.disposed) return;
    this.#owned.use(this.#clock.every(NGF_CHECKOUT_SECONDS * 1000, () => this.checkout()));
    await this.checkout();
  }

  async #initNGFGames(): Promise<void> {
    const [shipped, cached] = await Promise.all([this.#source.readDefaults(), this.#source.readCached()]);
    const defaults = new Map(shipped.map((manifest) => [manifest.game, manifest]));
    this.#launchers.setFallbacks(defaults);
    const merged = newestByGame([...defaults.values(), ...cached]);
    if (merged.size === 0) return;
    logger.info('Using merged manifests (newest per game).');
    await this.#sync(merged.values());
  }

  /** A built-in game is described by its own code: a second overlay or main window would be in its way. */
  #sync(manifests: Iterable<GameManifest>): Promise<void> {
    const registry = this.#registry.resolve(CoreKey.Manifests);
    return this.#launchers.syncAllManifests([...manifests].filter(({ game }) => !registry.isBuiltIn(game)));
  }

  #createLauncher(downloaded: GameManifest): NGFGameLauncherController {
    const defaults = {
      ...defaultsByStoredKey(NGFSettingsKey, NGFSettingsDefaultValues),
      ...downloaded.defaultSettings,
    };
    // First, since it throws for what is no game's name, and then no window may be registered.
    this.#registry.resolve(Key.AppSettingsService).connectDefaultSettings(defaults, downloaded.game);
    const manifest = this.#registry.resolve(CoreKey.Manifests).setupManifest(downloaded);
    return new NGFGameLauncherController(manifest, this.#registry);
  }
}
