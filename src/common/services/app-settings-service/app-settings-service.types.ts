import type { SettingsAccess, SettingsTable } from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { GameModule } from '../../game-controllers/game-module';

/** What a built-in game brings along. */
export type GameSettings = Pick<GameModule, 'settings' | 'settingsClosedToPages'>;

/** The user's settings: defaults overlaid by what the user chose. Answers from memory. */
export interface AppSettingsService extends SettingsAccess {
  /** Brings the default back and announces it as `APP_SETTINGS_SET`. */
  delete(key: string, game?: string | null): void;
  /** Drops all that the user chose. Announces nothing. */
  resetToDefault(): void;
  /** Replaces a game's defaults or, without a game, the extras over the built-in ones. */
  connectDefaultSettings(defaults: SettingsTable, game?: string): void;
  /** The user-data folder; null until the service has started. */
  getAppStoragePath(): string | null;
}
