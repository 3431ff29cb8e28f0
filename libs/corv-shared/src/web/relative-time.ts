// Times in words. "Unix" in a name does not tell the unit; the parameter does.

import { DAY, HOUR, MINUTE } from '../common/consts/time';
import { toIso639_1, toMilliSeconds } from '../common/format/date-time-conversion';
import { getLang } from '../common/i18n/current-language';
import type { SupportedLanguage } from '../common/i18n/languages';
import { t } from '../common/i18n/translate';
import { type DateLike, dayjs } from './date-library';

function shortLocaleName(language: SupportedLanguage): string {
  return `${language}_short`;
}

/** Makes dates and phrases follow the language. Call it once the language's translations are loaded. */
export function setDateTimeLocale(language: SupportedLanguage): void {
  const relativeTime = {
    future: t('in %s'),
    past: t('%s ago'),
    s: t('1sec'),
    m: t('1min'),
    mm: t('%dmin'),
    h: t('1h'),
    hh: t('%dh'),
    d: t('1d'),
    dd: t('%dd'),
    M: t('1 month'),
    MM: t('%dm'),
    y: t('1 year'),
    yy: t('%dY'),
  };
  const onlyRegister = true;
  dayjs.locale(shortLocaleName(language), { relativeTime }, onlyRegister);
  dayjs.locale(toIso639_1(language));
}

export function formatHowLongAgo(epochSeconds: number): string {
  return formatHowLongAgoUnix(toMilliSeconds(epochSeconds));
}

export function formatHowLongAgoUnix(epochMs: number, withoutSuffix = false): string {
  return dayjs(epochMs).fromNow(withoutSuffix);
}

export function formatHowLongAgoShort(epochSeconds: number): string {
  return formatHowLongAgoShortUnix(toMilliSeconds(epochSeconds));
}

/** "5min ago"; the long form until `setDateTimeLocale` has run for the current language. */
export function formatHowLongAgoShortUnix(epochMs: number, withoutSuffix = false): string {
  return dayjs(epochMs).locale(shortLocaleName(getLang())).fromNow(withoutSuffix);
}

/** "2 hours". */
export function formatApproxDuration(seconds: number): string {
  return formatHowLongAgoUnix(Date.now() - toMilliSeconds(seconds), true);
}

export const formatDurationHumanized = formatApproxDuration;

/** "3 days"; less than a day in words. */
export function formatDurationDays(ms: number): string {
  const days = Math.floor(ms / DAY);
  if (days < 1) return formatHowLongAgoUnix(Date.now() - ms, true);
  return `${days} ${days === 1 ? t('day') : t('days')}`;
}

/** Minutes within the last hour, hours within today, calendar days before that. */
export function formatHowLongAgoCalendar(date: DateLike, now: DateLike = Date.now()): string {
  const then = dayjs(date);
  const present = dayjs(now);
  const elapsed = present.valueOf() - then.valueOf();
  if (Number.isNaN(elapsed)) return '';
  if (elapsed < MINUTE) return t('Just now');
  if (elapsed < HOUR) return t('{{count}} min ago', { count: Math.floor(elapsed / MINUTE) });

  // Rounded, because the days on which the clocks change have 23 or 25 hours.
  const days = Math.round((present.startOf('day').valueOf() - then.startOf('day').valueOf()) / DAY);
  if (days > 0) return days === 1 ? t('Yesterday') : t('{{count}} days ago', { count: days });
  const hours = Math.floor(elapsed / HOUR);
  return hours === 1 ? t('1 hour ago') : t('{{count}} hours ago', { count: hours });
}
