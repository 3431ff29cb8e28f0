/*
 * Shows the item cheat sheet: a column of basic components, and beside it the recipes of the
 * selected one or a hint to select one. The outer widget decides whether there is enough data to
 * draw, and the panel handles selection and analytics. The selection is no local state: a click
 * writes it to the settings service, and the panel follows the setting it reads back.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { TftItemIcon } from '@corvantile/kit/tft/item-icon';
import { useEffect } from 'react';
import { EmptyStateMessage, HandIcon } from '../../controls/empty-state-message';
import { PanelWithHeader } from '../../controls/panel-with-header';
import { filterItemsWithoutCategory } from '../../entities/sorting';
import { useMenuPanelStyle } from '../../frame/augment-cards';
import { PlacedWidget } from '../../frame/widget-box';
import { bridge } from '../../state/bridge';
import { useTftGameSet, useTftStaticData } from '../../state/set-data';
import { useIsShown, useTftOverlayCommonSettings } from '../../state/settings';
import { ItemRecipesView } from './item-recipes-view';
import styles from './items-cheat-sheet.module.css';

/**
 * All hooks run before the early return, as React needs the same hooks in each render. Nothing is
 * drawn while the panel is switched off, or until the set, its champions and at least one
 * component are there.
 */
export function ItemsCheatSheetWidget() {
  const isShown = useIsShown('isItemsCheatSheetPanelShown');
  const gameSet = useTftGameSet();
  const staticData = useTftStaticData();
  const style = useMenuPanelStyle();
  const components = filterItemsWithoutCategory(staticData?.basicGameItems);
  if (!isShown || !gameSet || !staticData?.connectedChampionsWithoutHidden?.length || !components?.length)
    return null;
  return (
    <PlacedWidget widget="ITEMS_CHEAT_SHEET" style={style}>
      <ItemsCheatSheetPanel
        gameSet={gameSet}
        components={components}
        gameItems={staticData.gameItems ?? []}
      />
    </PlacedWidget>
  );
}

interface PanelProps {
  gameSet: string;
  components: readonly TftGameItem[];
  gameItems: readonly TftGameItem[];
}

function ItemsCheatSheetPanel({ gameSet, components, gameItems }: PanelProps) {
  const { settingsService } = bridge();
  const selectedSlug = useTftOverlayCommonSettings('lastSelectedItemSlug');
  // The stored slug may belong to no item of this set. Then nothing is selected, and the hint
  // stands in place of the recipes.
  const selected = gameItems.find((item) => item.slug === selectedSlug);
  // The widget mounts this panel only while it is shown, so mounting counts as opening and the
  // cleanup as closing. Moved up into the widget, the effect would run even with the sheet hidden.
  useEffect(() => {
    TftAnalytics.gameOverlay.itemsCheatSheetOpened();
    return () => TftAnalytics.gameOverlay.itemsCheatSheetClosed();
  }, []);
  // The key on ItemRecipesView mounts it afresh for another component, so no details of a row from
  // the previous one remain.
  return (
    <PanelWithHeader
      caption={t('Items cheat sheet')}
      onClose={() => void settingsService.setIsItemsCheatSheetPanelShown(false)}
      bodyClassName={styles.columns}
    >
      <div className={styles.components}>
        {components.map(({ slug, name }) => (
          <button
            key={slug}
            type="button"
            className={styles.component}
            aria-pressed={slug === selected?.slug}
            onClick={() => void settingsService.setLastSelectedItem({ slug })}
          >
            <TftItemIcon gameSet={gameSet} slug={slug} name={name} size={26} />
          </button>
        ))}
      </div>
      {selected ? (
        <ItemRecipesView key={selected.slug} gameSet={gameSet} gameItems={gameItems} component={selected} />
      ) : (
        <EmptyStateMessage
          icon={<HandIcon />}
          text={t('Select an item on the left to see the recipes')}
          className={styles.hint}
        />
      )}
    </PanelWithHeader>
  );
}
