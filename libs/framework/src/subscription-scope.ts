import type { Listener } from './emitter';
import type { BaseEventBus } from './event-bus';
import type { EventKey } from './keys';

/** The listeners and timers of one stretch of time, such as a match. Unlike a stack it serves again once cleared. */
export class SubscriptionScope implements Disposable {
  readonly #bus: BaseEventBus;
  #owned = new DisposableStack();

  constructor(bus: BaseEventBus) {
    this.#bus = bus;
  }

  listen<Key extends EventKey>(type: Key, listener: Listener<Key['__args']>): void {
    this.#owned.use(this.#bus.addEventListener(type, listener));
  }

  /** For anything else that ends with the scope. */
  use<Owned extends Disposable>(owned: Owned): Owned {
    return this.#owned.use(owned);
  }

  clear(): void {
    const ended = this.#owned;
    this.#owned = new DisposableStack();
    ended.dispose();
  }

  [Symbol.dispose](): void {
    this.clear();
  }
}
