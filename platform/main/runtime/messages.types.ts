import type { PageDocument } from './page-document';
import type { Page } from './page.types';

/** Arguments come from a page: nothing about them is promised. */
export type MessageHandler = (sender: PageDocument, ...args: unknown[]) => unknown;

/**
 * Channels between the main process and the bridge scripts. Values cross as structured clones, in order. A
 * `published` record crosses to a document once, whether it is sent or is the answer to an `invoke`.
 */
export interface Messages {
  on(channel: string, listener: MessageHandler): Disposable;
  /** One handler a channel. Its awaited result or its failure is the answer to the page's `invoke`. */
  handle(channel: string, handler: MessageHandler): Disposable;
  /** The same for `sendSync`, where the page stands still until the handler returns. */
  handleSync(channel: string, handler: MessageHandler): Disposable;
  /**
   * Copies the arguments once for all. A page means the document that it has now; those that have ended are skipped.
   * Throws on what cannot be cloned.
   */
  send(to: Iterable<Page | PageDocument>, channel: string, ...args: unknown[]): void;
  /** For a `published` record of megabytes: does in portions what its first sending would do in one go. */
  prepare(record: object): Promise<void>;
}
