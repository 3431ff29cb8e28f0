import type { LolApiPerksPageData as Page } from '@corvantile/game-lol/client/payloads';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { Store } from './item-set-file';
import type { RunesApi } from './rune-pages';

const logger = getLogger(LolLoggingCategory.LolLcImportsService);

/** In the local store, so that a kill half-way costs the user no page. */
const OWED_PAGES = 'lol-owed-rune-pages';

interface OwedPage {
  page: Page;
  /** The summoner id of its account. */
  ownerId: number;
}

/** Lets a rune page of the user's give way to one of ours, and sees that it is not lost for nothing. */
export class DisplacedPages {
  readonly #api: RunesApi;
  readonly #store: Store;

  constructor(api: RunesApi, store: Store) {
    this.#api = api;
    this.#store = store;
  }

  /** Those that are being replaced, and those that could not be put back, as when the client quit half-way. */
  get #owed(): readonly OwedPage[] {
    return this.#store.get<OwedPage[]>(OWED_PAGES, []);
  }

  set #owed(pages: readonly OwedPage[]) {
    this.#store.setSync(OWED_PAGES, pages);
  }

  /** Gives the new page as the client has stored it, or null. */
  async replace(usersPage: Page, page: Page): Promise<Page | null> {
    const owner = await this.#api.getCurrentSummoner();
    if (owner) this.#owed = [...this.#owed, { page: usersPage, ownerId: owner.summonerId }];
    const isDeleted = (await this.#api.deletePerksPage(usersPage.id)) !== null;
    const stored = isDeleted ? await this.#api.setPerksNewPages(page) : null;
    if (stored || (await this.#putBack(usersPage))) this.#settle(usersPage);
    return stored;
  }

  /** Tries once more for each page of the account that is signed in. */
  async putBackOwed(): Promise<void> {
    if (this.#owed.length === 0) return;
    const summoner = await this.#api.getCurrentSummoner();
    for (const { page, ownerId } of this.#owed) {
      if (ownerId !== summoner?.summonerId) continue;
      this.#settle(page);
      // The user may have chosen another since.
      await this.#putBack({ ...page, current: false });
    }
  }

  #settle({ id }: Page): void {
    this.#owed = this.#owed.filter(({ page }) => page.id !== id);
  }

  async #putBack(usersPage: Page): Promise<boolean> {
    const pages = await this.#api.getPerksAllPages();
    if (pages?.some(({ id }) => id === usersPage.id)) return true;
    const restored = await this.#api.setPerksNewPages(usersPage);
    // Whole, since the log may come to hold the only copy.
    if (!restored) logger.error("Unable to put back the user's rune page", usersPage);
    else if (usersPage.current) await this.#api.changeCurrentPage(restored.id);
    return !!restored;
  }
}
