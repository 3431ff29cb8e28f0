/*
 * Builds a table with a row for each sample and a column for each language, to compare translated
 * texts and formats. The language is a shared setting, not an argument of the formatters, so the
 * code switches it, writes a whole column, and goes on to the next. At the end the page's own
 * language is set again.
 */
import { DAY, MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { formatDurationHoursAndMinutes } from '@corvantile/corv-shared/common/format/duration';
import { formatNumber, formatPercent, formatThousand } from '@corvantile/corv-shared/common/format/number';
import { getLang, setLang } from '@corvantile/corv-shared/common/i18n/current-language';
import { SupportedLanguage, SupportedLanguageNames } from '@corvantile/corv-shared/common/i18n/languages';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { addLanguage } from '@corvantile/corv-shared/common/i18n/translations';
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { buildPath } from '@corvantile/corv-shared/common/utils/url';
import { formatDate, formatDateInterval } from '@corvantile/corv-shared/web/date-time';
import {
  formatHowLongAgoShortUnix,
  formatHowLongAgoUnix,
  setDateTimeLocale,
} from '@corvantile/corv-shared/web/relative-time';
import { element, type Panel } from '../panel';

/**
 * The keys are the source texts. The empty English entry is needed all the same, because the table
 * takes its columns from this object.
 */
const TERMS = {
  [SupportedLanguage.EN_US]: {},
  [SupportedLanguage.DE_DE]: {
    'Moment #{{index}}': 'Moment Nr. {{index}}',
    ' K': ' Tsd.',
    '[h]': '[Std]',
    '[m]': '[Min]',
    '%s ago': 'vor %s',
    '%dmin': '%d Min.',
  },
  [SupportedLanguage.RU_RU]: {
    'Moment #{{index}}': 'Момент №{{index}}',
    ' K': ' тыс.',
    '[h]': '[ч]',
    '[m]': '[м]',
    '%s ago': '%s назад',
    '%dmin': '%d мин',
  },
};

/**
 * Months count from 0, so this is 16 May 2024 in local time.
 */
const MATCH_DAY = new Date(2024, 4, 16);

/**
 * Functions rather than finished texts, since each sample has to be written anew under each
 * language.
 */
const SAMPLES: Record<string, () => string> = {
  Text: () => t('Moment #{{index}}', { index: 2 }),
  Date: () => formatDate(MATCH_DAY, 'dd, D MMMM'),
  Range: () => formatDateInterval(MATCH_DAY, new Date(2024, 4, 19)),
  // Counted back from now, so the age is three days whenever the page is opened.
  Ago: () => formatHowLongAgoUnix(Date.now() - 3 * DAY),
  Short: () => formatHowLongAgoShortUnix(Date.now() - 5 * MINUTE),
  // 125 minutes are 2 hours and 5 minutes.
  Length: () => formatDurationHoursAndMinutes(125 * MINUTE),
  Gold: () => formatThousand(15_500),
  Damage: () => formatNumber(1_234_567),
  Wins: () => formatPercent(52.345),
  Link: () => buildPath(AppPath.LOL_ROOT),
};

/**
 * Texts and relative times keep their language separately, so both are set together; with one left
 * out, a column would mix two languages.
 */
function useLanguage(language: SupportedLanguage): void {
  setLang(language);
  setDateTimeLocale(language);
}

export const panel: Panel = {
  title: 'Languages and formats',
  order: 80,
  fill(card) {
    const head = element('tr', {}, element('td'));
    const rows = Object.entries(SAMPLES).map(([name, write]) => ({
      write,
      row: element('tr', {}, element('th', {}, name)),
    }));
    // Read before the loop, which overwrites the current language.
    const pageLanguage = getLang();
    for (const language of Object.keys(TERMS) as (keyof typeof TERMS)[]) {
      addLanguage(language, TERMS[language]);
      useLanguage(language);
      head.append(element('th', {}, SupportedLanguageNames[language]));
      // Written while this column's language is in force. Nothing is awaited in the loop, so no
      // other code runs in between and sees a foreign language.
      for (const { row, write } of rows) row.append(element('td', {}, write()));
    }
    useLanguage(pageLanguage);
    card.body.append(element('table', { id: 'languages' }, head, ...rows.map(({ row }) => row)));
  },
};
