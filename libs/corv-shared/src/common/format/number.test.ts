/*
 * Pins how numbers and win rate colours come out, chiefly at rounding ties, signs, missing values
 * and the exact limits between grades.
 */
import { cases } from '../../cases.fixture';
import { getChampionWinRateColor, getSummonerWinRateColor, winRateColors } from './color';
import {
  arabToLatin,
  formatCompactNumber,
  formatIndicator,
  formatInt,
  formatNumber,
  formatNumberIncreasingPrefix,
  formatNumberIncreasingPrefixNumber,
  formatNumberWithOrdinal,
  formatThousand,
  formatUpTo100Indicator,
  latinToArab,
} from './number';

const { POOR, AVERAGE, GOOD, GREAT } = winRateColors;

// 1.005 is stored slightly below its written value, so it rounds down. A small negative keeps its
// sign even when its digits round to zero.
cases(formatIndicator, [[2.5, 0], '3'], [[1.005, 2], '1.00'], [[-0.04], '-0.0']);
// Just the exact 100 loses its decimals; 99.96 merely rounds up to it.
cases(formatUpTo100Indicator, [[100], '100'], [[99.96], '100.0']);
cases(formatInt, [[-1.5], '-2']);
// Numerals are matched exactly, so lower case gives null.
cases(latinToArab, [['IV'], '4'], [[7], '7'], [['iv'], null], [[null], null]);
cases(arabToLatin, [['4'], 'IV'], [['IX'], 'IX'], [[11], null], [[0], null]);
// Unlike toFixed, this format drops the sign of a negative that rounds to zero. The fallback is
// for missing values, and 0 is not one.
cases(
  formatNumber,
  [[1234567.5], '1 234 568'],
  [[-1234.5, null, { thousand: ',', precision: 2 }], '-1,234.50'],
  [[-0.2], '0'],
  [[0, 'n/a'], '0'],
  [[null, 'n/a'], 'n/a'],
  [[null], ''],
);
cases(formatNumberIncreasingPrefix, [[0], '0.0'], [[2.25], '+2.3'], [[-1], '-1.0']);
cases(formatNumberIncreasingPrefixNumber, [[1200], '+1 200'], [[null], '']);
// 999,999 rounds up into the next unit and gives 1M, not 1000K.
cases(
  formatCompactNumber,
  [[999], '999'],
  [[1250], '1.3K'],
  [[15500], '15.5K'],
  [[999999], '1M'],
  [[-1500], '-1.5K'],
);
// The limit is tested on the signed value, so -5000 stays unshortened.
cases(formatThousand, [[999.5], '999.5'], [[1000], '1.0 K'], [[1549, 'k'], '1.5k'], [[-5000], '-5000']);
cases(
  formatNumberWithOrdinal,
  [[0], '0th'],
  [[12], '12th'],
  [[22], '22nd'],
  [[101], '101st'],
  [[113], '113th'],
  [[-1], '-1th'],
);
// NaN meets none of the thresholds and so ends up AVERAGE, like null.
cases(
  getChampionWinRateColor,
  [[39.99], POOR],
  [[40], AVERAGE],
  [[60], GOOD],
  [[80], GREAT],
  [[NaN], AVERAGE],
  [[null], AVERAGE],
);
cases(getSummonerWinRateColor, [[44.9], POOR], [[45], AVERAGE], [[50], GOOD], [[55], GREAT]);
