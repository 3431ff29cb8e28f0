/*
 * Writes a win rate in a colour that depends on it, followed by an optional label in the
 * surrounding text's colour.
 */
import { getChampionWinRateColor } from '@corvantile/corv-shared/common/format/color';
import { formatPercent } from '@corvantile/corv-shared/common/format/number';
import type { ComponentProps } from 'react';

export interface WinRateProps extends ComponentProps<'span'> {
  /** In percent. */
  winRate: number;
  label?: string;
  /**
   * Receives the unrounded rate.
   */
  getWinRateColor?: (winRate: number) => string;
}

export function WinRate({
  winRate,
  label,
  getWinRateColor = getChampionWinRateColor,
  ...props
}: WinRateProps) {
  // Only an exact 100 loses its decimal; 99.96 is still formatted with one.
  return (
    <span {...props}>
      <span style={{ color: getWinRateColor(winRate) }}>
        {formatPercent(winRate, winRate === 100 ? 0 : 1)}
      </span>
      {label && `\u00A0${label}`}
    </span>
  );
}
