/** Runs jobs one at a time, in order. A failure reaches the job's caller and holds up nobody else. */
export class SerialQueue {
  #tail: Promise<unknown> = Promise.resolve();

  add<T>(job: () => T | Promise<T>): Promise<T> {
    const result = this.#tail.then(job);
    this.#tail = result.catch(() => {});
    return result;
  }

  /** Settles when every job added so far has ended. */
  async idle(): Promise<void> {
    await this.#tail;
  }
}
