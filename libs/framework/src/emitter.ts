import { toDisposable } from './disposable';

/** From event name to the arguments of its listeners. */
export type EventMap<Events> = Record<keyof Events, unknown[]>;
export type Listener<Args extends unknown[]> = (...args: Args) => unknown;

/** The listening half of an emitter, for interfaces whose users must not emit. */
export interface EventSource<Events extends EventMap<Events>> {
  on<Name extends keyof Events>(name: Name, listener: Listener<Events[Name]>): Disposable;
  once<Name extends keyof Events>(name: Name, listener: Listener<Events[Name]>): Disposable;
}

export class Emitter<Events extends EventMap<Events>> implements EventSource<Events> {
  readonly #listeners = new Map<keyof Events, Listener<never>[]>();

  on<Name extends keyof Events>(name: Name, listener: Listener<Events[Name]>): Disposable {
    const listeners = this.#listeners.get(name);
    if (listeners) listeners.push(listener);
    else this.#listeners.set(name, [listener]);
    return toDisposable(() => this.off(name, listener));
  }

  once<Name extends keyof Events>(name: Name, listener: Listener<Events[Name]>): Disposable {
    const subscription = this.on(name, (...args) => {
      subscription[Symbol.dispose]();
      return listener(...args);
    });
    return subscription;
  }

  /** Removes the newest registration of the listener. */
  off<Name extends keyof Events>(name: Name, listener: Listener<Events[Name]>): void {
    const listeners = this.#listeners.get(name) ?? [];
    const index = listeners.lastIndexOf(listener);
    if (index < 0) return;
    if (listeners.length === 1) this.#listeners.delete(name);
    else listeners.splice(index, 1);
  }

  /**
   * Calls every listener in order and tells whether there was one. A listener that throws costs the others
   * nothing: the first failure reaches the caller once all have run.
   */
  emit<Name extends keyof Events>(name: Name, ...args: Events[Name]): boolean {
    const listeners = this.#listeners.get(name) as Listener<Events[Name]>[] | undefined;
    if (!listeners) return false;
    let failure: { error: unknown } | undefined;
    // A copy, since listeners come and go meanwhile. Copying at each change instead would make many dear to add.
    for (const listener of [...listeners]) {
      try {
        listener(...args);
      } catch (error) {
        failure ??= { error };
      }
    }
    if (failure) throw failure.error;
    return true;
  }

  /** Counts the listeners of one event, or of all. */
  listenerCount(name?: keyof Events): number {
    if (name !== undefined) return this.#listeners.get(name)?.length ?? 0;
    return [...this.#listeners.values()].reduce((count, listeners) => count + listeners.length, 0);
  }

  removeAllListeners(): void {
    this.#listeners.clear();
  }
}
