/** For work that can be overtaken: take a check at its begin and ask it after every wait. */
export class Generation {
  #number = 0;

  /** Overtakes all earlier work, and gives the check of the new one. */
  next(): () => boolean {
    this.#number++;
    return this.current();
  }

  /** A check that holds until the next `next`. */
  current(): () => boolean {
    const number = this.#number;
    return () => number === this.#number;
  }
}
