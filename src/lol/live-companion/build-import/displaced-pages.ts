import type { LolApiPerksPageData as Page } from '@corvantile/game-lol/client/payloads';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { RunesApi } from './rune-pages';

const logger = getLogger(LolLoggingCategory.LolLcImportsService);

/** Lets a rune page of the user's give way to one of ours, and sees that it is not lost for nothing. */
export class DisplacedPages {
  readonly #api: RunesApi;
  /** Those that could not be put back, as when the client quit half-way, each with its account's summoner id. */
  readonly #owed = new Map<Page, number>();

  constructor(api: RunesApi) {
    this.#api = api;
  }

  /** Gives the new page as the client has stored it, or null. */
  async replace(usersPage: Page, page: Page): Promise<Page | null> {
    const owner = await this.#api.getCurrentSummoner();
    const isDeleted = (await this.#api.deletePerksPage(usersPage.id)) !== null;
    const stored = isDeleted ? await this.#api.setPerksNewPages(page) : null;
    if (!stored && !(await this.#putBack(usersPage)) && owner) this.#owed.set(usersPage, owner.summonerId);
    return stored;
  }

  /** Tries once more for each page of the account that is signed in. */
  async putBackOwed(): Promise<void> {
    if (this.#owed.size === 0) return;
    const summoner = await this.#api.getCurrentSummoner();
    for (const [page, ownerId] of this.#owed) {
      if (ownerId !== summoner?.summonerId) continue;
      this.#owed.delete(page);
      // The user may have chosen another since.
      await this.#putBack({ ...page, current: false });
    }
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
