import { parseJson } from '@corvantile/framework/text/json';
import type { Nullable } from '../types/lang';

/** The value of a JSON text; null, without a log line, for an empty or broken one. */
export function jsonParseSafe<T = unknown>(text: Nullable<string>): T | null {
  if (!text) return null;
  try {
    return parseJson(text) as T;
  } catch {
    return null;
  }
}

/** Undoes percent escapes. A text with a malformed one, such as a name with a stray "%", stays as it came. */
export function decodeUriComponentSafe(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
