import { dispose } from '@corvantile/framework/disposable';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { realTime } from '../real-time';

const QUESTION_LIMIT_MS = 10_000;
const LEAVING_CHECK_MS = 500;

/** Where the answer to a page's synchronous question meets the request that fetches it; either may come first. */
export class SyncAnswers {
  readonly #slots = new Map<string, PromiseWithResolvers<string>>();

  put(ticket: string, answer: string): void {
    this.#slot(ticket).resolve(answer);
  }

  /**
   * Rejects for a ticket that no bridge script has used, and soon if the page is leaving: the browser may pass on
   * nothing of a document that arrives while the next is already asked for, and the next one waits behind it.
   */
  async take(ticket: string, isLeaving: () => boolean): Promise<string> {
    const slot = this.#slot(ticket);
    const checks = realTime.every(LEAVING_CHECK_MS, () => {
      if (isLeaving()) slot.reject(new Error('the question of a leaving page was lost'));
    });
    try {
      return await withTimeLimit(realTime, QUESTION_LIMIT_MS, slot.promise);
    } finally {
      dispose(checks);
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
