/*
 * Draws the champions of the selected composition as small cards in the bar and ticks off the ones
 * the player already has. The owned slugs come from a store at module level that is fed by the
 * live data service, and the exported hook gives other widgets the same list. The champions and
 * the tooltip renderers arrive as props.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { CompChampion } from '@corvantile/game-tft/rules/compositions/formation';
import { Icon } from '@corvantile/kit/images/icon';
import { useStore } from '@corvantile/kit/store/store';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import { cx } from '@corvantile/kit/theme/cx';
import { memo } from 'react';
import { bridge, followedStore } from '../../../state/bridge';
import type { CompTooltipRenderers } from '../tooltips/tooltip-renderers';
import styles from './bar.module.css';

const ownedSlugs = followedStore<string[]>({
  // Until the service answers, no champion counts as owned, so no card is ticked.
  first: () => [],
  getter: () => bridge().liveDataService.getOwnedChampionSlugs(),
  event: Event.TFT_OWNED_CHAMPIONS_CHANGED,
});

/** The champions on the player's board and bench. */
export const useTftOwnedChampionSlugs = () => useStore(ownedSlugs);

/** The bar has room for no more. */
const MAX_CHAMPIONS = 10;

interface Props {
  gameSet: string;
  champions: readonly CompChampion[];
  /**
   * The row is memoised by shallow comparison, so callers should pass the same object between
   * renders; a new one each time would redraw every card.
   */
  tooltips: CompTooltipRenderers;
}

/** Those that the player has are ticked off, so that the ones still to buy stand out. */
export const SelectedCompChampionsRow = memo(function SelectedCompChampionsRow({
  gameSet,
  champions,
  tooltips,
}: Props) {
  const owned = useTftOwnedChampionSlugs();
  // With 11 champions the last one is left out, as the list is cut from its end. The place serves
  // as key because a slug could occur twice.
  return (
    <div className={styles.champions}>
      {champions.slice(0, MAX_CHAMPIONS).map((champion, place) => {
        // Compared by slug alone: one copy is enough whatever its stars, and if a champion is
        // listed twice, both cards are ticked.
        const isOwned = owned.includes(champion.slug);
        return (
          <div key={place} className={styles.champion} data-champion={champion.slug}>
            <TftChampionCard
              {...{ gameSet, champion }}
              items={champion.carryItems}
              showRecommendedItemsOnIcon={false}
              imageSize={40}
              itemSize={15}
              tooltipPlacement="bottom"
              renderTooltip={tooltips.renderForChampion}
              renderItemTooltip={tooltips.renderForItem}
              classes={{ starRow: styles.stars }}
              className={cx(isOwned && styles.owned)}
            />
            {isOwned && (
              <span className={styles.check}>
                <Icon src={figmaIcon('ngf-system', 'check')} alt={t('Owned')} size={12} />
              </span>
            )}
          </div>
        );
      })}
    </div>
  );
});
