import { SerialQueue } from '@corvantile/framework/async/serial-queue';

/**
 * One question at a time is out about each subject, so that the answers come in the order of the questions. Of those
 * that wait meanwhile only the last is sent; `join` gives it what the others wanted besides.
 */
export class Questions<Question> {
  readonly #join: (earlier: Question, later: Question) => Question;
  readonly #queues = new Map<string, SerialQueue>();
  readonly #waiting = new Map<string, Question>();

  constructor(join = (_earlier: Question, later: Question) => later) {
    this.#join = join;
  }

  add(subject: string, question: Question, ask: (question: Question) => Promise<unknown>): void {
    const earlier = this.#waiting.get(subject);
    this.#waiting.set(subject, earlier ? this.#join(earlier, question) : question);
    if (earlier) return;
    const queue = this.#queues.get(subject) ?? new SerialQueue();
    this.#queues.set(subject, queue);
    void queue.add(() => {
      const joined = this.#waiting.get(subject)!;
      this.#waiting.delete(subject);
      return ask(joined);
    });
  }
}
