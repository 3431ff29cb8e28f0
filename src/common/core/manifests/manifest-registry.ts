import { commonManifest } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { GameManifest, WindowConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';

/** The manifests of all games, and through them every window that the app can open. Nothing is ever removed. */
export class ManifestRegistry {
  readonly #byGame = new Map<string, GameManifest>();
  /** Still found when a download has replaced a built-in game's manifest with one that lacks them. */
  readonly #builtInWindows: ReadonlyMap<string, WindowConfig>;

  constructor(builtIn: readonly GameManifest[]) {
    this.#builtInWindows = new Map(
      [commonManifest, ...builtIn].flatMap(({ windows }) => Object.entries(windows)),
    );
    for (const manifest of builtIn) this.setupManifest(manifest);
  }

  /** In the order in which each game was first registered. */
  get manifestsByGame(): ReadonlyMap<string, GameManifest> {
    return this.#byGame;
  }

  /** Replaces the game's earlier manifest in its place. */
  setupManifest(manifest: GameManifest): void {
    this.#byGame.set(manifest.game, { ...manifest });
  }

  /** An earlier game wins over a later one, so a download cannot take over another game's window. */
  getWindowConfigByKey(key: string): WindowConfig | undefined {
    for (const { windows } of this.#byGame.values()) {
      if (Object.hasOwn(windows, key) && windows[key]) return windows[key];
    }
    return this.#builtInWindows.get(key);
  }

  isWindowKey(value: unknown): value is string {
    return typeof value === 'string' && this.getWindowConfigByKey(value) !== undefined;
  }

  /** Of a game; the root window is none. */
  isMainWindow(value: unknown): boolean {
    return this.#byGame.values().some(({ mainWindow }) => mainWindow === value);
  }
}
