/*
 * Shows which items suit the champions of the selected composition: the carries in the main panel,
 * and on request the first champions of the whole composition in a panel at its side. The outer
 * widget decides on visibility and position, and the inner panel holds the fold state and reports
 * to analytics. Closing goes through the settings service, and the widget disappears once the
 * visibility flag follows.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import { noDuplicatesChampions } from '@corvantile/game-tft/rules/champions';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { cx } from '@corvantile/kit/theme/cx';
import { useEffect, useState } from 'react';
import { EmptyStateMessage, HandIcon } from '../../controls/empty-state-message';
import { PanelWithHeader } from '../../controls/panel-with-header';
import { useMenuPanelStyle } from '../../frame/augment-cards';
import { PlacedWidget } from '../../frame/widget-box';
import { bridge } from '../../state/bridge';
import { useOnAugmentOffer } from '../../state/match';
import { useSelectedChampions } from '../../state/selected-champions';
import { useTftGameSet } from '../../state/set-data';
import { useIsShown } from '../../state/settings';
import { ChampionItemsRow } from './champion-items-row';
import styles from './recommended-items.module.css';

/** Three rows of three. */
const MAX_AGNOSTIC_CHAMPIONS = 9;

export function RecommendedItemsWidget() {
  const isShown = useIsShown('isRecommendedItemsPanelShown');
  const gameSet = useTftGameSet();
  const style = useMenuPanelStyle();
  // Returning null unmounts the inner panel, which sends its closing report and forgets the fold
  // state, so the side panel is folded again at the next opening.
  if (!isShown || !gameSet) return null;
  return (
    <PlacedWidget
      widget="RECOMMENDED_ITEMS"
      // What it opens at its side has no controls, and may lie under the list of compositions.
      style={{ ...style, zIndex: 0 }}
    >
      <RecommendedItemsPanel gameSet={gameSet} />
    </PlacedWidget>
  );
}

/**
 * Kept apart from the widget so that its effect and its state live exactly as long as the panel is
 * on the screen.
 */
function RecommendedItemsPanel({ gameSet }: { gameSet: string }) {
  const { slug, name, carryChampions, compChampions } = useSelectedChampions();
  const [isOpen, setIsOpen] = useState(false);
  // A new slug or name runs the cleanup and then the effect, so switching compositions is reported
  // as one closing and one opening. Without a composition the opening is reported with empty
  // strings.
  useEffect(() => {
    TftAnalytics.gameOverlay.itemsRecommendationOpened(slug ?? '', name ?? '');
    return () => TftAnalytics.gameOverlay.itemsRecommendationClosed();
  }, [slug, name]);
  // Only the side panel folds when augments are offered; the main panel stays.
  useOnAugmentOffer(() => setIsOpen(false));
  // A slug alone is not enough: with no champions there would be nothing to list, and the hint is
  // shown instead.
  const hasComposition = !!slug && !!compChampions?.length;
  // Duplicates are removed because the slugs serve as keys, and this happens before the cut to
  // nine. From ulla, ulla, a to j the side panel gets ulla and a to h; cutting first would leave
  // only eight different champions. The two lists also read different fields, `carryItems` for the
  // carries and `recommendedItems` at the side.
  return (
    <PanelWithHeader
      caption={t('Recommended items')}
      onClose={() => void bridge().settingsService.setIsRecommendedItemsPanelShown(false)}
      className={cx(hasComposition && isOpen && styles.joined)}
      bodyClassName={styles.body}
    >
      {hasComposition ? (
        <>
          <div className={styles.carries}>
            {noDuplicatesChampions(carryChampions)?.map((champion) => (
              <ChampionItemsRow key={champion.slug} {...{ gameSet, champion }} items={champion.carryItems} />
            ))}
          </div>
          <button
            type="button"
            className={styles.more}
            aria-expanded={isOpen}
            onClick={() => setIsOpen(!isOpen)}
          >
            {t(isOpen ? 'Show less items' : 'Show more items')}
            <Icon src={systemIcon('down-arrow')} alt={t('Show')} size={12} />
          </button>
          {isOpen && (
            <aside className={styles.side}>
              <div className={styles.agnostic}>
                {noDuplicatesChampions(compChampions)
                  ?.slice(0, MAX_AGNOSTIC_CHAMPIONS)
                  .map((champion) => (
                    <ChampionItemsRow
                      key={champion.slug}
                      {...{ gameSet, champion }}
                      items={champion.recommendedItems}
                    />
                  ))}
              </div>
              <p className={styles.note}>{t('* Composition agnostic items for the champions')}</p>
            </aside>
          )}
        </>
      ) : (
        <EmptyStateMessage
          icon={<HandIcon />}
          text={t('Select a team comp to receive item recommendations.')}
        />
      )}
    </PanelWithHeader>
  );
}
