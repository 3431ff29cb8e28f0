import type { Clock } from '@corvantile/framework/time/clock';
import { LcuChampSelectSessionPhase as Phase } from '@corvantile/game-lol/client/champ-select';
import type { LolApiPerksPageData as Page } from '@corvantile/game-lol/client/payloads';
import type { RunesImportData } from '@corvantile/game-lol/live-companion/build-import-request';
import { LcuRunesImportStatus as Status } from '@corvantile/game-lol/types/build-import';
import type { LcuApiService } from '../../client/rest/lcu-api-service.types';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolLcImportsService);

/** The client gives its last advice 7 to 8 seconds before the match. */
const LAST_ADVICE_MS = 15_000;
/** Programs that import at the same champion select delete what they find, within seconds. */
const RIVALS_MS = 3000;
/** To go on against a client or a program that insists would be a fight, and none of it helps the player. */
const MOST_RETURNS = 2;

export type RunePagesApi = Pick<
  LcuApiService,
  | 'getChampionSession'
  | 'getPerksAllPages'
  | 'getPerksInventory'
  | 'setPerksNewPages'
  | 'replacePerksPage'
  | 'changeCurrentPage'
  | 'deletePerksPage'
>;

/** Runes on their way into the client. */
export interface RunesImport {
  runes: RunesImportData;
  /** The app's own pages are those whose name begins with it. */
  prefix: string;
  /** Null while the player has none. */
  championId: number | null;
}

/** A page on its way into the client. */
interface PageImport extends Pick<RunesImport, 'prefix' | 'championId'> {
  page: Page;
}

interface DoneImport extends PageImport {
  doneAt: number;
  /** How often it has been put back. */
  returns: number;
  /** Whether the player has it as his page for the match. */
  isChosen: boolean;
}

/**
 * The page that the next match begins with. The user's own pages are neither deleted nor written over: where the
 * account has no room for another, ours is a temporary one.
 */
export class RunePages {
  readonly #api: RunePagesApi;
  readonly #clock: Pick<Clock, 'now'>;
  #last: DoneImport | null = null;

  constructor(api: RunePagesApi, clock: Pick<Clock, 'now'>) {
    this.#api = api;
    this.#clock = clock;
  }

  async import({ runes, prefix, championId }: RunesImport): Promise<Status> {
    const job = { page: newPage(runes, prefix, this.#clock.now()), prefix, championId };
    return (await this.#write(job, 0)) ?? (await this.#write(job, 1)) ?? Status.RIOT_API_ERROR;
  }

  /**
   * Puts an import back that somebody else has removed. Call it when the current page has changed, and with the
   * player's champion when that has. False if the player is without the import and may not know.
   */
  async keep(newChampionId?: number | null): Promise<boolean> {
    const last = this.#last;
    const isTradedBack = newChampionId !== undefined;
    if (!last || (isTradedBack && newChampionId !== last.championId)) return true;
    const pages = await this.#api.getPerksAllPages();
    if (!pages) return true;
    if (!(await this.#isLost(last, pages, isTradedBack)))
      return !isTradedBack || pages.some((page) => page.current && isUntouched(page, last));
    last.returns = isTradedBack ? 0 : last.returns + 1;
    if (last.returns > MOST_RETURNS) return false;
    logger.info('the imported runes have been replaced', {
      name: pages.find(({ current }) => current)?.name,
    });
    return (await this.#write(last, last.returns)) === Status.SUCCESS;
  }

  /** Call it when the match is over for which the last page was imported. */
  release(): void {
    this.#last = null;
  }

  async #isLost(last: DoneImport, pages: readonly Page[], isTradedBack: boolean): Promise<boolean> {
    if (!pages.some(({ id }) => id === last.page.id))
      return last.returns === 0 && this.#clock.now() - last.doneAt < RIVALS_MS;
    const current = pages.find((page) => page.current);
    if (!current) return false;
    const { isTemporary, recommendationChampionId: advisedFor } = current;
    const isOurs = isUntouched(current, last);
    // What is put back later has the changes that the player has made to it.
    if (isOurs) last.page = current;
    // A lasting page is the player's choice. Advice for another champion comes with a trade, and is none.
    const isAdvice = !!isTemporary && !!advisedFor;
    if (isAdvice && advisedFor !== last.championId) return last.isChosen && isTradedBack;
    const isLost = last.isChosen && isAdvice && (await this.#isMatchNear());
    last.isChosen = isOurs || isLost;
    return isLost;
  }

  /** Null when another program was in the way, so that a second try may succeed. */
  async #write({ page, prefix, championId }: PageImport, returns: number): Promise<Status | null> {
    const [pages, hasRoom] = await Promise.all([this.#api.getPerksAllPages(), this.#hasRoom()]);
    if (!pages) {
      logger.error("Unable to import runes, can't get pages");
      return Status.RIOT_API_ERROR;
    }
    logger.info('import runes', { pages: pages.length, hasRoom });

    // The client may have renamed ours.
    const isKept = (one: Page) => one.isTemporary && one.id === this.#last?.page.id;
    const own = pages.filter((one) => isOwn(one, prefix) || isKept(one));
    const lasting = own.find((one) => !one.isTemporary);
    const isTemporary = !lasting && !hasRoom;
    const over = isTemporary ? own[0] : lasting;
    const id = await storePage(this.#api, { ...page, isTemporary }, over);
    if (id === null) {
      const isRoomTaken = !over && !isTemporary && !(await this.#hasRoom());
      return isRoomTaken ? null : Status.RIOT_API_ERROR;
    }
    if ((await this.#api.changeCurrentPage(id)) === null) return Status.RIOT_API_ERROR;

    const stored = await this.#api.getPerksAllPages();
    if (!stored?.some((one) => one.id === id)) return null;
    const doneAt = this.#clock.now();
    this.#last = { page: { ...page, id }, prefix, championId, doneAt, returns, isChosen: true };
    // A new page whose answer came too late was sent twice.
    const spare = stored.filter((one) => isOwn(one, prefix) && one.id !== id && !one.isTemporary);
    await Promise.all(spare.map((one) => this.#api.deletePerksPage(one.id)));
    return Status.SUCCESS;
  }

  /** In doubt there is none: a temporary page needs none. */
  async #hasRoom(): Promise<boolean> {
    return !!(await this.#api.getPerksInventory())?.canAddCustomPage;
  }

  /** Earlier, only the player himself changes his runes. */
  async #isMatchNear(): Promise<boolean> {
    const { phase, phaseEndsAt = 0 } = (await this.#api.getChampionSession()) ?? {};
    const isPicking = phase === Phase.PLANNING || phase === Phase.BAN_PICK;
    return !isPicking && phaseEndsAt - this.#clock.now() < LAST_ADVICE_MS;
  }
}

/** The client's own runes for a champion may have taken its place, under the same id. */
function isUntouched({ id, recommendationChampionId }: Page, { page }: DoneImport): boolean {
  return id === page.id && !recommendationChampionId;
}

/** A page of a quick-play champion is not for other matches. */
export function isOwn({ name, isEditable, quickPlayChampionIds }: Page, prefix: string): boolean {
  return name.startsWith(prefix) && isEditable && !quickPlayChampionIds?.length;
}

/** Stores the page, in the place of `over` if that is given. Gives its id, or null when the client refuses. */
export async function storePage(
  api: Pick<RunePagesApi, 'setPerksNewPages' | 'replacePerksPage'>,
  page: Page,
  over?: Page,
): Promise<number | null> {
  if (!over) return (await api.setPerksNewPages(page))?.id ?? null;
  const { id, order, isTemporary } = over;
  // Only null is a refusal: the client agrees with an empty body.
  return (await api.replacePerksPage({ ...page, id, order, isTemporary })) === null ? null : id;
}

/** A page that the client has yet to give its real id and place. */
export function newPage(runes: RunesImportData, prefix: string, now: number): Page {
  const { name, primaryStyleId, subStyleId, selectedPerkIds } = runes;
  return {
    autoModifiedSelections: [],
    current: true,
    id: 1,
    order: 1,
    isActive: true,
    isDeletable: true,
    isEditable: true,
    isValid: true,
    lastModified: now,
    name: `${prefix}${name}`,
    primaryStyleId,
    selectedPerkIds,
    subStyleId,
    quickPlayChampionIds: [],
    recommendationChampionId: 0,
  };
}
