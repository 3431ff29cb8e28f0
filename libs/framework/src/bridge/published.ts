import { isIgnored, withheldMembersOf } from './markers';

const records = new WeakSet<object>();

/**
 * Promises that a large record will never change, so that it crosses to each page once. Sent again, alone or
 * inside another value, as an event or as a result, it costs a reference. On the app's own pages every
 * listener gets the very same frozen object; on a page from the web each gets a copy of its own.
 *
 * Publish where the record is made, and keep sending that very object; for a change, publish a new one. It is
 * frozen in depth, which cannot be enforced for its maps and sets. Published records may hold each other.
 *
 * @throws TypeError for anything but data: functions, instances, circles, and what is kept from pages.
 */
export function published<Data extends object>(record: Data): Data {
  for (const part of partsOf(record)) Object.freeze(part);
  records.add(record);
  return record;
}

export function isPublished(value: object): boolean {
  return records.has(value);
}

function partsOf(root: object): Iterable<object> {
  const isDone = new Map<object, boolean>();
  const visit = (value: unknown): void => {
    if (typeof value === 'function') throw new TypeError('a function cannot be published');
    if (typeof value !== 'object' || value === null || records.has(value)) return;
    const state = isDone.get(value);
    if (state === false) throw new TypeError('a value that contains itself cannot be published');
    if (state) return;
    isDone.set(value, false);
    for (const item of contentOf(value)) visit(item);
    isDone.set(value, true);
  };
  visit(root);
  return isDone.keys();
}

function contentOf(value: object): Iterable<unknown> {
  if (Array.isArray(value) || value instanceof Set) return value;
  if (value instanceof Map) return [...value.keys(), ...value.values()];
  if (value instanceof Date) return [];
  const prototype: unknown = Object.getPrototypeOf(value);
  if (prototype !== Object.prototype && prototype !== null)
    throw new TypeError('an instance of a class cannot be published');
  if (isIgnored(value) || withheldMembersOf(value))
    throw new TypeError('what is kept from pages cannot be published');
  return Object.values(value);
}
