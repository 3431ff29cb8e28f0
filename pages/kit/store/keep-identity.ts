import { isDataRecord, isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';

type Seen = Map<object, { previous: unknown; kept: unknown }>;

/**
 * The contents of `next`, made of the objects of `previous` wherever those are equal: `previous` itself when
 * nothing differs. What crosses the bridge is a fresh copy unless it was published, and views compare by identity.
 */
export function keepIdentity<Value>(previous: unknown, next: Value): Value {
  return keep(previous, next, new Map()) as Value;
}

function keep(previous: unknown, next: unknown, seen: Seen): unknown {
  if (previous === next || typeof next !== 'object' || !next || !previous) return next;
  // The game's data is a graph: what many records share is compared once, and stays shared.
  const known = seen.get(next);
  if (known?.previous === previous) return known.kept;
  const entry = { previous, kept: next as unknown };
  seen.set(next, entry);
  entry.kept = keepObject(previous, next, seen);
  return entry.kept;
}

function keepObject(previous: unknown, next: object, seen: Seen): unknown {
  if (Array.isArray(previous) && Array.isArray(next)) {
    const items = next.map((item, index) => keep(previous[index], item, seen));
    return hasSameItems(items, previous) ? previous : items;
  }
  if (isDataRecord(previous) && isDataRecord(next)) {
    const keys = Object.keys(next);
    const values = keys.map((key) => keep(previous[key], next[key], seen));
    if (hasSameItems(keys, Object.keys(previous)) && hasSameItems(values, Object.values(previous)))
      return previous;
    return Object.fromEntries(keys.map((key, index) => [key, values[index]]));
  }
  if (previous instanceof Map && next instanceof Map) {
    const keys = [...next.keys()];
    const values = keys.map((key) => keep(previous.get(key), next.get(key), seen));
    if (hasSameItems(keys, [...previous.keys()]) && hasSameItems(values, [...previous.values()]))
      return previous;
    return new Map(keys.map((key, index) => [key, values[index]]));
  }
  return isDeepEqual(previous, next) ? previous : next;
}

function hasSameItems(a: readonly unknown[], b: readonly unknown[]): boolean {
  return a.length === b.length && a.every((item, index) => Object.is(item, b[index]));
}
