/*
 * Carries messages between this process and the documents of pages. Outgoing ones are packed and
 * delivered to the documents that still live. Incoming ones reach the listeners through `hear`, or
 * a single handler through `answer` and `answerSync`, which turn its result or error into a pair
 * of a success flag and a value or text.
 */
import { toDisposable } from '@corvantile/framework/disposable';
import type { Answer } from '@corvantile/platform-page/host-protocol';
import type { MessageHandler, Messages } from '../messages.types';
import { PageDocument } from '../page-document';
import type { Page } from '../page.types';
import { HostEmitter } from './host-emitter';
import type { Inbox } from './pages/bridge-line';
import type { BrowserDocument } from './pages/browser-document';
import { type Parcel, prepareRecord, toParcel } from './pages/parcels';

export class BrowserMessages implements Messages, Inbox {
  readonly #listeners = new HostEmitter<Record<string, Parameters<MessageHandler>>>();
  readonly #handlers = new Map<string, MessageHandler>();
  /**
   * Kept apart from `#handlers`, so one channel name can have a handler of each kind.
   */
  readonly #syncHandlers = new Map<string, MessageHandler>();

  on(channel: string, listener: MessageHandler): Disposable {
    return this.#listeners.on(channel, listener);
  }

  handle(channel: string, handler: MessageHandler): Disposable {
    return addHandler(this.#handlers, channel, handler);
  }

  handleSync(channel: string, handler: MessageHandler): Disposable {
    return addHandler(this.#syncHandlers, channel, handler);
  }

  /**
   * The parcel is made for the first live document and reused for the rest. The arguments are thus
   * packed once however many receive them, and not at all when nobody does.
   */
  send(to: Iterable<Page | PageDocument>, channel: string, ...args: unknown[]): void {
    let parcel: Parcel | undefined;
    for (const each of to) {
      // A page without a document, or a document that has ended, is passed over: its message is
      // dropped and not kept for later.
      const document = each instanceof PageDocument ? each : each.document;
      if (!document || document.hasEnded) continue;
      (document as BrowserDocument).deliver((parcel ??= toParcel(['send', channel, args])));
    }
  }

  prepare(record: object): Promise<void> {
    return prepareRecord(record);
  }

  hear(sender: PageDocument, channel: string, args: unknown[]): void {
    this.#listeners.emit(channel, sender, ...args);
  }

  async answer(sender: PageDocument, channel: string, args: unknown[]): Promise<Answer> {
    try {
      // The lookup and the `await` both belong inside the `try`, so that a missing handler, a
      // throw and a rejected promise all become a failed answer.
      return [true, await handlerOf(this.#handlers, channel)(sender, ...args)];
    } catch (error) {
      return failure(error);
    }
  }

  answerSync(sender: PageDocument, channel: string, args: unknown[]): Answer {
    try {
      // Nothing is awaited here, so a handler has to return the value itself and not a promise.
      return [true, handlerOf(this.#syncHandlers, channel)(sender, ...args)];
    } catch (error) {
      return failure(error);
    }
  }
}

function addHandler(
  handlers: Map<string, MessageHandler>,
  channel: string,
  handler: MessageHandler,
): Disposable {
  // The first handler stays in place. To replace it, its disposable must be disposed of first,
  // which frees the channel.
  if (handlers.has(channel)) throw new Error(`'${channel}' has a handler already`);
  handlers.set(channel, handler);
  return toDisposable(() => handlers.delete(channel));
}

function handlerOf(handlers: Map<string, MessageHandler>, channel: string): MessageHandler {
  const handler = handlers.get(channel);
  if (!handler) throw new Error(`no handler for '${channel}'`);
  return handler;
}

/** Only the text crosses: a stack would tell the page where the user's files lie. */
function failure(error: unknown): Answer {
  // Anything can be thrown: `throw 'busy'` gives `[false, 'busy']`.
  return [false, error instanceof Error ? error.message : String(error)];
}
