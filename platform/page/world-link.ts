/** Copies values between the page's world and the bridge script's; functions and promises cross as proxies. */
export interface WorldLink {
  /** Hands a copy of `value` to the other world's `receive`, before it returns. */
  post(value: unknown): void;
}

type Callable = (...args: unknown[]) => unknown;
type Side = 'page' | 'bridge';
type Packet =
  | [kind: 'post' | 'return' | 'throw', id: 0, value: unknown]
  | [kind: 'call' | 'resolve' | 'reject' | 'release' | 'keep' | 'forget', id: number, value: unknown];

/**
 * Both worlds run this on one private event target. An event's detail is cloned from world to
 * world and dispatch is synchronous, so a call returns its result at once.
 *
 * The page's world gets this function as source text, which is why it is one long function that
 * uses nothing outside itself. It takes the browser's functions before a page can replace them.
 */
export function linkWorlds(port: EventTarget, side: Side, receive: (value: unknown) => void): WorldLink {
  const MARK = '\0link';
  const otherSide: Side = side === 'page' ? 'bridge' : 'page';
  const { apply } = Reflect;
  const { freeze, hasOwn, isFrozen, values } = Object;
  const PortEvent = CustomEvent;
  const dispatch = port.dispatchEvent.bind(port);
  // oxlint-disable-next-line typescript/unbound-method -- applied to each event below
  const readDetail = Object.getOwnPropertyDescriptor(PortEvent.prototype, 'detail')
    ?.get as () => Packet | null;

  const lent = new Map<number, Callable>();
  const lentIds = new WeakMap<Callable, number>();
  const proxies = new Map<number, WeakRef<Callable>>();
  const proxyIds = new WeakMap<Callable, number>();
  const promises = new Map<number, PromiseWithResolvers<unknown>>();
  /** What is frozen in the bridge script's world never changes, so the page's world keeps its first copy. */
  const keptIds = new WeakMap<object, number>();
  const kept = new Map<number, unknown>();
  /** Our own pages only read what they are sent. One from the web may sort or amend it, and so gets a copy each time. */
  const sharesKept = location.protocol === 'file:';
  const keptCollector = new FinalizationRegistry<number>((id) => send(['forget', id, null]));
  const collector = new FinalizationRegistry<number>((id) => {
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
    if (Array.isArray(result)) {
      for (let i = 0; i < result.length; i++) result[i] = copy(result[i], swap, seen);
    } else if (value instanceof Map) {
      for (const [key, item] of value)
        (result as typeof value).set(copy(key, swap, seen), copy(item, swap, seen));
    } else if (value instanceof Set) {
      for (const item of value) (result as typeof value).add(copy(item, swap, seen));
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
    if (Array.isArray(value)) return value.slice();
    if (Object.getPrototypeOf(value) === Object.prototype) return { ...value };
    if (value instanceof Map) return new Map();
    if (value instanceof Set) return new Set();
    if (value instanceof Date) return new Date(value);
    return Object.prototype.toString.call(value) === '[object Object]' ? { ...value } : value;
  }

  function freezeAll(value: unknown): unknown {
    if (typeof value !== 'object' || isFrozen(value) || ArrayBuffer.isView(value)) return value;
    freeze(value);
    const isCollection = value instanceof Map || value instanceof Set;
    for (const part of isCollection ? value.values() : values(value as object)) freezeAll(part);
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
    const packed = copy(value, swap, new Map());
    return [marked, packed];
  }

  function unpack(packed: unknown): unknown {
    const [marked, value] = packed as [boolean, unknown];
    const swap = (item: object) => MARK in item && restore(...(item[MARK] as [string, number]));
    return marked ? copy(value, swap, new Map()) : value;
  }

  function markOf(item: object): [string, number] | false {
    if (typeof item === 'function') return markFunction(item as Callable);
    if (item instanceof Promise) return markPromise(item);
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

  function markPromise(promise: Promise<unknown>): [string, number] {
    const id = ++lastId;
    promise
      .then((value) => send(['resolve', id, pack(value)]))
      .catch((error: unknown) => send(['reject', id, pack(error)]))
      .catch((error: unknown) => send(['reject', id, pack(error)]));
    return ['promise', id];
  }

  function restore(kind: string, id: number): unknown {
    if (kind === 'yours') return lent.get(id);
    if (kind === 'kept') return sharesKept ? kept.get(id) : copy(kept.get(id), () => false, new Map());
    if (kind === 'promise') {
      const pending = Promise.withResolvers();
      promises.set(id, pending);
      return pending.promise;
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
    proxies.set(id, new WeakRef(proxy));
    proxyIds.set(proxy, id);
    collector.register(proxy, id);
    return proxy;
  }

  function handle([kind, id, value]: Packet): void {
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
