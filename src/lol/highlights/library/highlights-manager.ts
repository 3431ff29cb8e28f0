import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { InFlight } from '@corvantile/framework/async/in-flight';
import type { WeeklyHighlightsReport } from '@corvantile/game-lol/highlights/highlight-record';
import type {
  HighlightsPage,
  ListPage,
  WeeklyReportMessage,
} from '@corvantile/game-lol/highlights/highlights-bridge';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { HighlightEntry, LolGameHighlightsDbServiceImpl } from '../store/highlights-db';
import {
  filterAndSortHighlightsList,
  getListByCursor,
  type HighlightsQuery,
  sortWeeklyHighlightsReportsList,
} from './list-rules';
import { processVideoHighlightItems, toReportMessage } from './video-items';

const logger = getLogger(LolLoggingCategory.LolLcPostGameViewDataService);

type Db = Pick<
  LolGameHighlightsDbServiceImpl,
  'getAllHighlightEntries' | 'getHighlightsOf' | 'getAllWeeklyHighlightsReports'
>;

/** A list of the store, read once; again only while it is empty. */
class CachedList<Item> {
  items: Item[] = [];
  readonly #reading = new InFlight<Item[]>();

  async get(read: () => Promise<Item[]>): Promise<Item[]> {
    if (this.items.length === 0) this.items = await this.#reading.share(undefined, read);
    return this.items;
  }
}

/** The stored clips and reports, page by page. */
export class LolGameHighlightsManagerServiceImpl {
  readonly #db: Db;
  // Replaced and never emptied, so that a read which a change has overtaken fills a cache that nobody holds.
  #highlights = new CachedList<HighlightEntry>();
  #reports = new CachedList<WeeklyHighlightsReport>();
  #lastFilterKey: string | undefined;

  constructor(db: Db) {
    this.#db = db;
  }

  async getHighlights(
    index: Nullable<number>,
    count: number,
    query: HighlightsQuery,
  ): Promise<HighlightsPage> {
    const filterKey = JSON.stringify([query.type, query.champion, query.tag, query.sort]);
    const lastFilterKey = this.#lastFilterKey;
    const restarts = filterKey !== lastFilterKey;
    logger.info('Highlights manager | pointer prefix', { index, count, filterKey, lastFilterKey, restarts });
    const entries = await this.#highlights.get(() => this.#db.getAllHighlightEntries());
    const { list, filters } = filterAndSortHighlightsList(entries, query);
    const page = pageOf(list, restarts ? null : index, count);
    this.#lastFilterKey = filterKey;
    return { ...page, list: processVideoHighlightItems(await this.#db.getHighlightsOf(page.list)), filters };
  }

  async getWeeklyHighlightsReports(
    index: Nullable<number>,
    count: number,
  ): Promise<ListPage<WeeklyReportMessage>> {
    logger.info('Highlights manager | weekly highlights reports pointer info', { index, count });
    const page = pageOf(sortWeeklyHighlightsReportsList(await this.#allReports()), index, count);
    return { ...page, list: page.list.map(toReportMessage) };
  }

  async checkIfReportsExist(): Promise<boolean> {
    return (await this.#allReports()).length > 0;
  }

  /** Only the reports are held whole: a page of clips comes from the store. */
  patchHighlightsCacheAfterUploadingToCdn(id: string, cdnId: string): void {
    const copy = this.#reports.items.flatMap(({ highlights }) => highlights).find((clip) => clip.id === id);
    if (copy) copy.cdnId = cdnId;
  }

  /** For whoever has stored new clips or a report. */
  clearCache(): void {
    this.#highlights = new CachedList();
    this.#reports = new CachedList();
    this.#lastFilterKey = undefined;
  }

  #allReports(): Promise<WeeklyHighlightsReport[]> {
    return this.#reports.get(() => this.#db.getAllWeeklyHighlightsReports());
  }
}

function pageOf<Item>(list: readonly Item[], index: Nullable<number>, count: number): ListPage<Item> {
  const page = getListByCursor(list, index ?? -1, count);
  logger.info('Highlights manager | list', { index, count, pointer: page.pointer, total: list.length });
  return page;
}
