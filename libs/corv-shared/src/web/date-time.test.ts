/*
 * Checks the date and relative-time helpers at one fixed instant, in one time zone and language.
 * The hook before each test sets clock, zone and both language settings, which the helpers read as
 * shared state; tests that switch language rely on it to start from English again. Most
 * expectations are tables of arguments and result. The instant is 22:30 UTC on 31 March, so local
 * and UTC dates differ.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cases } from '../cases.fixture';
import { DAY, HOUR, MINUTE } from '../common/consts/time';
import { fromBcp_78, toBCP_78, toUnixTimestamp } from '../common/format/date-time-conversion';
import { formatDurationHoursAndMinutes } from '../common/format/duration';
import { setLang } from '../common/i18n/current-language';
import { type SupportedLanguage, SupportedLanguagesList } from '../common/i18n/languages';
import { addLanguage } from '../common/i18n/translations';
import {
  formatDate,
  formatDateInterval,
  formatDaysFromNowToDateAndResetTime,
  formatDiff,
  formatUTCDate,
  getClosestWeekdayDate,
  isTodayOrAfter,
} from './date-time';
import {
  formatDurationDays,
  formatHowLongAgo,
  formatHowLongAgoCalendar,
  formatHowLongAgoShortUnix,
  setDateTimeLocale,
} from './relative-time';

// A Monday, just after midnight. The day before had 23 hours.
const now = Date.parse('2024-04-01T00:30:00+02:00');

beforeEach(() => {
  vi.stubEnv('TZ', 'Europe/Berlin');
  // Without fake timers this replaces only the date, and real timers keep running.
  vi.setSystemTime(now);
  setLang('en_us');
  setDateTimeLocale('en_us');
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

// A started second counts as a whole one.
cases(toUnixTimestamp, [[1001], 2]);
cases(
  toBCP_78,
  [['pt_br'], 'pt-BR'],
  [['pt_br', false], 'pt'],
  [['zh_chs'], 'zh-hans-CH'],
  [['zh_chs', false], 'zh-hans'],
  [['es_mx', false], 'es-mx'],
);
cases(fromBcp_78, [['en-US'], 'en_us'], [['zh-hans-CH'], 'zh_chs'], [['zh-hans'], null]);
cases(formatDate, [[now, 'Do MMM HH:mm'], '1st Apr 00:30']);
cases(formatUTCDate, [[now, 'Do MMM HH:mm'], '31st Mar 22:30']);
cases(
  formatDateInterval,
  [['2023-01-28', '2024-01-03'], 'Jan 28, 2023 - Jan 03, 2024'],
  [['2024-01-28', '2024-02-03'], 'Jan 28 - Feb 03, 2024'],
  [['2024-01-05', '2024-01-19'], 'Jan 05 - 19, 2024'],
);
// 00:00:59 lies in the same minute as midnight, so it is not after it.
cases(isTodayOrAfter, [['2024-04-01T00:00:59'], false], [['2024-04-01T00:01:00'], true]);
// Today is a Monday, so weekday 1 goes back 0 days, even though 14:30:48 is still to come. The
// default Thursday goes back (1 - 4 + 7) % 7 = 4 days, to before the clock change, hence +01:00.
cases(getClosestWeekdayDate, [[1], '2024-04-01T14:30:48+02:00'], [[], '2024-03-28T14:30:48+01:00']);
cases(formatDaysFromNowToDateAndResetTime, [[1], '2024-03-30T00:00:00.000Z']);
cases(formatDiff, [[now - 119 * MINUTE, 'hour'], 1]);
// This one takes seconds, the short form below milliseconds.
cases(formatHowLongAgo, [[(now - 3 * HOUR) / 1000], '3 hours ago']);
cases(
  formatHowLongAgoShortUnix,
  [[now - 5 * MINUTE], '5min ago'],
  [[now + 2 * DAY], 'in 2d'],
  [[now - 90 * DAY, true], '3m'],
);
// Days are cut, not rounded: 47 hours is one day. Below a day the unit becomes hours.
cases(formatDurationDays, [[47 * HOUR], '1 day'], [[3 * DAY], '3 days'], [[5 * HOUR], '5 hours']);
// Calendar days decide before elapsed time does: 22:00 the evening before is only two and a half
// hours back but "Yesterday", and 23:59 on 30 March is "2 days ago" after less than 24 hours.
// Future instants read "Just now", and an unreadable date gives empty text.
cases(
  formatHowLongAgoCalendar,
  [[now - 59_000], 'Just now'],
  [[now + DAY], 'Just now'],
  [[now - 40 * MINUTE], '40 min ago'],
  [['2024-03-31T22:00'], 'Yesterday'],
  [['2024-03-30T23:59'], '2 days ago'],
  [[now, now + 119 * MINUTE], '1 hour ago'],
  [[now, now + 23 * HOUR], '23 hours ago'],
  [['never'], ''],
);

test('a language without short phrases has the long ones', () => {
  setLang('none' as SupportedLanguage);
  expect(formatHowLongAgoShortUnix(now - 5 * MINUTE)).toBe('5 minutes ago');
});

test('phrases, short phrases and unit letters follow the language', () => {
  // The short phrase is built in two steps: `%dmin` gives "5 Min.", which then fills "vor %s". The
  // long phrase comes from the date library's locale, so both language settings are needed.
  addLanguage('de_de', { '%s ago': 'vor %s', '%dmin': '%d Min.', '[h]': '[Std]' });
  setLang('de_de');
  setDateTimeLocale('de_de');
  expect(formatHowLongAgo((now - 3 * DAY) / 1000)).toBe('vor 3 Tagen');
  expect(formatHowLongAgoShortUnix(now - 5 * MINUTE)).toBe('vor 5 Min.');
  expect(formatDurationHoursAndMinutes(125 * MINUTE)).toBe('2Std 05m');
});

test('every language has its own date texts, and a tag that the runtime accepts', () => {
  const phrases = SupportedLanguagesList.map((language) => {
    // `Intl.Collator` throws a RangeError for a malformed tag.
    expect(() => new Intl.Collator(toBCP_78(language))).not.toThrow();
    setDateTimeLocale(language);
    return formatHowLongAgo((now - 3 * DAY) / 1000);
  });
  // A language that fell back to the texts of another would repeat its phrase and make the set
  // smaller.
  expect(new Set(phrases).size).toBe(SupportedLanguagesList.length);
});
