import type { RegistryHive, WindowsRegistry } from '../registry/registry.types';

export class ScriptedRegistry implements WindowsRegistry {
  /** While set, every call fails with it. */
  failure: Error | undefined;
  readonly #values = new Map<string, string>();

  async getRegistryValue(hive: RegistryHive, key: string, name: string): Promise<string | null> {
    return this.readText(hive, key, name);
  }

  readText(hive: RegistryHive, key: string, name: string): string | null {
    return this.#values.get(this.#reach(hive, key, name)) || null;
  }

  /** Only for values that were written in hexadecimal. */
  readBytes(hive: RegistryHive, key: string, name: string): Uint8Array | null {
    const value = this.readText(hive, key, name);
    return value === null ? null : Buffer.from(value, 'hex');
  }

  async setRegistryValue(hive: RegistryHive, key: string, name: string, value: string): Promise<void> {
    this.#values.set(this.#reach(hive, key, name), value);
  }

  async deleteRegistryValue(hive: RegistryHive, key: string, name: string): Promise<void> {
    if (!this.#values.delete(this.#reach(hive, key, name))) throw new Error('no such value');
  }

  /** Everything stored, as `[full key, name, value]` in the order of the first writes. */
  entries(): string[][] {
    return [...this.#values].map(([address, value]) => [...address.split('\n'), value]);
  }

  #reach(hive: RegistryHive, key: string, name: string): string {
    if (this.failure) throw this.failure;
    return `${hive}${key}\n${name}`;
  }
}
