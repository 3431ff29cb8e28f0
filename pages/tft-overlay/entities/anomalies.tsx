// An anomaly is an upgrade that a player gives to one champion, late in the match.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TftAnomaly } from '@corvantile/game-tft/rules/champions';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { Picture, type PictureProps } from '@corvantile/kit/images/picture';
import { versionedTftImage } from '@corvantile/kit/tft/addresses';
import { Tooltip, tooltipBoxRaised } from '@corvantile/kit/tooltip/tooltip';
import styles from './upgrades.module.css';

/** Those of the first champion that the composition marks for one. */
export function getCompAnomalies(comp: Nullable<Pick<TeamComposition, 'compChampions'>>): TftAnomaly[] {
  // Only the first marked champion is looked at: if it has no anomalies, the result is empty, even
  // when a later marked one has some. A missing composition gives an empty array too.
  return comp?.compChampions.find(({ hasAnomaly }) => hasAnomaly)?.anomalies ?? [];
}

interface IconProps {
  gameSet: string;
  size?: 'small' | 'large';
}

/** All anomalies of a set share one picture. */
export function AnomalyIcon({ gameSet, size = 'large', ...props }: IconProps & Omit<PictureProps, 'size'>) {
  // The caller's props come last, so a `className` or `alt` among them replaces the one given
  // here. Large means 48 and small 24.
  return (
    <Picture
      src={versionedTftImage(`anomalies/${gameSet}/anomaly-item.png`)}
      alt="Anomaly Icon"
      size={size === 'large' ? 48 : 24}
      className={styles.anomaly}
      {...props}
    />
  );
}

export function AnomalyIconWithTooltip({ anomaly, gameSet, size }: IconProps & { anomaly: TftAnomaly }) {
  // The size applies to the icon in the page only. The tooltip draws its own icon at the default
  // large size.
  return (
    <Tooltip
      className={tooltipBoxRaised}
      tooltipFn={() => <AnomalyTooltipContent {...{ anomaly, gameSet }} />}
    >
      <AnomalyIcon gameSet={gameSet} size={size} />
    </Tooltip>
  );
}

export function AnomalyTooltipContent({ anomaly, gameSet }: { anomaly: TftAnomaly; gameSet: string }) {
  // The set is needed just for the picture, while name and text come from the anomaly. An empty
  // description leaves out its paragraph.
  return (
    <div className={styles.tooltip}>
      <div className={styles.header}>
        <AnomalyIcon gameSet={gameSet} />
        {anomaly.name}
      </div>
      {anomaly.description && <p className={styles.text}>{anomaly.description}</p>}
    </div>
  );
}
