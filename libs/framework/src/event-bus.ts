import { IPC_IGNORE } from './bridge/markers';
import { dispose, toDisposable } from './disposable';
import { Emitter, type Listener } from './emitter';
import type { EventKey } from './keys';

/** How a bus reaches the other side: the pages from the main process, the main process from a page. */
export interface EventLink {
  /** Asks for the other side's events of a type, for as long as somebody here listens to it. */
  receive(type: string, deliver: (args: unknown[]) => void): Disposable;
  send(type: string, args: unknown[]): void;
}

/** Dispatch is synchronous and in order. A bus without a link keeps its events in the process. */
export class BaseEventBus {
  readonly #emitter = new Emitter<Record<string, unknown[]>>();
  readonly #receptions = new Map<string, Disposable>();
  readonly #link: EventLink | undefined;

  constructor(link?: EventLink) {
    this.#link = link;
    IPC_IGNORE(this);
  }

  addEventListener<Key extends EventKey>(type: Key, listener: Listener<Key['__args']>): Disposable {
    if (this.#link && !this.#receptions.has(type)) {
      this.#receptions.set(
        type,
        this.#link.receive(type, (args) => this.#emitter.emit<string>(type, ...args)),
      );
    }
    this.#emitter.on<string>(type, listener as Listener<unknown[]>);
    return toDisposable(() => this.removeEventListener(type, listener));
  }

  removeEventListener<Key extends EventKey>(type: Key, listener: Listener<Key['__args']>): void {
    this.#emitter.off<string>(type, listener as Listener<unknown[]>);
    if (this.#emitter.listenerCount(type) > 0) return;
    dispose(this.#receptions.get(type));
    this.#receptions.delete(type);
  }

  /** For pages, whose listeners cross as copies and so cannot be named again to remove them. */
  addRemoteEventListener<Key extends EventKey>(type: Key, listener: Listener<Key['__args']>): () => void {
    const subscription = this.addEventListener(type, listener);
    return () => dispose(subscription);
  }

  /** Every listener and the other side get the event; only then does a listener's failure reach the caller. */
  dispatchEvent<Key extends EventKey>(type: Key, ...args: Key['__args']): void {
    try {
      this.#emitter.emit<string>(type, ...args);
    } finally {
      this.#link?.send(type, args);
    }
  }

  /** Counts the listeners of one type, or of all. */
  listenerCount(type?: EventKey): number {
    return this.#emitter.listenerCount(type);
  }
}
