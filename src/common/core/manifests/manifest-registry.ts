import { commonManifest } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { GameManifest, WindowConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import { renameWindows } from './rename-windows';

/** The manifests of all games, and through them every window that the app can open. Nothing is ever removed. */
export class ManifestRegistry {
  readonly #byGame = new Map<string, GameManifest>();
  /** By window key: the game that has the window. */
  readonly #games = new Map<string, string>();
  readonly #builtIn: ReadonlySet<string>;

  constructor(builtIn: readonly GameManifest[]) {
    this.#builtIn = new Set(builtIn.map(({ game }) => game));
    for (const manifest of builtIn) this.setupManifest(manifest);
  }

  /** In the order in which each game was first registered. */
  get manifestsByGame(): ReadonlyMap<string, GameManifest> {
    return this.#byGame;
  }

  isBuiltIn(game: string): boolean {
    return this.#builtIn.has(game);
  }

  /**
   * Replaces the game's earlier manifest in its place. Go on with the one that it gives: a download may have chosen a
   * window key that is taken, and has then got another.
   */
  setupManifest(manifest: GameManifest): GameManifest {
    const { game } = manifest;
    const earlier = this.#byGame.get(game);
    if (earlier) windowKeysOf(earlier).forEach((key) => this.#games.delete(key));
    const taken = windowKeysOf(manifest).filter(
      (key) => this.#games.has(key) || Object.hasOwn(commonManifest.windows, key),
    );
    const registered = renameWindows(manifest, new Map(taken.map((key) => [key, `${key}_${game}`])));
    windowKeysOf(registered).forEach((key) => this.#games.set(key, game));
    this.#byGame.set(game, registered);
    return registered;
  }

  getWindowConfigByKey(key: string): WindowConfig | undefined {
    return entryOf(this.#gameManifestOf(key) ?? commonManifest, key);
  }

  /** None for the windows that all games share. */
  getGameOfWindow(key: string): string | undefined {
    return this.#games.get(key);
  }

  getGameIdsOfWindow(key: string): readonly number[] | undefined {
    return this.#gameManifestOf(key)?.gameIds;
  }

  isWindowKey(value: unknown): value is string {
    return typeof value === 'string' && this.getWindowConfigByKey(value) !== undefined;
  }

  /** Whether it is the key of a game's main window. The root window belongs to no game. */
  isMainWindow(value: unknown): boolean {
    return this.#byGame.values().some(({ mainWindow }) => mainWindow === value);
  }

  #gameManifestOf(key: string): GameManifest | undefined {
    const game = this.#games.get(key);
    return game === undefined ? undefined : this.#byGame.get(game);
  }
}

/** A careless download may hold null in the place of a window. */
function windowKeysOf({ windows }: GameManifest): string[] {
  return Object.keys(windows).filter((key) => windows[key]);
}

function entryOf({ windows }: Pick<GameManifest, 'windows'>, key: string): WindowConfig | undefined {
  return Object.hasOwn(windows, key) ? windows[key] : undefined;
}
