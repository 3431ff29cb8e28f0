/*
 * Shows a player's badges as labels that explain themselves in a tooltip, or the empty mark if
 * there are none. A badge reports its title to the scouting tracker when it appears. The type
 * doubles as the name of a CSS class, so a new shown type needs a class of the same name in the
 * styles.
 */
import { Badge } from '@corvantile/kit/marks/badge';
import { cx } from '@corvantile/kit/theme/cx';
import { Tooltip, tooltipBoxRaised } from '@corvantile/kit/tooltip/tooltip';
import { use, useEffect } from 'react';
import type { CompetitorBadgeRecord } from '../records/badges';
import { ScoutingTracker } from '../tracker';
import { EmptyValue } from './stats';
import styles from './badges.module.css';

export function CompetitorBadges({
  badges,
  className,
}: {
  badges?: readonly CompetitorBadgeRecord[];
  className?: string;
}) {
  return (
    <div className={cx(styles.badges, className)}>
      {badges?.length ? (
        badges.map((badge, place) => <CompetitorBadge key={place} {...badge} />)
      ) : (
        <EmptyValue />
      )}
    </div>
  );
}

function CompetitorBadge({ type, title, description }: CompetitorBadgeRecord) {
  const tracker = use(ScoutingTracker);
  // Badges are keyed by position, so another badge can reuse this component; the title as a
  // dependency makes that one report as well.
  useEffect(() => tracker?.liveCompanionBadgeDisplayed(title), [tracker, title]);
  const explain = () =>
    description && (
      <div className={cx(styles.explanation, styles[type])}>
        <h4 className={styles.title}>{title}</h4>
        {description}
      </div>
    );
  return (
    <Tooltip className={tooltipBoxRaised} tooltipFn={explain}>
      <span className={cx(styles.anchor, styles[type])}>
        <Badge
          type="custom"
          size="l"
          bg="var(--fill)"
          value={title}
          className={styles.badge}
          textClassName="ellipsis"
        />
      </span>
    </Tooltip>
  );
}
