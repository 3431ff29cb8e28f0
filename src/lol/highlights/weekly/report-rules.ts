/*
 * Decides when a weekly report may be offered and which clips go into it. The functions keep no
 * state: the caller passes in the stored value and the current time. The first report depends on
 * the launch count or the time since the first launch, later ones on the time since the last
 * report. For the contents, getReportData narrows the records to a period, and
 * pickWeeklyReportHighlights ranks and cuts them.
 */
import { LiveCompanionOverallStatus as Status } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import { DAY, MINUTE, WEEK } from '@corvantile/corv-shared/common/consts/time';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { WeeklyHighlightsReport } from '@corvantile/game-lol/highlights/highlight-record';
import type { HighlightEntry } from '../store/highlights-db';

export const LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAUNCHES_LIMIT = 2;
export const LOL_HIGHLIGHTS_WEEKLY_REPORTER_FIRST_REPORT_TIMEOUT = DAY;
export const LOL_HIGHLIGHTS_WEEKLY_REPORTER_REPORTS_PERIOD = WEEK;
export const LOL_HIGHLIGHTS_WEEKLY_REPORTER_REPORTS_TIME_SINCE_LAST_REPORT = WEEK;
export const LOL_HIGHLIGHTS_WEEKLY_REPORTER_REPORT_CHECK_INTERVAL = 30 * MINUTE;
/** With fewer good clips than this, "the best five" would be no choice. */
export const LOL_HIGHLIGHTS_WEEKLY_REPORTER_RAW_HIGHLIGHTS_COUNT = 9;
export const LOL_HIGHLIGHTS_WEEKLY_REPORTER_HIGHLIGHTS_COUNT = 5;
export const LOL_HIGHLIGHTS_WEEKLY_REPORTER_REPORT_ACTUALITY_TIME = DAY;

const BUSY: readonly Nullable<Status>[] = [Status.SEARCHING_FOR_GAME, Status.GAME_FOUND, Status.GAME_LIVE];

/** A report brings the window forward, which must not happen around a match. */
export function isSuitableLcStatus(status: Nullable<Status>): boolean {
  // A null status passes, because only the listed values block.
  return !BUSY.includes(status);
}

export function isLaunchLimitReached(count: number): boolean {
  return count >= LOL_HIGHLIGHTS_WEEKLY_REPORTER_LAUNCHES_LIMIT;
}

export function isTimeLimitSinceFirstLaunchReached(firstLaunchTime: number | null, now: number): boolean {
  // A missing or zero launch time gives false. The bound is inclusive, so exactly one DAY after
  // the first launch is enough.
  return !!firstLaunchTime && now >= firstLaunchTime + LOL_HIGHLIGHTS_WEEKLY_REPORTER_FIRST_REPORT_TIMEOUT;
}

export function isWeekOverSince(lastReportTime: number | null, now: number): boolean {
  // Without a stored time the week counts as over. The comparison is strict: at exactly
  // lastReportTime + WEEK the answer is still false.
  return (
    !lastReportTime || lastReportTime + LOL_HIGHLIGHTS_WEEKLY_REPORTER_REPORTS_TIME_SINCE_LAST_REPORT < now
  );
}

/** Young enough to be offered again in place of a new one. */
export function isReportActual(report: WeeklyHighlightsReport<unknown> | null, now: number): boolean {
  return !!report && now - report.period.endTime < LOL_HIGHLIGHTS_WEEKLY_REPORTER_REPORT_ACTUALITY_TIME;
}

/** The good clips of the period, both ends included. */
export function getReportData(
  records: readonly HighlightEntry[],
  startTime: number,
  endTime: number,
): HighlightEntry[] {
  // A clip without a score counts as 0 and drops out.
  return records.filter(({ dateAt, score = 0 }) => dateAt >= startTime && dateAt <= endTime && score > 0);
}

export function pickWeeklyReportHighlights(candidates: readonly HighlightEntry[]): HighlightEntry[] {
  // toSorted works on a copy, so the caller's array keeps its order. Scores 1 to 9 give 9, 8, 7,
  // 6, 5.
  return candidates
    .toSorted((a, b) => (b.score ?? 0) - (a.score ?? 0))
    .slice(0, LOL_HIGHLIGHTS_WEEKLY_REPORTER_HIGHLIGHTS_COUNT);
}
