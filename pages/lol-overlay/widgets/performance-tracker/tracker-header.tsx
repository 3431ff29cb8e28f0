/*
 * Draws the header of the tracker: its title, the tier compared with, and the buttons that lead
 * from view to view. The view belongs to the parent, and a button merely asks for another through
 * onView. Settings leads from the metrics to the visibility list, the edit button from there to
 * the tiers, and close leads from either back to the metrics. None of these buttons is there
 * unless isEditable is set.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { SummonerTier } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { logoIcon, systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Picture } from '@corvantile/kit/images/picture';
import { PanelHeader } from '@corvantile/kit/panels/panel';
import { Tooltip } from '@corvantile/kit/tooltip/tooltip';
import { tooltipContentFn } from '@corvantile/kit/tooltip/tooltip-content';
import { memo } from 'react';
import type { PerformanceTrackerView } from './tracker-layout';
import styles from './performance-tracker.module.css';

interface Props {
  tier: SummonerTier;
  view: PerformanceTrackerView;
  isHorizontal: boolean;
  isEditable: boolean;
  onView: (view: PerformanceTrackerView) => void;
}

/**
 * The memo holds as long as onView stays the same function; the widget passes its state setter,
 * which React keeps stable.
 */
export const PerformanceTrackerHeader = memo(function PerformanceTrackerHeader(props: Props) {
  const { tier, view, isHorizontal, isEditable, onView } = props;
  const canEditTier = isEditable && view === 'VISIBILITY_SETTINGS';
  // Built once and put in one of two places: into the title row when horizontal, below it when
  // vertical. In the vertical header the edit button takes the place of the "Tier Avg" words; the
  // horizontal one has both.
  const caption = (
    <div className={styles.caption}>
      {t('vs')}
      <RankIcon tier={tier} size={16} />
      <span className={styles.tierName}>{tier.toLowerCase()}</span>
      {(isHorizontal || !canEditTier) && <span>({t('Tier Avg')})</span>}
      {canEditTier && (
        <HeaderButton icon="edit" label="Change Tier Avg" onClick={() => onView('TIER_CHOOSING')} />
      )}
    </div>
  );
  return (
    <PanelHeader className={styles.header}>
      <div className={styles.titleRow}>
        <Picture src={logoIcon()} alt="Corvantile" size={16} isCutOut />
        <span className="ellipsis">{t(isHorizontal ? 'Corvantile tracker' : 'Corvantile')}</span>
        {isHorizontal && caption}
        {isEditable &&
          (view === 'MAIN' ? (
            <HeaderButton icon="settings" label="Settings" onClick={() => onView('VISIBILITY_SETTINGS')} />
          ) : (
            <HeaderButton icon="16-close" label="Close" onClick={() => onView('MAIN')} />
          ))}
      </div>
      {!isHorizontal && view !== 'TIER_CHOOSING' && caption}
    </PanelHeader>
  );
});

/**
 * The label is translated here, so callers pass the untranslated text. It also names the button,
 * whose icon gets no alt text.
 */
function HeaderButton({ icon, label, onClick }: { icon: string; label: string; onClick: () => void }) {
  return (
    <Tooltip tooltipFn={tooltipContentFn(t(label))}>
      <button type="button" aria-label={t(label)} className={styles.headerButton} onClick={onClick}>
        <Icon src={systemIcon(icon)} />
      </button>
    </Tooltip>
  );
}

export function RankIcon({ tier, size }: { tier: SummonerTier; size: number }) {
  return <Picture src={figmaIcon('rank', `${tier.toLowerCase()}-rank`)} alt={tier} size={size} isCutOut />;
}
