/**
 * Turns the arguments of a message into text and back, with the rules of a structured clone.
 * Most messages are plain data and travel as JSON; the rest travel as a tree of tagged lists.
 */

const PLAIN = 'j';
const TAGGED = 't';
/** Deeper than this is most likely a circle, which only the tagged form can hold. */
const MAX_PLAIN_DEPTH = 48;
const BASE64_CHUNK = 0x2000;

const ERROR_CLASSES = [EvalError, RangeError, ReferenceError, SyntaxError, TypeError, URIError];
const VIEW_CLASSES: Record<string, new (buffer: ArrayBuffer) => ArrayBufferView> = {
  Int8Array,
  Uint8Array,
  Uint8ClampedArray,
  Int16Array,
  Uint16Array,
  Int32Array,
  Uint32Array,
  Float32Array,
  Float64Array,
  BigInt64Array,
  BigUint64Array,
  DataView,
};

/** A list begins with its tag. */
type Node = null | boolean | number | string | Node[];

export class DataCloneError extends Error {
  override readonly name = 'DataCloneError';
}

/** @throws DataCloneError for functions, symbols, promises and objects of the platform. */
export function encode(value: unknown): string {
  return isPlain(value, 0)
    ? PLAIN + JSON.stringify(value)
    : TAGGED + JSON.stringify(toNode(value, new Map()));
}

export function decode(text: string): unknown {
  const parsed: unknown = JSON.parse(text.slice(1));
  return text[0] === PLAIN ? parsed : fromNode(parsed as Node, []);
}

function survivesJson(value: number): boolean {
  return Number.isFinite(value) && !Object.is(value, -0);
}

function isPlain(value: unknown, depth: number): boolean {
  if (typeof value === 'string' || typeof value === 'boolean' || value === null) return true;
  if (typeof value === 'number') return survivesJson(value);
  if (typeof value !== 'object' || depth > MAX_PLAIN_DEPTH) return false;
  if (Array.isArray(value)) {
    for (const item of value) if (!isPlain(item, depth + 1)) return false;
    return true;
  }
  const prototype: unknown = Object.getPrototypeOf(value);
  if (prototype !== Object.prototype && prototype !== null) return false;
  for (const key in value) if (!isPlain((value as Record<string, unknown>)[key], depth + 1)) return false;
  return true;
}

function toNode(value: unknown, seen: Map<object, number>): Node {
  if (typeof value === 'string' || typeof value === 'boolean' || value === null) return value;
  if (typeof value === 'number')
    return survivesJson(value) ? value : ['Number', value === 0 ? '-0' : String(value)];
  if (typeof value === 'bigint') return ['BigInt', String(value)];
  if (value === undefined) return ['Undefined'];
  if (typeof value !== 'object') throw new DataCloneError(`a ${typeof value} could not be cloned`);

  const index = seen.get(value);
  if (index !== undefined) return ['Seen', index];
  seen.set(value, seen.size);
  return objectToNode(value, (item) => toNode(item, seen));
}

function objectToNode(value: object, child: (item: unknown) => Node): Node {
  if (Array.isArray(value)) return ['Array', ...Array.from(value, child)];
  if (value instanceof Error)
    return ['Error', value.name, value.message, value.stack ?? '', child(value.cause)];
  const kind = Object.prototype.toString.call(value).slice('[object '.length, -1);
  if (ArrayBuffer.isView(value))
    return [kind, toBase64(new Uint8Array(value.buffer, value.byteOffset, value.byteLength))];
  if (value instanceof ArrayBuffer) return ['ArrayBuffer', toBase64(new Uint8Array(value))];
  if (value instanceof Date) return ['Date', child(value.getTime())];
  if (value instanceof RegExp) return ['RegExp', value.source, value.flags];
  if (value instanceof Set) return ['Set', ...Array.from(value, child)];
  if (value instanceof Map) return ['Map', ...[...value].flatMap(([key, item]) => [child(key), child(item)])];
  if (kind !== 'Object') throw new DataCloneError(`a ${kind} could not be cloned`);

  const node: Node = ['Object'];
  for (const key of Object.keys(value)) node.push(key, child((value as Record<string, unknown>)[key]));
  return node;
}

/** Containers enter `seen` before their content is read, in the order in which `toNode` numbered them. */
function fromNode(node: Node, seen: unknown[]): unknown {
  if (!Array.isArray(node)) return node;
  const [tag, first] = node;
  if (tag === 'Undefined') return undefined;
  if (tag === 'Number') return Number(first);
  if (tag === 'BigInt') return BigInt(first as string);
  if (tag === 'Seen') return seen[first as number];

  const value = createObject(node);
  seen.push(value);
  const child = (index: number) => fromNode(node[index] as Node, seen);
  if (value instanceof Error) {
    const cause = child(4);
    if (cause !== undefined) value.cause = cause;
  } else if (Array.isArray(value)) {
    for (let i = 1; i < node.length; i++) value.push(child(i));
  } else if (value instanceof Set) {
    for (let i = 1; i < node.length; i++) value.add(child(i));
  } else if (value instanceof Map) {
    for (let i = 1; i < node.length; i += 2) value.set(child(i), child(i + 1));
  } else if (tag === 'Object') {
    for (let i = 1; i < node.length; i += 2) setOwn(value, node[i] as string, child(i + 1));
  }
  return value;
}

function createObject([tag, first, second, third]: Node[]): object {
  if (tag === 'Object') return {};
  if (tag === 'Array') return [];
  if (tag === 'Map') return new Map();
  if (tag === 'Set') return new Set();
  if (tag === 'Date') return new Date(fromNode(first as Node, []) as number);
  if (tag === 'RegExp') return new RegExp(first as string, second as string);
  if (tag === 'Error') return createError(first as string, second as string, third as string);
  if (tag === 'ArrayBuffer') return fromBase64(first as string);
  const View = Object.hasOwn(VIEW_CLASSES, tag as string) ? VIEW_CLASSES[tag as string] : undefined;
  if (!View) throw new DataCloneError(`a ${tag} could not be restored`);
  return new View(fromBase64(first as string));
}

function createError(name: string, message: string, stack: string): Error {
  const error = new (ERROR_CLASSES.find((known) => known.name === name) ?? Error)(message);
  if (error.name !== name) error.name = name;
  error.stack = stack;
  return error;
}

/** A plain assignment to `__proto__` would let the sender choose the object's prototype. */
function setOwn(target: object, key: string, value: unknown): void {
  if (key !== '__proto__') (target as Record<string, unknown>)[key] = value;
  else Object.defineProperty(target, key, { value, enumerable: true, writable: true, configurable: true });
}

function toBase64(bytes: Uint8Array): string {
  let binary = '';
  for (let start = 0; start < bytes.length; start += BASE64_CHUNK) {
    binary += Reflect.apply(String.fromCharCode, null, bytes.subarray(start, start + BASE64_CHUNK)) as string;
  }
  return btoa(binary);
}

function fromBase64(text: string): ArrayBuffer {
  const binary = atob(text);
  const bytes = new Uint8Array(binary.length);
  for (let i = 0; i < bytes.length; i++) bytes[i] = binary.charCodeAt(i);
  return bytes.buffer;
}
