// The colour that grades a figure.

import { winRateColors } from '@corvantile/corv-shared/common/format/color';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { colors } from '@corvantile/corv-shared/web/legacy-colors';
import { Rolename } from '../api/dynamic/enums.generated';

const { POOR, AVERAGE, GOOD, GREAT } = winRateColors;
const NO_VALUE = 'var(--black)';
const BEST = '#FF8D06';

export function getTierListWinRateColor(winRate: number): string {
  if (winRate < 45) return '#D9003D';
  if (winRate < 49) return POOR;
  if (winRate < 51) return AVERAGE;
  if (winRate < 53) return 'var(--greeny-blue)';
  if (winRate < 55) return 'var(--greeny)';
  return winRate >= 55 ? BEST : colors.gamePerformance.unKnow;
}

/** Champions are balanced to win half of their games, so these bands are narrower than the shared ones. */
export function getChampionWinRateColor(winRate: number): string {
  if (winRate < 49.5) return POOR;
  if (winRate < 51.5) return AVERAGE;
  return winRate < 53 ? GOOD : GREAT;
}

/** Creep score per minute. A support leaves the minions to the lane partner and isn't graded. */
export function formatCSMColor(csm: Nullable<number>, rolename?: Nullable<Rolename>): string {
  if (!isDef(csm)) return NO_VALUE;
  if (rolename === Rolename.SUPPORT) return AVERAGE;
  if (csm < 5.5) return POOR;
  if (csm < 7) return AVERAGE;
  if (csm < 8.6) return GOOD;
  return csm >= 8.6 ? GREAT : NO_VALUE;
}

/** The lead in creep score at ten minutes. A support isn't graded. */
export function formatCS10minColor(cs: Nullable<number>, rolename?: Nullable<Rolename>): string {
  if (!isDef(cs)) return NO_VALUE;
  if (rolename === Rolename.SUPPORT) return AVERAGE;
  if (cs <= -15) return POOR;
  if (cs <= 15) return AVERAGE;
  if (cs <= 30) return GOOD;
  return cs > 30 ? GREAT : NO_VALUE;
}

/** Kill participation in percent. The bands don't touch: a value between two of them gets no grade. */
export function formatKPColor(kp: Nullable<number>): string {
  if (!isDef(kp)) return NO_VALUE;
  if (kp < 44.99) return POOR;
  if (kp >= 45 && kp <= 64.99) return AVERAGE;
  if (kp >= 65 && kp <= 79.9) return GOOD;
  return kp >= 80 ? GREAT : NO_VALUE;
}

export function getValueChangeColor(value: number): string {
  if (value > 0) return 'var(--greeny)';
  return value < 0 ? POOR : AVERAGE;
}

export function formatLpChangeColor(value: number): string {
  if (value > 0) return GOOD;
  return value < 0 ? POOR : AVERAGE;
}

export function getMatchResultColor(isWinner: boolean): string {
  return isWinner ? 'var(--strong-cyan)' : POOR;
}

/** Without spoilers, winners and losers look alike. */
export function getParticipantBorderColor(
  isSpoilersOn: boolean,
  isWinner?: Nullable<boolean>,
): string | undefined {
  if (!isSpoilersOn) return 'var(--general-gold-200)';
  return isDef(isWinner) ? getMatchResultColor(isWinner) : undefined;
}

/** Only the first two places have a colour. */
export function getPositionColor(position: number): string {
  if (position === 1) return BEST;
  return position === 2 ? 'var(--strong-cyan)' : '';
}
