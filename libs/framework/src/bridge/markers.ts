const IGNORE_MARKER = '__IPC__IGNORE__';
const withheldMembers = new WeakMap<object, ReadonlySet<string>>();

/** Keeps an object from ever crossing the window bridge. */
export function IPC_IGNORE<T extends object>(value: T): T {
  return Object.defineProperty(value, IGNORE_MARKER, { value: true, enumerable: true, configurable: true });
}

export function isIgnored(value: unknown): boolean {
  return Object(value) === value && IGNORE_MARKER in (value as object);
}

/** The record may cross the bridge, but without these members. */
export function withholdFromPages<T extends object>(record: T, ...names: (keyof T & string)[]): T {
  withheldMembers.set(record, new Set(names));
  return record;
}

export function withheldMembersOf(record: object): ReadonlySet<string> | undefined {
  return withheldMembers.get(record);
}
