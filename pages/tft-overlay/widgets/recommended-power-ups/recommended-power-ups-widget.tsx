/*
 * Shows which power ups suit the champions of the selected composition, in a panel that folds down
 * to a single row. The outer component gathers settings, game set and composition from hooks and
 * decides whether there is anything to show. The inner one holds the folded state and passes the
 * same champions either to detailed entries or to the compact row. Showing and folding are both
 * reported to analytics.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import { isPowerUpsAvailableInSet } from '@corvantile/game-tft/rules/game-sets';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { useState } from 'react';
import type { TftOverlayTrackers } from '../../analytics/trackers';
import { getChampionsWithPowerUps, getPowerUpOverrideChampion } from '../../compositions/power-ups';
import { HintPanel } from '../../controls/hint-panel';
import { PowerUpsChampionsRow } from '../../entities/power-ups';
import { useStyleBesideAugmentCards } from '../../frame/augment-cards';
import { PlacedWidget } from '../../frame/widget-box';
import { useSelectedComposition, useTftGameSet } from '../../state/set-data';
import { useTftDefaultSettings } from '../../state/settings';
import { ChampionPowerUps } from './champion-power-ups';
import styles from './recommended-power-ups.module.css';

/**
 * Goes to the hook that works out the style beside the augment cards, so it has to agree with the
 * width the panel is really drawn at.
 */
const PANEL_WIDTH = 230;

export function RecommendedPowerUpsWidget({ analytics }: { analytics: TftOverlayTrackers }) {
  // Undefined as long as there are no default settings, which counts as switched off below.
  const isOn = useTftDefaultSettings()?.defaultPowerUpsVisibility;
  const gameSet = useTftGameSet();
  const composition = useSelectedComposition();
  const champions = getChampionsWithPowerUps(composition);
  const style = useStyleBesideAugmentCards(PANEL_WIDTH);
  // This return has to stay below the hooks, since React needs the same hooks in the same order at
  // each render. Returning null also unmounts the panel, so its folded state is lost and it opens
  // expanded the next time.
  if (!isOn || !gameSet || !isPowerUpsAvailableInSet(gameSet) || champions.length === 0) return null;
  return (
    <PlacedWidget widget="RECOMMENDED_POWER_UPS" style={style}>
      <RecommendedPowerUpsPanel
        championsWithPowerUps={champions}
        championWithOverridesSlug={getPowerUpOverrideChampion(composition?.id)}
        gameSet={gameSet}
        onShown={() => analytics.overlayAnalytics.recommendedPowerUpsWidgetLoaded()}
      />
    </PlacedWidget>
  );
}

interface PanelProps {
  championsWithPowerUps: readonly TftConnectedChampion[];
  /**
   * Undefined when the composition has no override champion; it reaches both the expanded and the
   * folded view through the rest props.
   */
  championWithOverridesSlug: string | undefined;
  gameSet: string;
  onShown: () => void;
}

function RecommendedPowerUpsPanel({ championsWithPowerUps, onShown, ...props }: PanelProps) {
  const [isExpanded, setIsExpanded] = useState(true);
  function toggle(): void {
    setIsExpanded(!isExpanded);
    // `isExpanded` still has the value from before the click here, because the setter takes effect
    // at the next render. True therefore means that the panel is just being folded.
    if (isExpanded) TftAnalytics.gameOverlay.powerUpsCollapsed();
    else TftAnalytics.gameOverlay.powerUpsExpanded();
  }
  return (
    <HintPanel
      header={
        <button type="button" aria-expanded={isExpanded} className={styles.toggle} onClick={toggle}>
          {t(isExpanded ? 'Recommended Power Ups' : 'Power Ups')}
          <Icon src={systemIcon('up-arrow')} alt={t('Expand icon')} size={12} className={styles.arrow} />
        </button>
      }
      headerClassName={styles.header}
      bodyClassName={styles.body}
      onShown={onShown}
    >
      {isExpanded ? (
        championsWithPowerUps.map((champion, place) => (
          <ChampionPowerUps key={place} champion={champion} {...props} />
        ))
      ) : (
        <PowerUpsChampionsRow championsWithPowerUps={championsWithPowerUps} {...props} />
      )}
    </HintPanel>
  );
}
