import { commonManifest } from '@corvantile/corv-shared/desktop/manifest/common-manifest';
import type { GameManifest, WindowConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';

/** The manifests of all games, and through them every window that the app can open. Nothing is ever removed. */
export class ManifestRegistry {
  readonly #byGame = new Map<string, GameManifest>();
  /** Their windows are still found when a download has replaced one with a manifest that lacks them. */
  readonly #builtIn: readonly GameManifest[];

  constructor(builtIn: readonly GameManifest[]) {
    this.#builtIn = builtIn;
    for (const manifest of builtIn) this.setupManifest(manifest);
  }

  /** In the order in which each game was first registered. */
  get manifestsByGame(): ReadonlyMap<string, GameManifest> {
    return this.#byGame;
  }

  isBuiltIn(game: string): boolean {
    return this.#builtInOf(game) !== undefined;
  }

  /** Replaces the game's earlier manifest in its place. A built-in game keeps what its own code goes by. */
  setupManifest(manifest: GameManifest): void {
    const { gameIds, mainWindow, hotkeys, overlayToggleHotkey } = this.#builtInOf(manifest.game) ?? manifest;
    this.#byGame.set(manifest.game, { ...manifest, gameIds, mainWindow, hotkeys, overlayToggleHotkey });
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

  #builtInOf(game: string): GameManifest | undefined {
    return this.#builtIn.find((manifest) => manifest.game === game);
  }

  /** An earlier game wins over a later one, so a download cannot take over another game's window. */
  #gameManifestOf(key: string): GameManifest | undefined {
    return [...this.#byGame.values(), ...this.#builtIn].find((manifest) => entryOf(manifest, key));
  }
}

function entryOf({ windows }: Pick<GameManifest, 'windows'>, key: string): WindowConfig | undefined {
  return Object.hasOwn(windows, key) ? windows[key] : undefined;
}
