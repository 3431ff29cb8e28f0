/*
 * Pins the duration formats with pairs of an argument list and the expected result, most of them
 * at the edges where a unit carries over or is cut off.
 */
import { cases } from '../../cases.fixture';
import { DAY, HOUR, MINUTE } from '../consts/time';
import {
  formatDurationFlexMilliseconds,
  formatDurationHours,
  formatDurationHoursAndMinutes,
  formatDurationOver24Hours,
  formatDurationSeconds,
  formatGameDurationFromNow,
  formatMinutes,
  getDurationInHours,
} from './duration';

cases(formatMinutes, [[425_000], '07:05'], [[65 * MINUTE], '05:00']);
cases(formatDurationSeconds, [[5000], '05s']);
cases(formatDurationHoursAndMinutes, [[125 * MINUTE], '2h 05m']);
// 90,061,000 ms is one day, one hour, one minute and one second, so every unit shows its padding.
cases(
  formatDurationFlexMilliseconds,
  [[59_999], '00:59'],
  [[59_999, true], '00m:59s'],
  [[MINUTE], '01:00'],
  [[HOUR], '1:00:00'],
  [[90_061_000], '1d 1:01:01'],
  [[90_061_000, true], '1d 01h:01m:01s'],
  [[45 * DAY], '45d 0:00:00'],
);
cases(formatDurationOver24Hours, [[90_061_000], '25:01:01']);
// The start is in seconds and the end in milliseconds: 1,967,000 - 100,000 leaves 31 min 7 s. An
// end before the start counts as zero.
cases(formatGameDurationFromNow, [[100, 1_967_000], '0:31:07'], [[100, new Date(99_000)], '0:00:00']);
cases(formatDurationHours, [[45 * 60], '45m'], [[90 * 60], '1h'], [[5 * 3600], '5h']);
cases(getDurationInHours, [[1.5 * HOUR], 2], [[0.25 * HOUR], 0.3]);
