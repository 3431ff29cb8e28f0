import { isPublished } from '@corvantile/framework/bridge/published';
import { isDataRecord } from './deep-equal';

/**
 * A copy of JSON values, several times as fast as `structuredClone`. Any other object is shared with the original,
 * as is a published record, and what occurs twice is copied twice.
 */
export function deepCopy<Value>(value: Value): Value {
  if (typeof value !== 'object' || value === null || isPublished(value)) return value;
  if (Array.isArray(value)) return value.map((item: unknown) => deepCopy(item)) as Value;
  if (!isDataRecord(value)) return value;
  // Spread first: a member named `__proto__` is then an own member, and assigning to it is harmless.
  const copy: Record<string, unknown> = { ...value };
  for (const key of Object.keys(copy)) {
    if (typeof copy[key] === 'object') copy[key] = deepCopy(copy[key]);
  }
  return copy as Value;
}
