/*
 * Carries function calls both ways for one document. A call from the page runs a numbered local
 * function, and functions in its arguments are first turned into remote ones, which is how the
 * main process comes to call back into the page. Such a call sends a request number and waits in
 * the pending table until an answer, the time limit or the end of the document settles it.
 */
import { Channel } from '@corvantile/framework/bridge/channels';
import { LocalFunctions } from '@corvantile/framework/bridge/local-functions';
import { RemoteFunctions } from '@corvantile/framework/bridge/remote-functions';
import type { Clock } from '@corvantile/framework/time/clock';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { Messages } from '@corvantile/platform/runtime/messages.types';
import type { PageDocument } from '@corvantile/platform/runtime/page-document';

const WINDOW_CALL_LIMIT_MS = 10_000;
const PAGE_GONE = 'the page has gone';

/**
 * Shared by all connections, so the number of one page's call is not found in another page's
 * table.
 */
let nextRequestId = 0;

/** The calls between the main process and one document of a page. The document's own may come after its end. */
export class PageConnection {
  readonly functions = new LocalFunctions();
  readonly #pageFunctions = new RemoteFunctions({
    call: (number, args) => this.#callPage(number, args),
    release: (number) => this.#messages.send([this.#document], Channel.Release, number),
    dropsEmptyMembers: false,
  });
  readonly #pending = new Map<unknown, PromiseWithResolvers<unknown>>();
  readonly #document: PageDocument;
  readonly #messages: Messages;
  readonly #clock: Clock;

  constructor(document: PageDocument, messages: Messages, clock: Clock) {
    this.#document = document;
    this.#messages = messages;
    this.#clock = clock;
    // This only rejects the calls; each one then removes its own entry as it unwinds.
    document.onEnd(() => this.#pending.forEach((call) => call.reject(new Error(PAGE_GONE))));
  }

  /** The page calls a function of the main process. */
  async serveCall(number: number, args: unknown[]): Promise<unknown> {
    const code = this.functions.get(number);
    if (!code) throw new Error(`no code for ${number} in main, name:unknown`);
    const restored = this.#restore(args, 'Unable to restore arguments for call to main process') as unknown[];
    return this.functions.replaceFunctions(await code.run(...restored));
  }

  /** Each connection knows only its own calls, so one page cannot answer for another. */
  takeAnswer(requestId: unknown, result: unknown, failure: unknown): void {
    // An answer that comes after the time limit, or with an invented number, finds no entry and
    // changes nothing.
    const call = this.#pending.get(requestId);
    if (typeof failure === 'string') call?.reject(new Error(failure));
    else call?.resolve(result);
  }

  async #callPage(number: number, args: unknown[]): Promise<unknown> {
    // Once the document has ended, its end will reject nothing more, and the call would wait out
    // the full 10 s.
    if (this.#document.hasEnded) throw new Error(PAGE_GONE);
    const requestId = nextRequestId++;
    const call = Promise.withResolvers<unknown>();
    // Entered before the request is sent, so that even an immediate answer finds its call.
    this.#pending.set(requestId, call);
    try {
      this.#messages.send([this.#document], Channel.WindowCall, number, requestId, ...args);
      const result = await withTimeLimit(
        this.#clock,
        WINDOW_CALL_LIMIT_MS,
        call.promise,
        'window response timeout',
      );
      return this.#restore(result, 'Unable to restore response from main process');
    } finally {
      this.#pending.delete(requestId);
    }
  }

  #restore(value: unknown, failure: string): unknown {
    try {
      return this.#pageFunctions.restoreFunctions(value);
    } catch (cause) {
      throw new Error(failure, { cause });
    }
  }
}
