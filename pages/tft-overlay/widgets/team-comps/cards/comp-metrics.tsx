/*
 * Shows a composition's average place, win rate, pick rate and top 4 share side by side.
 * `CompMetrics` pairs each figure with its label and format, and `Metric` draws it or a
 * placeholder. Only the average place is coloured by its value.
 */
import { formatIndicator, formatPercent } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { cx } from '@corvantile/kit/theme/cx';
import type { Metrics } from '../../../compositions/stats';
import styles from './comp-metrics.module.css';

/** The first four of eight players win rank, and the average of all is 4.5. */
export function compAvgPlaceColor(averagePlace: number): string {
  // Lower is better and both limits are inclusive: 4 is green, 4.4 is yellow and 4.41 is red. The
  // value is compared unrounded, so 4.001 is already yellow.
  if (averagePlace <= 4) return 'var(--general-light-green-100)';
  return averagePlace <= 4.4 ? 'var(--general-yellow-100)' : 'var(--general-red-100)';
}

const twoDecimals = (value: number) => formatIndicator(value, 2);

export function CompMetrics({
  averagePlace,
  winRate,
  pickRate,
  top4,
  className,
}: Metrics & { className?: string }) {
  return (
    <div className={cx(styles.metrics, className)}>
      <Metric label="Avg. Place" value={averagePlace} format={twoDecimals} colorOf={compAvgPlaceColor} />
      <Metric label="Win Rate" value={winRate} format={formatPercent} />
      <Metric label="Pick Rate" value={pickRate} format={twoDecimals} />
      <Metric label="Top 4" value={top4} format={formatPercent} />
    </div>
  );
}

interface MetricProps {
  label: string;
  /**
   * A missing value shows `--` and reaches neither `format` nor `colorOf`, so both can rely on a
   * number.
   */
  value: Nullable<number>;
  format: (value: number) => string;
  /**
   * Without it no inline colour is set.
   */
  colorOf?: (value: number) => string;
}

function Metric({ label, value, format, colorOf }: MetricProps) {
  return (
    <div className={styles.metric}>
      {t(label)}
      {isDef(value) ? <b style={{ color: colorOf?.(value) }}>{format(value)}</b> : <b>--</b>}
    </div>
  );
}
