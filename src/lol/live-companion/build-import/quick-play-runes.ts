import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import type { Clock } from '@corvantile/framework/time/clock';
import type { LcuPerks } from '@corvantile/game-lol/client/lcu-state';
import { LcuRunesImportStatus as Status } from '@corvantile/game-lol/types/build-import';
import type { LcuApiService } from '../../client/rest/lcu-api-service.types';
import type { Store } from './item-set-file';
import { newPage, type RunePagesApi, type RunesImport, storePage } from './rune-pages';

/** In the local store: the id of the page that the user had chosen for other matches. */
const CHOSEN_PAGE = 'lol-chosen-rune-page';

export type QuickPlayApi = RunePagesApi & Pick<LcuApiService, 'getPlayerSlots' | 'setPlayerSlots'>;

/**
 * The runes of a champion who is chosen in a quick-play lobby. His match takes them from there and from the temporary
 * page that is tied to him, and only if the two agree.
 */
export class QuickPlayRunes {
  readonly #api: QuickPlayApi;
  readonly #clock: Pick<Clock, 'now'>;
  readonly #store: Store;

  constructor(api: QuickPlayApi, clock: Pick<Clock, 'now'>, store: Store) {
    this.#api = api;
    this.#clock = clock;
    this.#store = store;
  }

  async import(job: RunesImport, championId: number): Promise<Status> {
    const { selectedPerkIds: perkIds, primaryStyleId: perkStyle, subStyleId: perkSubStyle } = job.runes;
    await this.chooseAgain();
    const before = await this.#fillSlots(championId, JSON.stringify({ perkIds, perkStyle, perkSubStyle }));
    if (before === null) return Status.RIOT_API_ERROR;
    const isWritten = await this.#writePage(job, championId);
    await this.chooseAgain();
    if (isWritten) return Status.SUCCESS;
    await this.#fillSlots(championId, before);
    return Status.RIOT_API_ERROR;
  }

  /** Whoever writes a page also chooses it, and the next match of another queue would begin with it. */
  async chooseAgain(): Promise<void> {
    const chosenId = this.#chosenId;
    const pages = chosenId && (await this.#api.getPerksAllPages());
    if (!pages) return;
    const current = pages.find((page) => page.current);
    // The user may have chosen another since.
    const isLost = !current || (current.id !== chosenId && current.quickPlayChampionIds?.length);
    const isDone =
      !isLost ||
      !pages.some(({ id }) => id === chosenId) ||
      (await this.#api.changeCurrentPage(chosenId)) !== null;
    if (isDone) this.#chosenId = null;
  }

  get #chosenId(): number | null {
    return this.#store.get<number | null>(CHOSEN_PAGE, null);
  }

  set #chosenId(id: number | null) {
    this.#store.setSync(CHOSEN_PAGE, id);
  }

  /** Gives what was there before, or null when the client refuses or has no such champion. */
  async #fillSlots(championId: number, perks: string): Promise<string | null> {
    const slots = await this.#api.getPlayerSlots();
    const his = slots?.find((slot) => slot.championId === championId);
    if (!slots || !his) return null;
    const before = his.perks ?? '';
    // The client refuses a list that says the same.
    if (isDeepEqual(jsonParseSafe<LcuPerks>(before), jsonParseSafe<LcuPerks>(perks))) return before;
    const next = slots.map((slot) => (slot.championId === championId ? { ...slot, perks } : slot));
    return (await this.#api.setPlayerSlots(next)) === null ? null : before;
  }

  async #writePage({ runes, prefix }: RunesImport, championId: number): Promise<boolean> {
    const pages = await this.#api.getPerksAllPages();
    if (!pages) return false;
    const quickPlayChampionIds = [championId];
    const his = pages.findLast(
      (page) =>
        isDeepEqual(page.quickPlayChampionIds, quickPlayChampionIds) &&
        (page.isTemporary || page.name.startsWith(prefix)),
    );
    this.#chosenId ??= pages.find((page) => page.current)?.id ?? null;
    const page = {
      ...newPage(runes, prefix, this.#clock.now()),
      isTemporary: true,
      quickPlayChampionIds,
      recommendationChampionId: championId,
    };
    const id = await storePage(this.#api, page, his);
    return (await this.#api.getPerksAllPages())?.some((one) => one.id === id) ?? false;
  }
}
