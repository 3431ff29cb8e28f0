/** Copies values between the page's world and the bridge script's; functions and promises cross as proxies. */
export interface WorldLink {
  /** Hands a copy of `value` to the other world's `receive`, before it returns. */
  post(value: unknown): void;
}

type Callable = (...args: unknown[]) => unknown;
type Class = abstract new (...args: never) => object;
type Side = 'page' | 'bridge';
type Packet =
  | [kind: 'post' | 'return' | 'throw', id: 0, value: unknown]
  | [kind: 'call' | 'resolve' | 'reject' | 'release' | 'keep' | 'forget', id: number, value: unknown];

/**
 * Both worlds run this on one private event target. An event's detail is cloned from world to
 * world and dispatch is synchronous, so a call returns its result at once.
 *
 * The page's world gets this function as source text, which is why it is one long function that
 * uses nothing outside itself.
 *
 * There it starts before the page's scripts, which may replace any built-in afterwards, as libraries do with
 * `Promise`. So it names all built-ins at its start, and its own collections have classes that no page can
 * reach (`own`). It calls no method of any other object, and uses nothing that iterates: no `for … of`, no
 * `[a, b] = …`, no `f(...args)`.
 */
export function linkWorlds(port: EventTarget, side: Side, receive: (value: unknown) => void): WorldLink {
  const MARK = '\0link';
  const otherSide: Side = side === 'page' ? 'bridge' : 'page';
  const { Date, Error, Map, Promise, Set, String } = globalThis;
  const { isArray } = Array;
  const { isView } = ArrayBuffer;
  const { apply } = Reflect;
  const { freeze, getPrototypeOf, hasOwn, isFrozen, values, prototype: plain } = Object;
  const { toString } = plain;
  const { slice } = Array.prototype;
  const PortEvent = CustomEvent;

  /** The class with its methods as they are now. */
  function own<Type extends Class>(Type: Type): Type {
    class Own extends (Type as Class) {}
    Object.defineProperties(Own.prototype, Object.getOwnPropertyDescriptors(Type.prototype as object));
    return Own as Class as Type;
  }
  const OwnMap = own(Map);
  const OwnSet = own(Set);
  const OwnWeakMap = own(WeakMap);
  const OwnWeakRef = own(WeakRef);
  const OwnRegistry = own(FinalizationRegistry);

  const dispatch = port.dispatchEvent.bind(port);
  // oxlint-disable-next-line typescript/unbound-method -- applied to each event below
  const readDetail = Object.getOwnPropertyDescriptor(PortEvent.prototype, 'detail')
    ?.get as () => Packet | null;

  const lent = new OwnMap<number, Callable>();
  const lentIds = new OwnWeakMap<Callable, number>();
  const proxies = new OwnMap<number, WeakRef<Callable>>();
  const proxyIds = new OwnWeakMap<Callable, number>();
  const promises = new OwnMap<number, Record<'resolve' | 'reject', (value: unknown) => void>>();
  /** What is frozen in the bridge script's world never changes, so the page's world keeps its first copy. */
  const keptIds = new OwnWeakMap<object, number>();
  const kept = new OwnMap<number, unknown>();
  /** Our own pages only read what they are sent. One from the web may sort or amend it, and so gets a copy each time. */
  const sharesKept = location.protocol === 'file:';
  const keptCollector = new OwnRegistry<number>((id) => send(['forget', id, null]));
  const collector = new OwnRegistry<number>((id) => {
    if (!proxies.get(id)?.deref() && proxies.delete(id)) send(['release', id, null]);
  });
  let lastId = 0;
  let reply: Packet | undefined;

  /** Sends a packet and gives what the other world answered to it. */
  function send(packet: Packet): unknown {
    reply = undefined;
    dispatch(new PortEvent(otherSide, { detail: packet }));
    const answer = reply as Packet | undefined;
    reply = undefined;
    if (answer?.[0] === 'throw') throw unpack(answer[2]);
    return answer && unpack(answer[2]);
  }

  function copy(value: unknown, swap: (item: object) => unknown, seen: Map<object, unknown>): unknown {
    if (value === null || (typeof value !== 'object' && typeof value !== 'function')) return value;
    const known = seen.get(value);
    if (known) return known;
    const swapped = swap(value);
    const result = swapped || copyShallow(value);
    seen.set(value, result);
    if (swapped || result === value) return result;
    if (isArray(result)) {
      for (let i = 0; i < result.length; i++) result[i] = copy(result[i], swap, seen);
    } else if (value instanceof Map) {
      const add = (item: unknown, key: unknown) =>
        apply(OwnMap.prototype.set, result, [copy(key, swap, seen), copy(item, swap, seen)]);
      apply(OwnMap.prototype.forEach, value, [add]);
    } else if (value instanceof Set) {
      const add = (item: unknown) => apply(OwnSet.prototype.add, result, [copy(item, swap, seen)]);
      apply(OwnSet.prototype.forEach, value, [add]);
    } else {
      const record = result as Record<string, unknown>;
      for (const key in record) {
        const member = record[key];
        if ((typeof member === 'object' || typeof member === 'function') && hasOwn(record, key))
          record[key] = copy(member, swap, seen);
      }
    }
    return result;
  }

  /** Collections come back empty. Bytes, errors and the like are left to the browser's own clone. */
  function copyShallow(value: object): object {
    if (isArray(value)) return apply(slice, value, []) as unknown[];
    if (getPrototypeOf(value) === plain) return { ...value };
    if (value instanceof Map) return new Map();
    if (value instanceof Set) return new Set();
    if (value instanceof Date) return new Date(value);
    return apply(toString, value, []) === '[object Object]' ? { ...value } : value;
  }

  function freezeAll(value: unknown): unknown {
    if (typeof value !== 'object' || isFrozen(value) || isView(value)) return value;
    freeze(value);
    if (value instanceof Map) apply(OwnMap.prototype.forEach, value, [freezeAll]);
    else if (value instanceof Set) apply(OwnSet.prototype.forEach, value, [freezeAll]);
    else {
      const parts = values(value as object);
      for (let i = 0; i < parts.length; i++) freezeAll(parts[i]);
    }
    return value;
  }

  /** The flag tells the receiver whether there is anything to restore. */
  function pack(value: unknown, isToBeKept = false): [marked: boolean, value: unknown] {
    let marked = false;
    const swap = (item: object) => {
      const mark = !(isToBeKept && item === value) && markOf(item);
      marked ||= mark !== false;
      return mark && { [MARK]: mark };
    };
    const packed = copy(value, swap, new OwnMap());
    return [marked, packed];
  }

  function unpack(packed: unknown): unknown {
    const { 0: marked, 1: value } = packed as [boolean, unknown];
    const swap = (item: object) => MARK in item && restore(item[MARK] as [string, number]);
    return marked ? copy(value, swap, new OwnMap()) : value;
  }

  function markOf(item: object): [string, number] | false {
    if (typeof item === 'function') return markFunction(item as Callable);
    if (typeof (item as PromiseLike<unknown>).then === 'function') return markPromise(item);
    return side === 'bridge' && isFrozen(item) && markKept(item);
  }

  function markKept(record: object): [string, number] {
    let id = keptIds.get(record);
    if (!id) {
      id = ++lastId;
      send(['keep', id, pack(record, true)]);
      keptIds.set(record, id);
      keptCollector.register(record, id);
    }
    return ['kept', id];
  }

  function markFunction(fn: Callable): [string, number] {
    const theirs = proxyIds.get(fn);
    if (theirs) return ['yours', theirs];
    const id = lentIds.get(fn) ?? ++lastId;
    lentIds.set(fn, id);
    lent.set(id, fn);
    return ['neverThrows' in fn ? 'quiet' : 'function', id];
  }

  /** Takes all that `await` does: a page may have promises of its own kind. */
  function markPromise(promise: unknown): [string, number] {
    const id = ++lastId;
    void settle(id, promise);
    return ['promise', id];
  }

  async function settle(id: number, promise: unknown): Promise<void> {
    try {
      send(['resolve', id, pack(await promise)]);
    } catch (error) {
      try {
        send(['reject', id, pack(error)]);
      } catch (uncloneable) {
        send(['reject', id, pack(uncloneable)]);
      }
    }
  }

  function restore({ 0: kind, 1: id }: [string, number]): unknown {
    if (kind === 'yours') return lent.get(id);
    if (kind === 'kept') return sharesKept ? kept.get(id) : copy(kept.get(id), () => false, new OwnMap());
    if (kind === 'promise') {
      return new Promise((resolve, reject) => promises.set(id, { resolve, reject }));
    }
    // One proxy for each function, so that a listener can be removed with the value that added it.
    const known = proxies.get(id)?.deref();
    if (known) return known;
    const proxy: Callable = (...args) => {
      try {
        return send(['call', id, pack(args)]);
      } catch (error) {
        if (kind === 'quiet') return undefined;
        throw error;
      }
    };
    proxies.set(id, new OwnWeakRef(proxy));
    proxyIds.set(proxy, id);
    collector.register(proxy, id);
    return proxy;
  }

  function handle({ 0: kind, 1: id, 2: value }: Packet): void {
    if (kind === 'return' || kind === 'throw') reply = [kind, 0, value];
    else if (kind === 'post') receive(unpack(value));
    else if (kind === 'release') lent.delete(id);
    else if (kind === 'keep') kept.set(id, sharesKept ? freezeAll(unpack(value)) : unpack(value));
    else if (kind === 'forget') kept.delete(id);
    else if (kind === 'call')
      send(['return', 0, pack(apply(lent.get(id) as Callable, undefined, unpack(value) as unknown[]))]);
    else {
      promises.get(id)?.[kind](unpack(value));
      promises.delete(id);
    }
  }

  port.addEventListener(side, (event) => {
    try {
      const packet = apply(readDetail, event, []);
      if (!packet) throw new Error('An object could not be cloned.');
      handle(packet);
    } catch (error) {
      send(['throw', 0, pack(error instanceof Error ? error : new Error(String(error)))]);
    }
  });

  return { post: (value) => void send(['post', 0, pack(value)]) };
}
