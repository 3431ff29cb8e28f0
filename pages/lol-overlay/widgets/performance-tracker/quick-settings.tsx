/*
 * Offers the two views in which the tracker is set up in place: one switches single metrics on and
 * off, the other picks the tier to compare with. Neither keeps a choice of its own. A click is
 * sent over the overlay's bridge, and what looks pressed is read from the props, so a change shows
 * only once the parent passes new data down.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { LolAnalytics } from '@corvantile/game-lol/analytics/lol-analytics';
import type { SummonerTier } from '@corvantile/game-lol/api/dynamic/enums.generated';
import {
  getPerformanceTrackerTexts,
  PerformanceTrackerVsTierList,
  PerformanceTrackerVsTierListReversed,
} from '@corvantile/game-lol/overlay/performance-tracker';
import type { PerformanceTracker } from '@corvantile/game-lol/overlay/widget-data';
import { TrackerLayoutSetting } from '@corvantile/game-lol/types/desktop/settings.types';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Tooltip } from '@corvantile/kit/tooltip/tooltip';
import { tooltipContentFn } from '@corvantile/kit/tooltip/tooltip-content';
import { useEffect } from 'react';
import { getLolOverlayGameBridge as bridge } from '../../state/bridge';
import { RankIcon } from './tracker-header';
import styles from './performance-tracker.module.css';

/**
 * Expects all metrics, hidden ones included, since each entry is the switch for its own metric.
 */
export function VisibilityList({ metrics }: { metrics: PerformanceTracker[] }) {
  // The empty dependency list ties the report to the mounting of the list, so switching a metric
  // does not count as another display.
  useEffect(() => LolAnalytics.gameOverlay.overlayPerfTrackerQuickSettingsDisplayed(), []);
  return (
    <div className={styles.cells}>
      {metrics.map(({ slug, isVisible }) => {
        // Entries use the texts of the vertical layout even when the card is horizontal.
        const texts = getPerformanceTrackerTexts(slug, TrackerLayoutSetting.VERTICAL);
        return (
          <button
            key={slug}
            type="button"
            aria-pressed={isVisible}
            className={styles.entry}
            onClick={() => void bridge().togglePerformanceTrackerVisibility(slug)}
          >
            <span className={styles.entryTitle}>{texts?.title}</span>
            <Tooltip tooltipFn={tooltipContentFn(t('Show / Hide Metric'))}>
              <Icon src={systemIcon(isVisible ? '16-view-eye' : '16-hide-eye')} alt="Visibility settings" />
            </Tooltip>
            <span className={styles.description}>{texts?.description}</span>
          </button>
        );
      })}
    </div>
  );
}

interface TierChooserProps {
  chosen: SummonerTier;
  isHorizontal: boolean;
  onBack: () => void;
}

/**
 * Picking a tier does not leave this view; only the button in the footer calls onBack.
 */
export function TierChooser({ chosen, isHorizontal, onBack }: TierChooserProps) {
  // The row takes the tiers in the order of the list, the column takes them the other way round.
  // In the row a button holds just the rank icon, whose alt text names the tier; in the column it
  // holds a full TierRow.
  const tiers = isHorizontal ? PerformanceTrackerVsTierList : PerformanceTrackerVsTierListReversed;
  return (
    <>
      <div className={styles.tiers}>
        {tiers.map((tier) => (
          <button
            key={tier}
            type="button"
            name={tier}
            aria-pressed={tier === chosen}
            className={styles.tier}
            onClick={() => void bridge().setPerformanceTrackerTier(tier)}
          >
            {isHorizontal ? (
              <RankIcon tier={tier} size={32} />
            ) : (
              <TierRow tier={tier} isChosen={tier === chosen} />
            )}
          </button>
        ))}
      </div>
      <footer className={styles.chooserFooter}>
        {isHorizontal && <span className="ellipsis">{t('Select tier avg to track against')}</span>}
        <button type="button" className={styles.back} onClick={onBack}>
          {t('Back to metrics')}
        </button>
      </footer>
    </>
  );
}

/**
 * The check mark exists only in the column; in the row the chosen tier is told by aria-pressed
 * alone.
 */
function TierRow({ tier, isChosen }: { tier: SummonerTier; isChosen: boolean }) {
  return (
    <>
      <span className={styles.versus}>{t('vs')}</span>
      <RankIcon tier={tier} size={20} />
      <span className={styles.tierLabel}>{t(tier.toLowerCase())}</span>
      {isChosen && <Icon src={systemIcon('check')} alt="check" color="var(--general-gold-200)" />}
    </>
  );
}
