import { Channel } from '@corvantile/framework/bridge/channels';
import { LocalFunctions } from '@corvantile/framework/bridge/local-functions';
import { RemoteFunctions } from '@corvantile/framework/bridge/remote-functions';
import type { Clock } from '@corvantile/framework/time/clock';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import type { Messages } from '@corvantile/platform/runtime/messages.types';
import type { Page } from '@corvantile/platform/runtime/page.types';

const WINDOW_CALL_LIMIT_MS = 10_000;
const PAGE_GONE = 'the page has gone';

let nextRequestId = 0;

/** The calls between the main process and one load of one page. Nothing of it outlives that load. */
export class PageConnection implements Disposable {
  readonly functions = new LocalFunctions();
  readonly #pageFunctions = new RemoteFunctions({
    call: (number, args) => this.#callPage(number, args),
    release: (number) => {
      if (!this.#ended) this.#messages.send([this.#page], Channel.Release, number);
    },
    dropsEmptyMembers: false,
  });
  readonly #pending = new Map<unknown, PromiseWithResolvers<unknown>>();
  readonly #page: Page;
  readonly #messages: Messages;
  readonly #clock: Clock;
  #ended = false;

  constructor(page: Page, messages: Messages, clock: Clock) {
    this.#page = page;
    this.#messages = messages;
    this.#clock = clock;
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
    const call = this.#pending.get(requestId);
    if (typeof failure === 'string') call?.reject(new Error(failure));
    else call?.resolve(result);
  }

  [Symbol.dispose](): void {
    this.#ended = true;
    for (const call of this.#pending.values()) call.reject(new Error(PAGE_GONE));
  }

  async #callPage(number: number, args: unknown[]): Promise<unknown> {
    // The next document numbers its functions from 0 again: the call would reach a stranger.
    if (this.#ended || this.#page.isDestroyed()) throw new Error(PAGE_GONE);
    const requestId = nextRequestId++;
    const call = Promise.withResolvers<unknown>();
    this.#pending.set(requestId, call);
    try {
      this.#messages.send([this.#page], Channel.WindowCall, number, requestId, ...args);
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
