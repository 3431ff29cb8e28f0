import type { Size } from '@corvantile/framework/geometry';
import type { DesktopWindowTypeElectron } from '../../common/types/desktop/desktop.types';
import type { OverlayHotkey } from '../../common/types/hotkeys';

/** One window of a manifest. Sizes are in device-independent pixels. */
export interface WindowConfig {
  /** None for a plain desktop window. */
  type?: DesktopWindowTypeElectron;
  /** A route of the web app, with or without its leading slash. */
  URL?: string;
  /** A local page, relative to the app folder; used when there is no `URL`. */
  file?: string;
  /** The bridge script, relative to the app folder; by default the common one. */
  preload?: string;
  /** Tells the web app which window it runs in: a `WindowToken`, or one that only a newer web app knows. */
  token?: string;
  /** Declared but never applied: desktop windows can always be resized, overlays never. */
  resizable?: boolean;
  /** Only overlays and the about window need one; the others start as they were left, or fit their display. */
  size?: Size;
  min_size?: Size;
  /** Desktop windows only. */
  max_size?: Size;
  /** Overlays only; true when absent. */
  backgroundThrottling?: boolean;
  /** Overlays only: of a game's windows the one with the higher level lies on top, else the newest; 0 when absent. */
  level?: number;
  /** Overlays only: whether the mouse reaches the game right after opening; true when absent. */
  passthrough?: boolean;
}

/** A feature is on when `enable` is truthy. The other fields are its own options, and nobody has checked them. */
export interface NGFFeatureConfig {
  enable?: unknown;
  [option: string]: unknown;
}

/** All that the app knows of a game, whether built in or downloaded. */
export interface GameManifest {
  /** The slug. */
  game: string;
  /** The overlay platform's ids of the game. */
  gameIds: readonly number[];
  version: string;
  /** The oldest app that may use this manifest. */
  minDesktopVersion: string;
  /** A key of `windows`. */
  mainWindow: string;
  windows: Record<string, WindowConfig>;
  /** Installed for a built-in game. The overlay page of any other game announces its own. */
  hotkeys: Record<string, OverlayHotkey>;
  /** A key of `hotkeys`. The other hotkeys fire only while this one is held. */
  overlayToggleHotkey?: string | null;
  defaultSettings?: Record<string, unknown>;
  /** In the order in which the features start. */
  features?: Record<string, NGFFeatureConfig>;
}
