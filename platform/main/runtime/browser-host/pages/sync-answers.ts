import { withTimeLimit } from '@corvantile/framework/time/waits';
import { realTime } from '../real-time';

const QUESTION_LIMIT_MS = 10_000;

/** Where the answer to a page's synchronous question meets the request that fetches it; either may come first. */
export class SyncAnswers {
  readonly #slots = new Map<string, PromiseWithResolvers<string>>();

  put(ticket: string, answer: string): void {
    this.#slot(ticket).resolve(answer);
  }

  /** Rejects for a ticket that no bridge script has used. */
  async take(ticket: string): Promise<string> {
    try {
      return await withTimeLimit(realTime, QUESTION_LIMIT_MS, this.#slot(ticket).promise);
    } finally {
      this.drop(ticket);
    }
  }

  drop(ticket: string): void {
    this.#slots.delete(ticket);
  }

  #slot(ticket: string): PromiseWithResolvers<string> {
    const slot = this.#slots.get(ticket) ?? Promise.withResolvers<string>();
    this.#slots.set(ticket, slot);
    return slot;
  }
}
