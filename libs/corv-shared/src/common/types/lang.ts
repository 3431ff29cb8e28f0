/** A value that may be missing. */
export type Nullable<T> = T | null | undefined;

/** Neither null nor absent: 0, false and the empty text are present. */
export function isDef<T>(value: T): value is NonNullable<T> {
  return value !== null && value !== undefined;
}

export function isDefAndNotEmpty<T>(value: T): value is NonNullable<T> {
  return (typeof value === 'string' || Array.isArray(value)) && value.length > 0;
}

// @unused
export function isDefAndMoreThanZero<T>(value: T): value is NonNullable<T> {
  return isDef(value) && toNumber(value) > 0;
}

/** NaN counts as a number; `isNotNaN` tells it apart. */
export function isNumber(value: unknown): value is number {
  return typeof value === 'number';
}

// @unused
export function isNotNaN(value: unknown): boolean {
  return !Number.isNaN(toNumber(value));
}

/** An object or a list. */
export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null;
}

/** An object, but no list. */
export function isPlainRecord(value: unknown): value is Record<string, unknown> {
  return isRecord(value) && !Array.isArray(value);
}

function toNumber(value: unknown): number {
  try {
    return Number(value);
  } catch {
    // Symbols and records without a prototype refuse to be converted.
    return NaN;
  }
}

/** The text form of any value, also of those on which `String` throws. */
export function toText(value: unknown): string {
  try {
    return String(value);
  } catch {
    return Object.prototype.toString.call(value);
  }
}
