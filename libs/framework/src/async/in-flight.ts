/** Callers that ask for a key while its load runs share that load. Nothing is kept afterwards. */
export class InFlight<Value, Key = void> {
  readonly #loads = new Map<Key, Promise<Value>>();

  share(key: Key, load: () => Promise<Value>): Promise<Value> {
    const running = this.#loads.get(key);
    if (running) return running;
    const started = load().finally(() => {
      if (this.#loads.get(key) === started) this.#loads.delete(key);
    });
    this.#loads.set(key, started);
    return started;
  }

  has(key: Key): boolean {
    return this.#loads.has(key);
  }

  /** Running loads still answer their callers, but later callers start anew. */
  clear(): void {
    this.#loads.clear();
  }
}
