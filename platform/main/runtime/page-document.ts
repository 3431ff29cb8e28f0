import type { Page } from './page.types';

/**
 * One document of a page, as the bridge knows it. Whatever a page asks for or is given belongs to its document and
 * ends with it: when the next one comes, when it crashes, when its window closes. Its last words may come later.
 */
export class PageDocument {
  readonly page: Page;
  readonly #owned = new DisposableStack();

  constructor(page: Page) {
    this.page = page;
  }

  /** From then on it hears nothing. */
  get hasEnded(): boolean {
    return this.#owned.disposed;
  }

  /** At once, if it has ended already. */
  onEnd(listener: () => void): void {
    if (this.hasEnded) listener();
    else this.#owned.defer(listener);
  }

  end(): void {
    this.#owned.dispose();
  }
}
