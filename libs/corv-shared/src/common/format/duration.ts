// Durations as clocks and counts. Overlays write them every second, so no date library is involved.
// "Unix" in a name does not tell the unit; the parameter does.

import { DAY, HOUR, MINUTE, SECOND } from '../consts/time';
import { t } from '../i18n/translate';
import type { Nullable } from '../types/lang';
import { round } from '../utils/math';
import { toMilliSeconds } from './date-time-conversion';

const UNIT_WORD = /\[\w+\]/g;
const TOKEN = /\[([^\]]+)\]|DD?|HH?|mm?|ss?/g;

/**
 * Writes a duration by a pattern of D, H, m and s, doubled for two digits. Words in square brackets are
 * translated and written as they are. What the pattern leaves out is dropped: 65 minutes in "mm:ss" are 05:00.
 */
export function formatDuration(ms: number, pattern: string): string {
  // A start that comes from another computer's clock may lie a moment ahead of ours.
  const length = Math.max(0, ms);
  const parts: Record<string, number> = {
    D: Math.floor(length / DAY),
    H: Math.floor((length % DAY) / HOUR),
    m: Math.floor((length % HOUR) / MINUTE),
    s: Math.floor((length % MINUTE) / SECOND),
  };
  return pattern
    .replace(UNIT_WORD, (word) => t(word))
    .replace(
      TOKEN,
      (token, literal?: string) => literal ?? String(parts[token.charAt(0)]).padStart(token.length, '0'),
    );
}

export function formatMinutes(ms: number): string {
  return formatDuration(ms, 'mm:ss');
}

// @unused
export function formatDurationMinutes(ms: number): string {
  return formatDuration(ms, 'm:ss');
}

// @unused
export function formatDurationSeconds(ms: number): string {
  return formatDuration(ms, 'ss[s]');
}

// @unused
export function formatDurationSecondsWithoutPostfix(ms: number): string {
  return formatDuration(ms, 'ss');
}

export function formatDurationHoursAndMinutes(ms: number): string {
  return formatDuration(ms, 'H[h] mm[m]');
}

// @unused
export function formatDurationHoursAndMinutesUnix(seconds: number): string {
  return formatDurationHoursAndMinutes(toMilliSeconds(seconds));
}

// @unused
export function formatDurationMinutesUnix(seconds: number): string {
  return formatDurationWithoutSymbols(seconds, 'm[m]');
}

export function formatDurationWithoutSymbols(seconds: number, pattern: string): string {
  return formatDuration(toMilliSeconds(seconds), pattern);
}

/** A game's length up to its end, or up to now while it has none. */
// @unused
export function formatGameDurationFromNow(startSeconds: number, end?: Nullable<Date | number>): string {
  return formatDuration(Number(end ?? Date.now()) - toMilliSeconds(startSeconds), 'H:mm:ss');
}

/** A clock that is as long as the duration needs, from "00:59" to "1d 1:01:01". */
export function formatDurationFlexMilliseconds(ms: number, useUnit = false): string {
  if (ms >= DAY) return formatDuration(ms, useUnit ? 'D[d] HH[h]:mm[m]:ss[s]' : 'D[d] H:mm:ss');
  if (ms >= HOUR) return formatDuration(ms, useUnit ? 'H[h]:mm[m]:ss[s]' : 'H:mm:ss');
  return formatDuration(ms, useUnit ? 'mm[m]:ss[s]' : 'mm:ss');
}

// @unused
export function formatDurationFlex(seconds: number, useUnit = false): string {
  return formatDurationFlexMilliseconds(toMilliSeconds(seconds), useUnit);
}

/** "25:01:01". */
// @unused
export function formatDurationOver24Hours(ms: number): string {
  return `${Math.floor(Math.max(0, ms) / HOUR)}:${formatMinutes(ms)}`;
}

/** Whole hours from one hour on, minutes below. */
// @unused
export function formatDurationHours(seconds: number): string {
  const hours = formatHoursCount(seconds);
  return hours >= 1 ? `${hours}${t('h')}` : `${formatMinutesCount(seconds)}${t('m')}`;
}

export function formatMinutesCount(seconds: number): number {
  return Math.floor(toMilliSeconds(seconds) / MINUTE);
}

export function formatHoursCount(seconds: number): number {
  return Math.floor(toMilliSeconds(seconds) / HOUR);
}

export function formatDurationAsHours(ms: number): number {
  return ms / HOUR;
}

/** Whole hours above one hour, one decimal up to there. */
export function getDurationInHours(ms: number): number {
  const hours = formatDurationAsHours(ms);
  return round(hours, hours > 1 ? 0 : 1);
}

// @unused
export function getDurationInHoursUnix(seconds: number): number {
  return getDurationInHours(toMilliSeconds(seconds));
}
