import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { Clock } from '@corvantile/framework/time/clock';
import type { LolApiPerksPageData as Page } from '@corvantile/game-lol/client/payloads';
import type { RunesImportData } from '@corvantile/game-lol/live-companion/build-import-request';
import { PERKS_PER_PAGE } from '@corvantile/game-lol/rules/builds/runes';
import { LcuRunesImportStatus as Status } from '@corvantile/game-lol/types/build-import';
import type { LcuApiService } from '../../client/rest/lcu-api-service.types';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { DisplacedPages } from './displaced-pages';

const logger = getLogger(LolLoggingCategory.LolLcImportsService);

export type RunesApi = Pick<
  LcuApiService,
  | 'getCurrentSummoner'
  | 'getPerksCurrentPage'
  | 'getPerksAllPages'
  | 'getPerksInventory'
  | 'deletePerksPage'
  | 'setPerksNewPages'
  | 'changeCurrentPage'
>;

/** An account owns a fixed number of rune pages. When all are taken, one of the user's has to give way. */
interface Room {
  freeSlots: number;
  usersPages: Page[];
}

/** Writes the pages in place of those of the last import. Of several failures, the last is reported. */
export async function importRunePages(
  api: RunesApi,
  displaced: DisplacedPages,
  clock: Pick<Clock, 'now'>,
  entries: readonly Nullable<RunesImportData>[],
): Promise<Status> {
  try {
    const room = await deleteOwnPages(api, entries[0]?.namePrefix);
    if (!room) return Status.RIOT_API_ERROR;
    let result: Status = Status.SUCCESS;
    for (const entry of entries) {
      const status = entry ? await importPage(api, displaced, room, entry, clock.now()) : Status.SKIPPED;
      if (status !== Status.SUCCESS) result = status;
    }
    return result;
  } catch (error) {
    logger.error('Unable to import runes, error:', error, entries[0]);
    return Status.INTERNAL_ERROR;
  }
}

/** Null, with nothing deleted, without the client's pages, and without a prefix, which every name would have. */
async function deleteOwnPages(api: RunesApi, prefix: unknown): Promise<Room | null> {
  const [current, listed, inventory] = await Promise.all([
    api.getPerksCurrentPage(),
    api.getPerksAllPages(),
    api.getPerksInventory(),
  ]);
  if (!listed || !inventory) {
    logger.error("Unable to import runes, can't get pages or inventory");
    return null;
  }
  logger.info('import runes', { currentPage: current?.name, pages: listed.length, ...inventory });
  // An empty list from a page would be read as the empty text.
  if (typeof prefix !== 'string' || !prefix) return null;

  const pages = listed.filter(isDef);
  const isOwn = ({ name }: Page) => name.startsWith(prefix);
  const usersPages = pages.filter((page) => !isOwn(page) && page.isEditable && page.isDeletable);
  await Promise.all(pages.filter(isOwn).map(({ id }) => api.deletePerksPage(id)));
  return { freeSlots: inventory.ownedPageCount - usersPages.length, usersPages };
}

async function importPage(
  api: RunesApi,
  displaced: DisplacedPages,
  room: Room,
  entry: RunesImportData,
  now: number,
): Promise<Status> {
  if (entry.selectedPerkIds.length !== PERKS_PER_PAGE) return Status.INVALID_PERKS_COUNT;
  if (room.freeSlots <= 0 && room.usersPages.length === 0) {
    logger.error('no corvantilePage left to change');
    return Status.INTERNAL_ERROR;
  }

  const replaced = room.freeSlots > 0 ? undefined : room.usersPages.pop();
  const stored = replaced
    ? await displaced.replace(replaced, filledWith(entry, replaced))
    : await api.setPerksNewPages(filledWith(entry, createEmptyPage(entry, now)));
  if (!stored) return Status.RIOT_API_ERROR;
  if (!replaced) room.freeSlots--;

  if (isDef(entry.quickPlayChampionId)) return Status.SUCCESS;
  // Only null is a refusal: the client may agree with an empty body.
  return (await api.changeCurrentPage(stored.id)) === null ? Status.RIOT_API_ERROR : Status.SUCCESS;
}

function filledWith(entry: RunesImportData, page: Page): Page {
  const { namePrefix, name, primaryStyleId, subStyleId, selectedPerkIds, quickPlayChampionId } = entry;
  return {
    ...page,
    name: `${namePrefix}${name}`,
    primaryStyleId,
    subStyleId,
    selectedPerkIds,
    current: true,
    ...(isDef(quickPlayChampionId) && {
      quickPlayChampionIds: [quickPlayChampionId],
      recommendationChampionId: quickPlayChampionId,
    }),
  };
}

/** The client gives the page its real id and place. */
function createEmptyPage(
  { name, primaryStyleId, subStyleId, selectedPerkIds }: RunesImportData,
  now: number,
): Page {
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
    name,
    primaryStyleId,
    selectedPerkIds,
    subStyleId,
    quickPlayChampionIds: [],
    recommendationChampionId: 0,
  };
}
