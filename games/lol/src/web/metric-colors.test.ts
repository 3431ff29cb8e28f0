/*
 * Pins the grading colours at the edges of their bands, as pairs of arguments and expected colour.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { winRateColors } from '@corvantile/corv-shared/common/format/color';
import {
  formatCS10minColor,
  formatCSMColor,
  formatKPColor,
  getChampionWinRateColor,
  getParticipantBorderColor,
  getTierListWinRateColor,
} from './metric-colors';

const { POOR, AVERAGE, GOOD, GREAT } = winRateColors;
const NONE = 'var(--black)';

// The check for a missing value comes before the one for supports, so null has no grade even for
// them.
cases(
  formatCSMColor,
  [[5.49, 'TOP'], POOR],
  [[5.5], AVERAGE],
  [[7], GOOD],
  [[8.6], GREAT],
  [[3, 'SUPPORT'], AVERAGE],
  [[null, 'SUPPORT'], NONE],
  [[NaN], NONE],
);
cases(
  formatCS10minColor,
  [[-15], POOR],
  [[15], AVERAGE],
  [[30], GOOD],
  [[30.1], GREAT],
  [[-40, 'SUPPORT'], AVERAGE],
);
// 44.99 and 79.95 fall into the gaps between bands.
cases(
  formatKPColor,
  [[44.98], POOR],
  [[44.99], NONE],
  [[45], AVERAGE],
  [[65], GOOD],
  [[79.95], NONE],
  [[80], GREAT],
);
cases(getChampionWinRateColor, [[49.49], POOR], [[49.5], AVERAGE], [[51.5], GOOD], [[53], GREAT]);
// NaN fails every comparison and reaches the fallback colour.
cases(
  getTierListWinRateColor,
  [[44.9], '#D9003D'],
  [[45], POOR],
  [[49], AVERAGE],
  [[51], 'var(--greeny-blue)'],
  [[53], 'var(--greeny)'],
  [[55], '#FF8D06'],
  [[NaN], 'rgba(0, 0, 0, 0)'],
);
// With spoilers on and no known result there is no colour.
cases(
  getParticipantBorderColor,
  [[false, true], 'var(--general-gold-200)'],
  [[true, false], POOR],
  [[true], undefined],
);
