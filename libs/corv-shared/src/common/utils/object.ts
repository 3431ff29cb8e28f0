import { isDef, type Nullable } from '../types/lang';

/**
 * A record without a prototype, filled from the sources in turn. For keys that come from outside:
 * `__proto__` and `constructor` are keys like any other, and unlike a map it is still plain JSON.
 */
export function createDict<T>(...sources: Nullable<Readonly<Record<string, T>>>[]): Record<string, T> {
  return Object.assign(Object.create(null), ...sources) as Record<string, T>;
}

export function objectKeys<T extends object>(object: T): (keyof T & string)[] {
  return Object.keys(object) as (keyof T & string)[];
}

/** The values that are present, or null when there are none. */
// @unused
export function objectValuesOrNull<T extends object>(object: Nullable<T>): NonNullable<T[keyof T]>[] | null {
  const values = (Object.values(object ?? {}) as T[keyof T][]).filter(isDef);
  return values.length > 0 ? values : null;
}

export function omitNullable<T extends object>(object: T): { [K in keyof T]?: NonNullable<T[K]> } {
  const present = Object.entries(object).filter(([, value]) => isDef(value));
  return Object.fromEntries(present) as { [K in keyof T]?: NonNullable<T[K]> };
}

/** Where two keys have equal values, the later key stays. */
export function swapKeysAndValues<K extends string>(
  object: Readonly<Record<K, string | number>>,
): Record<string, K> {
  return createDict(Object.fromEntries(objectKeys(object).map((key) => [object[key], key])));
}

/** A copy without the members that are undefined. Null stays: pages tell the two apart. */
export function omitAbsent<T extends object>(object: T): T {
  return Object.fromEntries(Object.entries(object).filter(([, value]) => value !== undefined)) as T;
}

/** Reads a dictionary that has crossed the bridge: it has a prototype again, and a key may be "constructor". */
export function ownValue<Value>(
  dict: Readonly<Record<string, Value>> | null | undefined,
  key: string | null | undefined,
): Value | null {
  return (dict && key && Object.hasOwn(dict, key) ? dict[key] : null) ?? null;
}
