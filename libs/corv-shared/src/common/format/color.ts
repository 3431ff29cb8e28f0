/*
 * Picks a colour for a win rate by comparing a percentage with three rising thresholds. Champions
 * and summoners share the grading but not the limits: 50 is AVERAGE for a champion and GOOD for a
 * summoner.
 */
import { isDef, type Nullable } from '../types/lang';
import type { EnumValue } from '../utils/enums';

export const winRateColors = {
  POOR: 'var(--general-red-100)',
  AVERAGE: 'var(--general-white-100)',
  GOOD: 'var(--general-light-green-100)',
  GREAT: 'var(--general-blue-100)',
} as const;
export type WinRateColor = EnumValue<typeof winRateColors>;

// @unused
export function getAverageWinRateColor(): WinRateColor {
  return winRateColors.AVERAGE;
}

export function getChampionWinRateColor(percent: Nullable<number>): WinRateColor {
  return gradeWinRate(percent, { average: 40, good: 60, great: 80 });
}

export function getSummonerWinRateColor(percent: Nullable<number>): WinRateColor {
  return gradeWinRate(percent, { average: 45, good: 50, great: 55 });
}

function gradeWinRate(
  percent: Nullable<number>,
  from: Record<'average' | 'good' | 'great', number>,
): WinRateColor {
  // An unknown rate gets the neutral colour, not the poor one.
  if (!isDef(percent)) return winRateColors.AVERAGE;
  // Checked from the top down, since a great rate also passes the limit for good. Each limit
  // belongs to the grade it opens.
  if (percent >= from.great) return winRateColors.GREAT;
  if (percent >= from.good) return winRateColors.GOOD;
  return percent < from.average ? winRateColors.POOR : winRateColors.AVERAGE;
}
