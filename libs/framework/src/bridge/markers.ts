const IGNORE_MARKER = '__IPC__IGNORE__';
type Check = (...args: unknown[]) => void;
type Checks<T> = Readonly<Partial<Record<keyof T & string, Check>>>;

const pageChecks = new WeakMap<object, Readonly<Record<string, Check | undefined>>>();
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

/** A page's call of such a member is first shown to its check, which refuses it by throwing. Our own calls are not. */
export function checkCallsOfPages<T extends object>(service: T, checks: Checks<T>): void {
  pageChecks.set(service, checks);
}

export function pageCheckOf(service: object, member: string): Check | undefined {
  return pageChecks.get(service)?.[member];
}
