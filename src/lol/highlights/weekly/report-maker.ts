/*
 * Makes the weekly report from the stored clips and hands out the last one for as long as it
 * holds. A request first checks the age of the remembered report and whether it is still stored,
 * and only then builds another from the clips of the past period. The remembered report lives in
 * memory alone, so a new instance starts without one.
 */
import { randomUUID } from 'node:crypto';
import { InFlight } from '@corvantile/framework/async/in-flight';
import type { Clock } from '@corvantile/framework/time/clock';
import type { WeeklyReportMessage } from '@corvantile/game-lol/highlights/highlights-bridge';
import type { LolGameHighlightsManagerServiceImpl } from '../library/highlights-manager';
import { toReportMessage } from '../library/video-items';
import type { LolGameHighlightsDbServiceImpl } from '../store/highlights-db';
import {
  getReportData,
  isReportActual,
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_RAW_HIGHLIGHTS_COUNT as CANDIDATES_NEEDED,
  LOL_HIGHLIGHTS_WEEKLY_REPORTER_REPORTS_PERIOD as PERIOD,
  pickWeeklyReportHighlights,
} from './report-rules';

type Db = Pick<LolGameHighlightsDbServiceImpl, 'getHighlightsOf' | 'addHighlightWeeklyReportData'>;
type Lists = Pick<LolGameHighlightsManagerServiceImpl, 'getAllClips' | 'hasReport' | 'clearCache'>;

export class WeeklyReportMaker {
  readonly #db: Db;
  readonly #lists: Lists;
  readonly #clock: Pick<Clock, 'now'>;
  readonly #building = new InFlight<WeeklyReportMessage | null>();
  #lastCreatedReport: WeeklyReportMessage | null = null;

  constructor(db: Db, lists: Lists, clock: Pick<Clock, 'now'>) {
    this.#db = db;
    this.#lists = lists;
    this.#clock = clock;
  }

  /** The last report while that is young and stored, else a new one. Null with too few good clips. */
  mayBeCreateReport(): Promise<WeeklyReportMessage | null> {
    // Every call uses the same key, so requests at the same time share one build and do not each
    // store a report.
    return this.#building.share(undefined, async () => {
      // Read once, so that the age check and the end of the new period use the same moment.
      const now = this.#clock.now();
      if (!isReportActual(this.#lastCreatedReport, now) || !(await this.#isListed(this.#lastCreatedReport)))
        this.#lastCreatedReport = await this.#tryCreateReport(now - PERIOD, now);
      return this.#lastCreatedReport;
    });
  }

  /** A report goes with the first of its clips, and with all others at a reset. */
  async #isListed(report: WeeklyReportMessage | null): Promise<boolean> {
    return report !== null && (await this.#lists.hasReport(report.id));
  }

  async #tryCreateReport(startTime: number, endTime: number): Promise<WeeklyReportMessage | null> {
    const candidates = getReportData(await this.#lists.getAllClips(), startTime, endTime);
    if (candidates.length < CANDIDATES_NEEDED) return null;
    // The choice is made on the list entries, and full records are read just for the clips chosen.
    const highlights = await this.#db.getHighlightsOf(pickWeeklyReportHighlights(candidates));
    const report = { id: randomUUID(), period: { startTime, endTime }, highlights };
    await this.#db.addHighlightWeeklyReportData(report);
    // After the write, as lists cached earlier lack this report and the next request could take it
    // for deleted.
    this.#lists.clearCache();
    return toReportMessage(report);
  }
}
