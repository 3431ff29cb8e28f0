import type { SettingsTable } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { EventKey } from '@corvantile/framework/keys';
import type { Registry } from '../core/registry/registry';

/** A game with code of its own in the app. `src/games.ts` lists them. */
export interface GameModule {
  readonly manifest: GameManifest;
  /** The defaults of its settings. */
  readonly settings: SettingsTable;
  /** Those that no page may write, since the app trusts them: it starts a program from there, say. */
  readonly settingsClosedToPages?: readonly string[];
  /** Folders that a page may choose, but not on another computer: its scripts could lead the user's login there. */
  readonly localFolderSettings?: readonly string[];
  /** Its own event types. The bus is registered for them under `<game>-event-bus`. */
  readonly events: Readonly<Record<string, EventKey>>;
  /** What its pages may send to the main process, besides the common events. */
  readonly pageEvents: readonly EventKey[];
  /** Registers its services and controllers and runs its launcher. Every common service exists by then. */
  start(registry: Registry): Promise<void>;
}
