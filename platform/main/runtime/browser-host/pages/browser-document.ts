import { PageDocument } from '../../page-document';
import type { Page } from '../../page.types';
import { type Parcel, ParcelSender } from './parcels';

export class BrowserDocument extends PageDocument {
  readonly #sender: ParcelSender;
  readonly #lastWords = new Set<number>();

  constructor(page: Page, post: (json: Parcel['json']) => void) {
    super(page);
    this.#sender = new ParcelSender((json) => this.hasEnded || post(json));
  }

  deliver(parcel: Parcel): void {
    if (!this.hasEnded) this.#sender.send(parcel);
  }

  /** Each of its last words comes in two ways, of which one or both may arrive. */
  isNews(lastWord: number): boolean {
    return !this.#lastWords.has(lastWord) && Boolean(this.#lastWords.add(lastWord));
  }
}
