export type RegistryHive = 'HKCU';

/**
 * Text values of the Windows registry. `key` begins with a backslash; the empty `name` stands for the
 * key's default value. On other systems every value is missing, and writing fails.
 */
export interface WindowsRegistry {
  /**
   * Null when the key, the value or its data is missing. A value is cut at two blanks in a row, and letters that
   * the console's code page lacks become question marks: for a path, take `readText`.
   */
  getRegistryValue(hive: RegistryHive, key: string, name: string): Promise<string | null>;
  /** The whole text, in every letter. */
  readText(hive: RegistryHive, key: string, name: string): string | null;
  /** A value of bytes, or those of a number, lowest first. */
  readBytes(hive: RegistryHive, key: string, name: string): Uint8Array | null;
  /** Creates missing keys, and overwrites without asking. */
  setRegistryValue(hive: RegistryHive, key: string, name: string, value: string): Promise<void>;
  deleteRegistryValue(hive: RegistryHive, key: string, name: string): Promise<void>;
}
