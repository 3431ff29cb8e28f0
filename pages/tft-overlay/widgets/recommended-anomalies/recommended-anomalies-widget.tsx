/*
 * Lists the anomalies of the selected composition while the anomaly round is on. The visibility
 * hook decides when, the composition decides what, and the panel reports its appearance through
 * the trackers passed in as a prop.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { TftOverlayTrackers } from '../../analytics/trackers';
import { HintPanel } from '../../controls/hint-panel';
import { AnomalyIconWithTooltip, getCompAnomalies } from '../../entities/anomalies';
import { PlacedWidget } from '../../frame/widget-box';
import { useSelectedComposition, useTftGameSet } from '../../state/set-data';
import { useTftAnomaliesVisibility } from './anomalies-visibility';
import styles from './recommended-anomalies.module.css';

export function RecommendedAnomaliesWidget({ analytics }: { analytics: TftOverlayTrackers }) {
  // Runs before the early return, so the minute counts from the start of the round even if nothing
  // is drawn. A composition chosen 40 seconds in has its anomalies shown for the remaining 20.
  const { areAnomaliesShown } = useTftAnomaliesVisibility();
  const anomalies = getCompAnomalies(useSelectedComposition());
  const gameSet = useTftGameSet();
  // An empty list would leave a panel with nothing but its header.
  if (!areAnomaliesShown || !gameSet || anomalies.length === 0) return null;
  return (
    <PlacedWidget widget="RECOMMENDED_ANOMALIES">
      <HintPanel
        header={t('Recommended anomalies')}
        bodyClassName={styles.list}
        onShown={() => analytics.overlayAnalytics.recommendedAnomaliesWidgetLoaded()}
      >
        {anomalies.map((anomaly, place) => (
          <div key={place} className={styles.row}>
            <AnomalyIconWithTooltip {...{ anomaly, gameSet }} />
            <span className={styles.name}>{anomaly.name}</span>
          </div>
        ))}
      </HintPanel>
    </PlacedWidget>
  );
}
