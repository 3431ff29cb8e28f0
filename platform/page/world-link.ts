/** Copies values between the page's world and the bridge script's; functions and promises cross as proxies. */
export interface WorldLink {
  /** Hands a copy of `value` to the other world's `receive`, before it returns. */
  post(value: unknown): void;
}

type Callable = (...args: unknown[]) => unknown;
type Side = 'page' | 'bridge';
type Packet =
  | [kind: 'post' | 'return' | 'throw', id: 0, value: unknown]
  | [kind: 'call' | 'resolve' | 'reject' | 'release', id: number, value: unknown];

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
    if (seen.has(value)) return seen.get(value);
    const swapped = swap(value);
    if (swapped) return swapped;
    const isList = Array.isArray(value);
    // Maps, dates, bytes, errors and the like are left to the browser's own clone.
    if (!isList && Object.prototype.toString.call(value) !== '[object Object]') return value;
    const result = (isList ? [] : {}) as Record<string, unknown>;
    seen.set(value, result);
    if (isList) for (let i = 0; i < value.length; i++) result[i] = copy(value[i], swap, seen);
    else
      for (const key of Object.keys(value)) {
        if (key !== '__proto__') result[key] = copy((value as Record<string, unknown>)[key], swap, seen);
      }
    return result;
  }

  /** The flag tells the receiver whether there is anything to restore. */
  function pack(value: unknown): [marked: boolean, value: unknown] {
    let marked = false;
    const swap = (item: object) => {
      const mark =
        typeof item === 'function'
          ? markFunction(item as Callable)
          : item instanceof Promise && markPromise(item);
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
