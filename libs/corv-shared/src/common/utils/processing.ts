import { isDef, toText } from '../types/lang';

// @unused
export function processString(value: unknown): string | null {
  return isDef(value) ? toText(value) : null;
}

// @unused
export function processBoolean(value: unknown): boolean | null {
  return isDef(value) ? Boolean(value) : null;
}

/** The number that the value's text begins with: "3.5kg" gives 3.5. */
// @unused
export function processNumber(value: unknown): number | null {
  return unlessNaN(Number.parseFloat(toText(value)));
}

/** The base-10 integer that the value's text begins with: "3.9" gives 3. */
export function processInt(value: unknown): number | null {
  return unlessNaN(Number.parseInt(toText(value), 10));
}

/** Reads milliseconds since 1970, an ISO-8601 text or a date. */
export function processDate(value: unknown): Date | null {
  const date = typeof value === 'number' || typeof value === 'string' ? new Date(value) : value;
  return date instanceof Date && !Number.isNaN(date.getTime()) ? date : null;
}

export function processTimestamp(value: unknown): number | null {
  return processDate(value)?.getTime() ?? null;
}

function unlessNaN(value: number): number | null {
  return Number.isNaN(value) ? null : value;
}
