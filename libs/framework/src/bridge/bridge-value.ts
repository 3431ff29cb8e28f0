export const IPC_ID = '__IPC__ID__';

/** Stands for a function on the other side of the bridge. */
export interface FunctionReference {
  [IPC_ID]: number;
}

export function isFunctionReference(value: object): value is FunctionReference {
  return IPC_ID in value;
}

/** The object's own member names, then those of its classes, nearest first, without what every object has. */
export function getAllProperties(object: object): string[] {
  const names = new Set<string>();
  for (
    let level = object;
    level && level !== Object.prototype;
    level = Object.getPrototypeOf(level) as object
  ) {
    for (const name of Object.getOwnPropertyNames(level)) names.add(name);
  }
  names.delete('constructor');
  return [...names];
}

export type Copy = (value: unknown) => unknown;

const UNDER_WAY = Symbol('under way');

/**
 * A deep copy in which `copyOther` decides about functions and records. What occurs twice is copied once, and a
 * value that contains itself is refused. Where `readyCopyOf` has an answer, the walk goes no deeper.
 */
export function copyDeep(
  root: unknown,
  copyOther: (value: object, copy: Copy) => unknown,
  readyCopyOf: (value: object) => unknown,
): unknown {
  if (isWhole(root)) return root;
  const copies = new Map<unknown, unknown>();
  const copy: Copy = (value) => {
    if (isWhole(value)) return value;
    if (!copies.has(value)) {
      copies.set(value, UNDER_WAY);
      copies.set(
        value,
        readyCopyOf(value as object) ?? copyCollection(value, copy) ?? copyOther(value as object, copy),
      );
    }
    const result = copies.get(value);
    if (result === UNDER_WAY) throw new TypeError('a value that contains itself cannot cross the bridge');
    return result;
  };
  return copy(root);
}

/** What a channel copies as it is. */
function isWhole(value: unknown): boolean {
  if (typeof value !== 'object' || value === null) return typeof value !== 'function';
  return (
    ArrayBuffer.isView(value) ||
    value instanceof ArrayBuffer ||
    value instanceof Date ||
    value instanceof Error
  );
}

function copyCollection(value: unknown, copy: Copy): object | undefined {
  if (Array.isArray(value)) return value.map((item) => copy(item));
  if (value instanceof Map) return new Map([...value].map(([key, item]) => [key, copy(item)]));
  if (value instanceof Set) return new Set([...value].map((item) => copy(item)));
  return undefined;
}
