// The one place that sets the date library up: its plugins and the locales of our languages.

import dayjs from 'dayjs';
import 'dayjs/locale/cs.js';
import 'dayjs/locale/de.js';
import 'dayjs/locale/el.js';
import 'dayjs/locale/es.js';
import 'dayjs/locale/fr.js';
import 'dayjs/locale/hu.js';
import 'dayjs/locale/it.js';
import 'dayjs/locale/ja.js';
import 'dayjs/locale/ko.js';
import 'dayjs/locale/pl.js';
import 'dayjs/locale/pt.js';
import 'dayjs/locale/ro.js';
import 'dayjs/locale/ru.js';
import 'dayjs/locale/tr.js';
import 'dayjs/locale/zh.js';
import advancedFormat from 'dayjs/plugin/advancedFormat.js';
import relativeTime from 'dayjs/plugin/relativeTime.js';
import utc from 'dayjs/plugin/utc.js';

dayjs.extend(advancedFormat);
dayjs.extend(relativeTime);
dayjs.extend(utc);

/** A date, its ISO text or its milliseconds since 1970. */
export type DateLike = Date | string | number;

export { dayjs };
