import type { SettingsTable } from '@corvantile/corv-shared/desktop/bridge/settings-access';

/** A table of defaults that callers cannot spoil: they only ever get hold of a working copy. */
export class DefaultSettings {
  readonly #pristine: ReadonlyMap<string, unknown>;
  #working: Map<string, unknown>;

  constructor(table: SettingsTable) {
    this.#pristine = new Map(Object.entries(structuredClone(table)));
    this.#working = this.#copy();
  }

  get values(): ReadonlyMap<string, unknown> {
    return this.#working;
  }

  restore(key: string): void {
    if (this.#pristine.has(key)) this.#working.set(key, structuredClone(this.#pristine.get(key)));
  }

  restoreAll(): void {
    this.#working = this.#copy();
  }

  #copy(): Map<string, unknown> {
    return new Map(structuredClone(this.#pristine));
  }
}
