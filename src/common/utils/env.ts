/**
 * Reads settings from a table that the caller passes in. A required one must not be empty, while
 * an optional one falls back only when absent; `toFloat` then turns a text into a number or
 * throws.
 */
export type EnvTable = Readonly<Partial<Record<string, string>>>;

export function getRequiredEnv(name: string, table: EnvTable): string {
  const text = table[name];
  if (!text) throw new Error(`unable to find env with name ${name}`);
  return text;
}

/** A value that is present but empty stays empty. */
export function getOptionalEnv(name: string, fallback: string, table: EnvTable): string {
  return table[name] ?? fallback;
}

export function toFloat(name: string, text: string): number {
  const number = Number.parseFloat(text);
  if (Number.isNaN(number)) throw new Error(`unable to parse env ${name} to float with value ${text}`);
  return number;
}
