import type { SettingsTable } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { Registry } from './core/registry/registry';
import type { EnvTable } from './utils/env';

/** What the main start hands to the common bootstrap. */
export interface StartContext {
  /** Holds the platform under `CoreKey` already. */
  readonly registry: Registry;
  readonly envTable: EnvTable;
  /** The built-in games, each with the defaults of its settings. An earlier one's windows win. */
  readonly games: readonly { manifest: GameManifest; settings: SettingsTable }[];
}
