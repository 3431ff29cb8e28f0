import { getDesktopBridgeElectron } from '@corvantile/corv-shared/common/utils/desktop-bridge';
import type { EventKey } from '@corvantile/framework/keys';
import { useRef, useSyncExternalStore } from 'react';
import { atNextBeat } from './beat';
import { keepIdentity } from './keep-identity';

/** One kind of data of a page, held once however many widgets read it. */
export interface Store<Value> {
  get(): Value;
  /** Readers hear nothing of a value with equal contents. */
  set(value: Value): void;
  subscribe(listener: () => void): () => void;
}

/** What a store has to keep itself current with. */
export interface Feed<Value> extends Pick<Store<Value>, 'get' | 'set'> {
  /** Hears an event of the main process. The result ends that early. */
  on<Key extends EventKey>(type: Key, listener: (...args: Key['__args']) => void): () => void;
  /** For data that comes every second: the newest event is heard at the page's next beat, with all others. */
  onBeat<Key extends EventKey>(type: Key, listener: (...args: Key['__args']) => void): void;
  /**
   * The answer becomes the value, unless it is `undefined` or something newer was heard since it was asked for. A
   * failure leaves the value as it is.
   */
  ask(getter: () => Promise<Value | undefined>, onError?: (error: unknown) => void): void;
}

export interface StoreSource<Value> {
  /** As a rule a field of the page's snapshot. Read when the value is first needed. */
  first(): Value;
  /** A record of thousands of objects that changes a few times a match: it is replaced whole, never compared. */
  isLarge?: boolean;
  /** Runs once, when the first reader mounts. The store stays current from then on, read or not. */
  follow?(feed: Feed<Value>): void;
}

const resets = new Set<() => void>();

/** Counts events and questions, to tell which is the newer. */
let moment = 0;

export function createStore<Value>(source: StoreSource<Value>): Store<Value> {
  const listeners = new Set<() => void>();
  let held: { value: Value } | undefined;
  let subscriptions: DisposableStack | undefined;
  /** The moment of the event or question that has brought the held value. */
  let heldSince = 0;

  function hold(value: Value): Value {
    held = { value };
    resets.add(reset);
    return value;
  }

  function reset(): void {
    subscriptions?.dispose();
    subscriptions = held = undefined;
  }

  const get = () => (held ? held.value : hold(source.first()));

  function setAsOf(then: number, value: Value): void {
    if (then < heldSince) return;
    heldSince = then;
    const previous = get();
    if (Object.is(previous, hold(source.isLarge ? value : keepIdentity(previous, value)))) return;
    for (const listener of listeners) listener();
  }

  const set = (value: Value) => setAsOf(++moment, value);

  return {
    get,
    set,
    subscribe(listener) {
      listeners.add(listener);
      if (!subscriptions) {
        subscriptions = new DisposableStack();
        resets.add(reset);
        source.follow?.(createFeed({ get, set, setAsOf }, subscriptions));
      }
      return () => listeners.delete(listener);
    },
  };
}

function createFeed<Value>(
  { get, set, setAsOf }: Pick<Store<Value>, 'get' | 'set'> & { setAsOf(then: number, value: Value): void },
  subscriptions: DisposableStack,
): Feed<Value> {
  const on: Feed<Value>['on'] = (type, listener) => {
    const unsubscribe = getDesktopBridgeElectron().eventBus.addRemoteEventListener(type, listener);
    subscriptions.defer(unsubscribe);
    return unsubscribe;
  };
  return {
    get,
    set,
    on,
    onBeat(type, listener) {
      const owner = {};
      on(type, (...args) => atNextBeat(owner, () => subscriptions.disposed || listener(...args)));
    },
    ask(getter, onError = () => {}) {
      const askedAt = ++moment;
      Promise.try(getter).then((answer) => {
        if (answer !== undefined && !subscriptions.disposed) setAsOf(askedAt, answer);
      }, onError);
    },
  };
}

/** Ends every store's subscriptions and forgets its value. For when no reader is left: the game is over. */
export function resetStores(): void {
  for (const reset of resets) reset();
  resets.clear();
}

/**
 * The store's value, or what `select` makes of it. The view is drawn again only when that differs in content,
 * so select what is shown (the rounded figure, the one flag) and not what it is computed from.
 */
export function useStore<Value>(store: Store<Value>): Value;
export function useStore<Value, Part>(store: Store<Value>, select: (value: Value) => Part): Part;
export function useStore<Value>(store: Store<Value>, select?: (value: Value) => unknown): unknown {
  const last = useRef<{ value: Value; select: unknown; part: unknown }>(null);
  return useSyncExternalStore(store.subscribe, () => {
    const value = store.get();
    if (!select) return value;
    if (last.current?.select !== select || !Object.is(last.current.value, value)) {
      last.current = { value, select, part: keepIdentity(last.current?.part, select(value)) };
    }
    return last.current.part;
  });
}
