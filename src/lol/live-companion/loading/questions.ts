import { SerialQueue } from '@corvantile/framework/async/serial-queue';

/**
 * One question at a time is out about each subject, so that the answers come in the order of the questions. Of those
 * that wait meanwhile only the last is sent; `join` gives it what the others wanted besides, and one that has failed.
 */
export class Questions<Question> {
  readonly #join: (earlier: Question, later: Question) => Question;
  readonly #queues = new Map<string, SerialQueue>();
  readonly #waiting = new Map<string, Question>();
  readonly #failed = new Map<string, Question>();
  readonly #out = new Map<string, AbortController>();

  constructor(join = (_earlier: Question, later: Question) => later) {
    this.#join = join;
  }

  /** `ask` tells whether it was answered. Its signal is aborted when another question waits for this one. */
  add(
    subject: string,
    question: Question,
    ask: (question: Question, overtaken: AbortSignal) => Promise<boolean>,
  ): void {
    this.#out.get(subject)?.abort();
    const earlier = this.#waiting.get(subject);
    this.#waiting.set(subject, earlier ? this.#join(earlier, question) : question);
    if (earlier) return;
    const queue = this.#queues.get(subject) ?? new SerialQueue();
    this.#queues.set(subject, queue);
    void queue.add(async () => {
      const [failed, last] = [this.#failed.get(subject), this.#waiting.get(subject)!];
      const joined = failed ? this.#join(failed, last) : last;
      this.#waiting.delete(subject);
      const out = new AbortController();
      this.#out.set(subject, out);
      if (await ask(joined, out.signal)) this.#failed.delete(subject);
      else this.#failed.set(subject, joined);
    });
  }
}
