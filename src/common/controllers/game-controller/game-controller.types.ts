import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';

/** Decides which games the app serves: the built-in modules, and one launcher for each game of the manifest list. */
export interface GameController {
  /** The manifest that the game's launcher runs on; null for a game without one. */
  getNgfManifest(game: string): GameManifest | null;
  /** Downloads the manifest list once. Launchers are replaced afterwards, each when its game is not being played. */
  checkout(): Promise<void>;
}
