import { InFlight } from '@corvantile/framework/async/in-flight';
import { type Timers, withTimeLimit } from '@corvantile/framework/time/waits';

interface Lookup<Answer, Key> {
  /** Null for no answer, after which the next `find` asks again. Must not reject. */
  ask(key: Key): Promise<Answer | null>;
  patienceMs: number;
  /** Told of each answer that nobody has waited for. */
  onLate(): void;
}

/**
 * Questions to the game client whose answers a match is better off with, but does without when they are late: the
 * whole of them holds it up once, for as long as the patience lasts.
 */
export class TimelyLookups<Answer, Key = void> {
  readonly #clock: Timers;
  readonly #lookup: Lookup<Answer, Key>;
  readonly #answers = new Map<Key, Answer>();
  readonly #requests = new InFlight<void, Key>();
  #isPatient = true;

  constructor(clock: Timers, lookup: Lookup<Answer, Key>) {
    this.#clock = clock;
    this.#lookup = lookup;
  }

  /** What is known by now; null for nothing. */
  async find(key: Key): Promise<Answer | null> {
    if (!this.#answers.has(key)) {
      const request = this.#requests.share(key, () => this.#request(key));
      if (this.#isPatient)
        await withTimeLimit(this.#clock, this.#lookup.patienceMs, request).catch(
          () => (this.#isPatient = false),
        );
    }
    return this.#answers.get(key) ?? null;
  }

  async #request(key: Key): Promise<void> {
    const answer = await this.#lookup.ask(key);
    if (answer === null) return;
    this.#answers.set(key, answer);
    if (!this.#isPatient) this.#lookup.onLate();
  }
}
