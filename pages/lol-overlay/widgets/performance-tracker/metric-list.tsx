/*
 * Draws the tracker's figures, each with its goal, a verdict and a progress bar. The list shows
 * whatever it is given, in the given order; leaving out hidden metrics is up to the caller. Each
 * metric is spread into single props, and the bar gets 0 for a missing value or goal.
 */
import { formatNumber } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { getPerformanceTrackerTexts } from '@corvantile/game-lol/overlay/performance-tracker';
import type { PerformanceTracker } from '@corvantile/game-lol/overlay/widget-data';
import type { TrackerLayoutSetting } from '@corvantile/game-lol/types/desktop/settings.types';
import { cx } from '@corvantile/kit/theme/cx';
import { memo } from 'react';
import styles from './performance-tracker.module.css';

/** Where on its track the goal lies: the rest shows how far beyond it the player is. */
const GOAL_PERCENT = 80;

export function MetricList({
  metrics,
  layout,
}: {
  metrics: PerformanceTracker[];
  layout: TrackerLayoutSetting;
}) {
  return (
    <div className={styles.cells}>
      {metrics.map((metric) => (
        <Metric key={metric.slug} {...metric} layout={layout} />
      ))}
    </div>
  );
}

/**
 * As the props are single values, a new metric object with equal fields does not cause another
 * drawing.
 */
const Metric = memo(function Metric(props: PerformanceTracker & { layout: TrackerLayoutSetting }) {
  const { slug, layout, value, goalValue: goal, precision, isComparisonActive } = props;
  // Without a goal, or with a goal of 0, there is no verdict. A missing value counts as 0 and
  // misses any goal above it.
  const verdict = isComparisonActive && goal ? ((value ?? 0) >= goal ? 'reached' : 'missed') : undefined;
  return (
    <div className={cx(styles.metric, verdict && styles[verdict])} data-verdict={verdict}>
      <span className={styles.metricTitle}>{getPerformanceTrackerTexts(slug, layout)?.title}</span>
      <span className={styles.value}>
        {formatNumber(value, '0', { precision })}
        <span className={styles.goal}> / {formatNumber(goal, t('n/a'), { precision })}</span>
      </span>
      <GoalProgressBar value={value ?? 0} goal={goal ?? 0} />
    </div>
  );
});

function GoalProgressBar({ value, goal }: { value: number; goal: number }) {
  // A value equal to its goal gives 80, three times the goal gives 240, cut to 100. A value of 0
  // skips the division, so 0 / 0 never yields NaN; a goal of 0 with a positive value yields
  // Infinity, cut to 100.
  const percent = value && Math.min(100, Math.round((value / goal) * GOAL_PERCENT));
  return (
    <div className={styles.track}>
      <div className={styles.fill} style={{ width: `${percent}%` }} />
      <div className={styles.marker} style={{ left: `${GOAL_PERCENT}%` }} />
    </div>
  );
}
