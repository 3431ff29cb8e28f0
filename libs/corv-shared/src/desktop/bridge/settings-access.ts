import type { SettingKey } from '@corvantile/framework/keys';

/** From stored key to value. */
export type SettingsTable = Readonly<Record<string, unknown>>;

/** A declared key brings the type of its value; any other text may hold anything. */
export type ValueOfSetting<Key> = Key extends SettingKey<infer Value> ? Value : unknown;

/**
 * A key of the built-in tables is one for the whole app, even when a game is given. Any other key belongs to
 * the game that comes with it.
 */
export interface SettingsAccess {
  /** A stored null reads as the default. A game's key has no value before that game's defaults are connected. */
  get<Key extends string>(key: Key, game?: string | null): ValueOfSetting<Key>;
  /** Announced as `APP_SETTINGS_SET`. */
  set<Key extends string>(key: Key, value: ValueOfSetting<Key>, game?: string | null): void;
  /** With a game, only that game's own keys count. */
  has(key: string, game?: string | null): boolean;
  /** The built-in keys, then the game's. Here a stored null stays null. */
  getAll(game?: string | null): SettingsTable;
}
