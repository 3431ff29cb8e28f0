// Dates, in the computer's local time unless a name says UTC.

import type { OpUnitType, QUnitType } from 'dayjs';
import { DAY, MONTH, YEAR } from '../common/consts/time';
import { type DateLike, dayjs } from './date-library';

const THURSDAY = 4;

/** Month and day names follow `setDateTimeLocale`. */
export function formatDate(date: DateLike, pattern: string): string {
  return dayjs(date).format(pattern);
}

export function formatUTCDate(date: DateLike, pattern: string): string {
  return dayjs.utc(date).format(pattern);
}

/** Names the month and the year only once where both dates share them: "Jan 05 - 19, 2024". */
export function formatDateInterval(start: DateLike, end: DateLike): string {
  const from = dayjs(start);
  const to = dayjs(end);
  const fromPattern = from.isSame(to, 'year') ? 'MMM DD' : 'MMM DD, YYYY';
  const toPattern = from.isSame(to, 'month') ? 'DD, YYYY' : 'MMM DD, YYYY';
  return `${from.format(fromPattern)} - ${to.format(toPattern)}`;
}

export function isToday(date: DateLike): boolean {
  return isSameLocalDay(date, Date.now());
}

/** Compared by the minute, so the first minute of today does not count. */
export function isTodayOrAfter(date: DateLike): boolean {
  return dayjs(date).isAfter(dayjs().startOf('day'), 'minute');
}

export function isSameLocalDay(a: DateLike, b: DateLike): boolean {
  return dayjs(a).isSame(b, 'day');
}

/** The latest date, today included, that falls on the weekday (0 is Sunday), at 14:30:48. */
export function getClosestWeekdayDate(weekday = THURSDAY): string {
  const today = dayjs();
  const daysBack = (today.day() - weekday + 7) % 7;
  return today.subtract(daysBack, 'day').hour(14).minute(30).second(48).format();
}

/** The whole units that have passed since the instant. */
export function formatDiff(instant: DateLike, unit: QUnitType | OpUnitType): number {
  return dayjs().diff(instant, unit);
}

export function formatUtcToSeconds(date: DateLike): number {
  return dayjs(date).unix();
}

export function formatDateToMilliseconds(date: DateLike): number {
  return dayjs(date).valueOf();
}

export const formatISOToTimestamp: (isoDate: string) => number = formatDateToMilliseconds;

export function getCurrentTimestampInSeconds(): number {
  return dayjs().unix();
}

export const getCurrentUtcTimeInSeconds = getCurrentTimestampInSeconds;

/** In 28 days. */
export function getApproxNextMonthFromNow(): Date {
  return new Date(Date.now() + MONTH);
}

/** In 30 days. */
export function getAproxNextMonthFromNow(): Date {
  return new Date(Date.now() + 30 * DAY);
}

export function getApproxNextYearFromNow(): Date {
  return new Date(Date.now() + YEAR);
}

/** That many days ago. */
export function getDateFromNowByDays(days: number): Date {
  return new Date(Date.now() - days * DAY);
}

/** That many days ago, as ISO text. */
export function formatDaysFromNowToDate(days: number): string {
  return getDateFromNowByDays(days).toISOString();
}

/** The start of the UTC day that many days ago, as ISO text. */
export function formatDaysFromNowToDateAndResetTime(days: number): string {
  return dayjs.utc(getDateFromNowByDays(days)).startOf('day').toISOString();
}
