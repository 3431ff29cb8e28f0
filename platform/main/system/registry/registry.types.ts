export type RegistryHive = 'HKCU';

/**
 * Text values of the Windows registry. `key` begins with a backslash; the empty `name` stands for the
 * key's default value. On other systems every value is missing, and writing fails.
 */
export interface WindowsRegistry {
  /** Null when the key, the value or its data is missing. A value is cut at two blanks in a row. */
  getRegistryValue(hive: RegistryHive, key: string, name: string): Promise<string | null>;
  /** Creates missing keys, and overwrites without asking. */
  setRegistryValue(hive: RegistryHive, key: string, name: string, value: string): Promise<void>;
  deleteRegistryValue(hive: RegistryHive, key: string, name: string): Promise<void>;
}
