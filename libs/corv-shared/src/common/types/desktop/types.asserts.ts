import type { SettingKey } from '@corvantile/framework/keys';

/** A check for the compiler alone: every member of a game's table is a key that carries its value type. */
export function assertGameSettingsFormat(_table?: Readonly<Record<string, SettingKey>>): void {}
