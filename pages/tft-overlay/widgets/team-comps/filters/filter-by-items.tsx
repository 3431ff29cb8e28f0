/*
 * Lets the user describe the items they hold and finds compositions whose carries can use them.
 * The pool in the shared filter state holds either combined items or basic components, depending
 * on the mode. In both cases it is turned into a set of combined item slugs, against which
 * compositions are counted and ranked. The frame shows the matches and returns them on apply, when
 * they are stored and the panel closes.
 */
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { useEffect, useMemo } from 'react';
import { FilterByItemsMode, getTeamCompSectionTitle } from '../choices';
import { ChoiceGrid, ItemIcon } from './choice-grid';
import { FilterFrame, type FilterProps } from './filter-frame';
import { ItemPoolSuggestions } from './item-pool-suggestions';
import {
  countMatchedCarryItems,
  getCarryCombinedItems,
  isBuildableFromPool,
  rankFilteredCompositions,
  slugsOf,
  toggled,
} from './matching';
import styles from './filters.module.css';

const WIDGET = 'TFT Team comps Filter By Items';
const { gameOverlay: report } = TftAnalytics;

const TEXTS = {
  hint: 'Use {{leftClick}} to add or remove an item from your Item Pool.',
  found: 'Based on your Item Pool, we found {{compCount}} for you.',
  deselect: 'Deselect an item',
};

type Items = readonly TftGameItem[];

interface Props extends FilterProps {
  /**
   * The whole list, from which the carries' items are taken; the next two fill the grid.
   */
  gameItems: Items;
  basicGameItems: Items;
  combinedGameItems: Items;
}

export function FilterByItemsPanel(props: Props) {
  const { gameSet, gameItems, compositions, filter, onClose } = props;
  const { activeTab, filterByItemsValue: pool } = filter;
  const isBasic = filter.filterByItemsMode === FilterByItemsMode.BASIC;
  const section = getTeamCompSectionTitle(activeTab);
  const carryItems = useMemo(() => getCarryCombinedItems(gameItems, compositions), [gameItems, compositions]);
  // Combined items count as they are, whereas basic ones are first turned into the carry items
  // that can be built from them. If two components in the pool build one carry item, wanted holds
  // that item's slug and not the components'.
  const wanted = slugsOf(isBasic ? carryItems.filter((item) => isBuildableFromPool(item, pool)) : pool);
  const countOf = (comp: TeamComposition) => countMatchedCarryItems(comp, wanted);

  useEffect(() => {
    report.filterByItemsOpened(section);
    return () => report.filterByItemsClosed(section);
  }, [section]);

  // Receives the finished pool from the caller, because adding and removing work differently in
  // each mode. The clicked item is passed separately for the report.
  function changePool(clicked: TftGameItem, filterByItemsValue: Items): void {
    filter.change({ filterByItemsValue });
    report.filterByItemsItemSelected(WIDGET, clicked.slug, section);
  }

  // The pool is emptied in the same change, since basic and combined items must not be mixed in
  // it.
  function switchMode(isOn: boolean): void {
    const filterByItemsMode = isOn ? FilterByItemsMode.BASIC : FilterByItemsMode.COMBINED;
    filter.change({ filterByItemsMode, filterByItemsValue: [] });
    report.filterByItemsModeChanged(WIDGET, filterByItemsMode, section);
  }

  function apply(matches: readonly TeamComposition[]): void {
    filter.setCompsFilteredByItems(matches);
    // Reports the pool itself, not the set derived from it, so in basic mode these are components
    // and may repeat.
    const [slugs, keys] = [pool.map(({ slug }) => slug), matches.map(({ key }) => key)];
    report.filterByItemsGetRecommendationClicked(WIDGET, slugs, keys, section);
    onClose();
  }

  function reset(): void {
    filter.setCompsFilteredByItems([]);
    filter.clearChoices();
    report.filterByItemsReset(WIDGET, section);
  }

  function close(): void {
    // Only an empty pool resets the flag; otherwise closing leaves the filter untouched.
    if (pool.length === 0) filter.change({ isCompsFilterByItemsComplete: false });
    onClose();
  }

  // In basic mode a click appends, so two clicks on one item put it in the pool twice, and the
  // grid marks nothing as chosen. Removal goes by place through the suggestions: taking place 1
  // from [a, a, b] leaves [a, b]. toSpliced returns a copy, so the pool held in the filter is not
  // altered. In combined mode a second click on the same item toggles it.
  return (
    <FilterFrame
      title="Indicate Your Items"
      mode={{ offLabel: 'Combined Items', onLabel: 'Basic Items', isOn: isBasic, onChange: switchMode }}
      matches={pool.length > 0 ? rankFilteredCompositions(compositions, activeTab, countOf) : null}
      texts={TEXTS}
      onApply={apply}
      onReset={reset}
      onClose={close}
    >
      <ChoiceGrid
        records={isBasic ? props.basicGameItems : props.combinedGameItems}
        chosen={isBasic ? undefined : wanted}
        iconOf={(item) => <ItemIcon gameSet={gameSet} item={item} size={30} />}
        onClick={(item) => changePool(item, isBasic ? [...pool, item] : toggled(pool, item))}
        className={styles.items}
      />
      {isBasic && pool.length > 0 && (
        <ItemPoolSuggestions
          {...{ gameSet, pool, carryItems }}
          onItemPoolClick={(item, place) => changePool(item, pool.toSpliced(place, 1))}
        />
      )}
    </FilterFrame>
  );
}
