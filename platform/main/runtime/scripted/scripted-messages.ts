/*
 * Carries messages between the main process and scripted pages without a real channel. One-way
 * messages from a page go through an emitter, which may have several listeners a channel, while
 * requests look up a single handler in a map. Towards pages, `send` resolves each target to a
 * document and hands the copied arguments to that document's page.
 */
import { toDisposable } from '@corvantile/framework/disposable';
import { Emitter } from '@corvantile/framework/emitter';
import type { MessageHandler, Messages } from '../messages.types';
import { PageDocument } from '../page-document';
import type { Page } from '../page.types';
import type { ScriptedPage } from './scripted-page';

/** Like the real channels it copies what crosses and refuses functions. */
export class ScriptedMessages implements Messages {
  readonly #listeners = new Emitter<Record<string, [PageDocument, ...unknown[]]>>();
  readonly #handlers = new Map<string, MessageHandler>();

  on(channel: string, listener: MessageHandler): Disposable {
    return this.#listeners.on(channel, listener);
  }

  handle(channel: string, handler: MessageHandler): Disposable {
    // A later handler for the same channel replaces the earlier one. `handleSync` shares this map,
    // so a channel name cannot serve both kinds at once.
    this.#handlers.set(channel, handler);
    return toDisposable(() => this.#handlers.delete(channel));
  }

  handleSync(channel: string, handler: MessageHandler): Disposable {
    return this.handle(channel, handler);
  }

  send(to: Iterable<Page | PageDocument>, channel: string, ...args: unknown[]): void {
    // Cloned before the loop, so arguments that cannot be cloned throw before any page has
    // received something.
    const copy = structuredClone(args);
    for (const each of to) {
      const document = each instanceof PageDocument ? each : each.document;
      if (document && !document.hasEnded) (document.page as ScriptedPage).receive(channel, copy);
    }
  }

  async prepare(): Promise<void> {}

  /** A one-way message from a page, delivered at once. */
  deliver(sender: PageDocument, channel: string, ...args: unknown[]): void {
    this.#listeners.emit(channel, sender, ...args);
  }

  /** A request from a page. */
  answer(sender: PageDocument, channel: string, ...args: unknown[]): unknown {
    const handler = this.#handlers.get(channel);
    // Thrown directly: `sendSync` passes it on to its caller, while `invoke` turns it into a
    // rejection.
    if (!handler) throw new Error(`no handler for ${channel}`);
    return handler(sender, ...args);
  }
}
