import type { PageMessage } from '@corvantile/platform-page/host-protocol';
import { decode } from '@corvantile/platform-page/wire-codec';
import type { PageDocument } from '../../page-document';
import { realTime } from '../real-time';

/** What a window's last document sends may come after its window has gone. */
const PATIENCE_MS = 10_000;

/** Brings what documents say as they end to its listener. It comes as a request, which any page could make. */
export class LastWords {
  readonly #listeners = new Map<string, (message: PageMessage) => void>();

  /** The secret, which the document has chosen, proves the sender. */
  expectFrom(document: PageDocument, secret: string, listener: (message: PageMessage) => void): void {
    this.#listeners.set(secret, listener);
    document.onEnd(() => void realTime.after(PATIENCE_MS, () => this.#listeners.delete(secret)));
  }

  hear(body: string): void {
    const end = body.indexOf(' ');
    this.#listeners.get(body.slice(0, end))?.(decode(body.slice(end + 1)) as PageMessage);
  }
}
