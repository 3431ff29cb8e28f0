import type {
  SettingsAccess,
  SettingsTable,
  ValueOfSetting,
} from '@corvantile/corv-shared/desktop/bridge/settings-access';
import type { GameModule } from '../../game-controllers/game-module';

/** What a built-in game brings along. */
export type GameSettings = Pick<GameModule, 'settings' | 'settingsClosedToPages' | 'localFolderSettings'>;

/** The user's settings: defaults overlaid by what the user chose. Answers from memory. */
export interface AppSettingsService extends SettingsAccess {
  /** Only while the stored settings could not be read, and the defaults answer: settles when they have been. */
  readonly lateReading?: Promise<void> | undefined;
  /**
   * As `set`, for what the app settles by itself, such as a folder that it has found. It knows only the defaults while
   * the stored settings could not be read, so this gives way to them; what the user sets does not.
   */
  assume<Key extends string>(key: Key, value: ValueOfSetting<Key>): void;
  /** What the user chose for a built-in key; undefined where a default answers. */
  getChosen(key: string): unknown;
  /** Brings the default back and announces it as `APP_SETTINGS_SET`. */
  delete(key: string, game?: string | null): void;
  /** Drops all that the user chose. Announces nothing. */
  resetToDefault(): void;
  /** Replaces a game's defaults or, without a game, the extras over the built-in ones. */
  connectDefaultSettings(defaults: SettingsTable, game?: string): void;
  /** The user-data folder; null until the service has started. */
  getAppStoragePath(): string | null;
}
