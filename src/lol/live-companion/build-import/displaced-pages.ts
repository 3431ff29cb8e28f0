import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import type { LolApiPerksPageData as Page } from '@corvantile/game-lol/client/payloads';
import type { LcuApiService } from '../../client/rest/lcu-api-service.types';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { Store } from './item-set-file';
import { isOwn, type RunePagesApi, storePage } from './rune-pages';

const logger = getLogger(LolLoggingCategory.LolLcImportsService);

/** In the local store. */
const OWED_PAGES = 'lol-owed-rune-pages';

interface OwedPage {
  page: Page;
  /** The summoner id of its account. */
  ownerId: number;
}

export type DisplacedPagesApi = RunePagesApi & Pick<LcuApiService, 'getCurrentSummoner'>;

/**
 * Until December 2026 an import without room deleted one of the user's rune pages, and a client or an app that ended
 * just then kept it from coming back. Here it does.
 */
export class DisplacedPages {
  readonly #api: DisplacedPagesApi;
  readonly #store: Store;
  /** The ids of those that the client did not want, as when a patch has removed a rune. The next run tries again. */
  readonly #refused = new Set<number>();

  constructor(api: DisplacedPagesApi, store: Store) {
    this.#api = api;
    this.#store = store;
  }

  /** Those of the account that is signed in. Without room, a page of the app's gives way, if its prefix is known. */
  async putBack(prefix?: string): Promise<void> {
    const owed = this.#store
      .get<OwedPage[]>(OWED_PAGES, [])
      .filter(({ page }) => !this.#refused.has(page.id));
    const summoner = owed.length > 0 && (await this.#api.getCurrentSummoner());
    if (!summoner) return;
    for (const { page, ownerId } of owed)
      if (ownerId === summoner.summonerId && (await this.#restore(page, prefix))) this.#settle(page);
  }

  #settle({ id }: Page): void {
    const owed = this.#store.get<OwedPage[]>(OWED_PAGES, []);
    this.#store.setSync(
      OWED_PAGES,
      owed.filter(({ page }) => page.id !== id),
    );
  }

  /** Whether it is there now. */
  async #restore(page: Page, prefix?: string): Promise<boolean> {
    const [pages, inventory] = await Promise.all([
      this.#api.getPerksAllPages(),
      this.#api.getPerksInventory(),
    ]);
    if (!pages || !inventory) return false;
    const isSame = ({ id, name, selectedPerkIds }: Page) =>
      id === page.id || (name === page.name && isDeepEqual(selectedPerkIds, page.selectedPerkIds));
    if (pages.some(isSame)) return true;
    const over = inventory.canAddCustomPage
      ? undefined
      : pages.find((one) => prefix && isOwn(one, prefix) && !one.isTemporary);
    if (!inventory.canAddCustomPage && !over) return false;

    const id = await storePage(this.#api, page, over);
    if (id === null) {
      logger.error("Unable to put back the user's rune page", page);
      if (await this.#api.getPerksAllPages()) this.#refused.add(page.id);
      return false;
    }
    // Whoever writes a page also chooses it, and the user may have chosen another since.
    const chosen = pages.find(({ current }) => current);
    if (chosen) await this.#api.changeCurrentPage(chosen.id);
    return true;
  }
}
