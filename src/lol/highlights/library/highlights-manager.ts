import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { InFlight } from '@corvantile/framework/async/in-flight';
import type { WeeklyHighlightsReport } from '@corvantile/game-lol/highlights/highlight-record';
import type {
  HighlightsPage,
  ListPage,
  WeeklyReportMessage,
} from '@corvantile/game-lol/highlights/highlights-bridge';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { PostGameHighlightsStore } from '../store/clip-files';
import type { HighlightEntry, LolGameHighlightsDbServiceImpl } from '../store/highlights-db';
import {
  filterAndSortHighlightsList,
  findPlaceAgain,
  getListByCursor,
  type HighlightsQuery,
  sortWeeklyHighlightsReportsList,
} from './list-rules';
import { processVideoHighlightItems, toReportMessage } from './video-items';

const logger = getLogger(LolLoggingCategory.LolLcPostGameViewDataService);

type Db = Pick<
  LolGameHighlightsDbServiceImpl,
  'revision' | 'getAllHighlightEntries' | 'getHighlightsOf' | 'getAllWeeklyHighlightsReports'
>;
type Files = Pick<PostGameHighlightsStore, 'findPresent'>;

/** A list of the store, read once; again only while it is empty. */
class CachedList<Item> {
  items: Item[] = [];
  readonly #reading = new InFlight<Item[]>();

  async get(read: () => Promise<Item[]>): Promise<Item[]> {
    if (this.items.length === 0) this.items = await this.#reading.share(undefined, read);
    return this.items;
  }
}

/**
 * The stored clips and reports whose videos are there, page by page. The records are read once, and the videos looked
 * for each time: the player may delete one, or plug a drive in.
 */
export class LolGameHighlightsManagerServiceImpl {
  readonly #db: Db;
  readonly #files: Files;
  // Replaced and never emptied, so that a read which a change has overtaken fills a cache that nobody holds.
  #highlights = new CachedList<HighlightEntry>();
  #reports = new CachedList<WeeklyHighlightsReport>();
  /** The list that any window has last had a page of. */
  #shown: { filterKey: string; list: readonly HighlightEntry[] } | undefined;
  #revision: number | undefined;

  constructor(db: Db, files: Files) {
    this.#db = db;
    this.#files = files;
  }

  async getHighlights(
    index: Nullable<number>,
    count: number,
    query: HighlightsQuery,
  ): Promise<HighlightsPage> {
    const entries = await this.getAllClips();
    const filterKey = JSON.stringify([query.type, query.champion, query.tag, query.sort]);
    // After a change of filter a page may still pass the pointer of its list before that.
    const before = this.#shown?.filterKey === filterKey ? this.#shown.list : [];
    logger.info('Highlights manager | pointer prefix', { index, count, filterKey, restarts: !before.length });
    const { list, filters } = filterAndSortHighlightsList(entries, query);
    this.#shown = { filterKey, list };
    const page = pageOf(list, findPlaceAgain(list, before, index), count);
    return { ...page, list: processVideoHighlightItems(await this.#db.getHighlightsOf(page.list)), filters };
  }

  /** Shared with the lists: do not change it. */
  async getAllClips(): Promise<readonly HighlightEntry[]> {
    this.#followStore();
    return this.#files.findPresent(await this.#highlights.get(() => this.#db.getAllHighlightEntries()));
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

  async hasReport(id: string): Promise<boolean> {
    return (await this.#allReports()).some((report) => report.id === id);
  }

  /** Only the reports are held whole: a page of clips comes from the store. */
  patchHighlightsCacheAfterUploadingToCdn(id: string, cdnId: string): void {
    const copy = this.#reports.items.flatMap(({ highlights }) => highlights).find((clip) => clip.id === id);
    if (copy) copy.cdnId = cdnId;
  }

  /** For whoever has stored new clips or a report. A list that is being scrolled still goes on where it was. */
  clearCache(): void {
    this.#highlights = new CachedList();
    this.#reports = new CachedList();
  }

  async #allReports(): Promise<WeeklyHighlightsReport[]> {
    this.#followStore();
    const reports = await this.#reports.get(() => this.#db.getAllWeeklyHighlightsReports());
    const present = new Set(await this.#files.findPresent(reports.flatMap(({ highlights }) => highlights)));
    return reports.filter(({ highlights }) => highlights.every((clip) => present.has(clip)));
  }

  /** What the store has removed must not fill the pages. */
  #followStore(): void {
    const { revision } = this.#db;
    if (revision !== this.#revision) this.clearCache();
    this.#revision = revision;
  }
}

function pageOf<Item>(list: readonly Item[], index: Nullable<number>, count: number): ListPage<Item> {
  const page = getListByCursor(list, index ?? -1, count);
  logger.info('Highlights manager | list', { index, count, pointer: page.pointer, total: list.length });
  return page;
}
