/**
 * Turns the arguments of a message into text and back, with the rules of a structured clone: what occurs twice
 * arrives as one object. All travels as JSON, with a tagged list in place of each value that JSON cannot hold.
 * Plain parts are not copied on the way, and a message without any tag is only parsed.
 */

const PLAIN = 'j';
const TAGGED = 't';
/** Begins the tag. A list of the sender's whose first item begins like this is wrapped in a tagged one. */
const TAG = '$';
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

type Members = Record<string, unknown>;

class DataCloneError extends Error {
  override readonly name = 'DataCloneError';
}

/**
 * @param keptAs Gives the number of an object that the reader holds already, and which is then left out.
 * @throws DataCloneError for functions, symbols, promises and objects of the platform.
 */
export function encode(value: unknown, keptAs?: (part: object) => number | undefined): string {
  const node = new Writer(keptAs).write(value);
  return (node === value ? PLAIN : TAGGED) + JSON.stringify(node);
}

export function decode(text: string, kept?: ReadonlyMap<number, object>): unknown {
  const parsed: unknown = JSON.parse(text.slice(1));
  return text[0] === PLAIN ? parsed : new Reader(kept).read(parsed);
}

function isTagged(list: readonly unknown[]): boolean {
  return typeof list[0] === 'string' && list[0][0] === TAG;
}

class Writer {
  readonly #seen = new Map<object, number>();
  readonly #keptAs: ((part: object) => number | undefined) | undefined;

  constructor(keptAs?: (part: object) => number | undefined) {
    this.#keptAs = keptAs;
  }

  /** Gives the value itself where JSON holds it faithfully. */
  write(value: unknown): unknown {
    if (typeof value === 'string' || typeof value === 'boolean' || value === null) return value;
    if (typeof value === 'number') {
      if (Object.is(value, -0)) return ['$Number', '-0'];
      return Number.isFinite(value) ? value : ['$Number', String(value)];
    }
    if (typeof value === 'bigint') return ['$BigInt', String(value)];
    if (value === undefined) return ['$Undefined'];
    if (typeof value !== 'object') throw new DataCloneError(`a ${typeof value} could not be cloned`);

    const index = this.#seen.get(value);
    if (index !== undefined) return [TAG, index];
    const id = this.#keptAs?.(value);
    if (id !== undefined) return ['$Kept', id];
    this.#seen.set(value, this.#seen.size);
    if (Array.isArray(value)) return this.#list(value);
    return Object.getPrototypeOf(value) === Object.prototype
      ? this.#record(value as Members)
      : this.#instance(value);
  }

  #list(list: readonly unknown[]): unknown {
    let copy: unknown[] | undefined;
    for (let i = 0; i < list.length; i++) {
      const node = this.write(list[i]);
      if (node !== list[i]) (copy ??= [...list])[i] = node;
    }
    return isTagged(list) ? ['$Array', ...(copy ?? list)] : (copy ?? list);
  }

  #record(record: Members): Members {
    let copy: Members | undefined;
    for (const key in record) {
      const member = record[key];
      const node = this.write(member);
      if (node !== member) (copy ??= { ...record })[key] = node;
    }
    return copy ?? record;
  }

  #instance(value: object): unknown {
    const write = (item: unknown) => this.write(item);
    if (value instanceof Error)
      return ['$Error', value.name, value.message, value.stack ?? '', write(value.cause)];
    const kind = Object.prototype.toString.call(value).slice('[object '.length, -1);
    if (ArrayBuffer.isView(value))
      return [TAG + kind, toBase64(new Uint8Array(value.buffer, value.byteOffset, value.byteLength))];
    if (value instanceof ArrayBuffer) return ['$ArrayBuffer', toBase64(new Uint8Array(value))];
    if (value instanceof Date) return ['$Date', String(value.getTime())];
    if (value instanceof RegExp) return ['$RegExp', value.source, value.flags];
    if (value instanceof Set) return ['$Set', ...Array.from(value, write)];
    if (value instanceof Map) return ['$Map', ...[...value].flat().map(write)];
    if (kind !== 'Object') throw new DataCloneError(`a ${kind} could not be cloned`);
    return this.#record({ ...value });
  }
}

/** Mends the parsed tree in place. Objects enter `#seen` before their content, as the writer numbered them. */
class Reader {
  readonly #seen: object[] = [];
  readonly #kept: ReadonlyMap<number, object> | undefined;

  constructor(kept?: ReadonlyMap<number, object>) {
    this.#kept = kept;
  }

  read(node: unknown): unknown {
    if (typeof node !== 'object' || node === null) return node;
    if (Array.isArray(node)) return isTagged(node) ? this.#tagged(node) : this.#list(node);
    this.#seen.push(node);
    const record = node as Members;
    // Only own members are assigned, so one named `__proto__` sets no prototype.
    for (const key in record) if (typeof record[key] === 'object') record[key] = this.read(record[key]);
    return record;
  }

  #list(list: unknown[]): unknown[] {
    this.#seen.push(list);
    for (let i = 0; i < list.length; i++) if (typeof list[i] === 'object') list[i] = this.read(list[i]);
    return list;
  }

  #tagged(node: unknown[]): unknown {
    const [tag, first] = node;
    if (tag === TAG) return this.#seen[Number(first)];
    if (tag === '$Undefined') return undefined;
    if (tag === '$Number') return Number(first);
    if (tag === '$BigInt') return BigInt(first as string);
    if (tag === '$Array') return this.#list(node.slice(1));
    if (tag === '$Kept') {
      const record = this.#kept?.get(first as number);
      if (!record) throw new DataCloneError(`record ${first} is not held here`);
      return record;
    }

    const value = createInstance(node as string[]);
    this.#seen.push(value);
    if (value instanceof Error) {
      const cause = this.read(node[4]);
      if (cause !== undefined) value.cause = cause;
    } else if (value instanceof Set) {
      for (let i = 1; i < node.length; i++) value.add(this.read(node[i]));
    } else if (value instanceof Map) {
      for (let i = 1; i < node.length; i += 2) value.set(this.read(node[i]), this.read(node[i + 1]));
    }
    return value;
  }
}

function createInstance([tag = '', first = '', second = '', third = '']: string[]): object {
  const kind = tag.slice(TAG.length);
  if (kind === 'Map') return new Map();
  if (kind === 'Set') return new Set();
  if (kind === 'Date') return new Date(Number(first));
  if (kind === 'RegExp') return new RegExp(first, second);
  if (kind === 'Error') return createError(first, second, third);
  if (kind === 'ArrayBuffer') return fromBase64(first);
  const View = Object.hasOwn(VIEW_CLASSES, kind) ? VIEW_CLASSES[kind] : undefined;
  if (!View) throw new DataCloneError(`a ${kind} could not be restored`);
  return new View(fromBase64(first));
}

function createError(name: string, message: string, stack: string): Error {
  const error = new (ERROR_CLASSES.find((known) => known.name === name) ?? Error)(message);
  if (error.name !== name) error.name = name;
  error.stack = stack;
  return error;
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
