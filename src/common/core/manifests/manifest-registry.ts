import { commonManifest } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { GameManifest, WindowConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';

/** The manifests of all games, and through them every window that the app can open. Nothing is ever removed. */
export class ManifestRegistry {
  readonly #byGame = new Map<string, GameManifest>();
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

  /** Replaces the game's earlier manifest in its place. */
  setupManifest(manifest: GameManifest): void {
    this.#byGame.set(manifest.game, { ...manifest });
  }

  getWindowConfigByKey(key: string): WindowConfig | undefined {
    return entryOf(this.#gameManifestOf(key) ?? commonManifest, key);
  }

  /** None for the windows that all games share. */
  getGameOfWindow(key: string): string | undefined {
    return this.#gameManifestOf(key)?.game;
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

  /** An earlier game wins over a later one, so a download cannot take over another game's window. */
  #gameManifestOf(key: string): GameManifest | undefined {
    return this.#byGame.values().find((manifest) => entryOf(manifest, key));
  }
}

function entryOf({ windows }: Pick<GameManifest, 'windows'>, key: string): WindowConfig | undefined {
  return Object.hasOwn(windows, key) ? windows[key] : undefined;
}
