/*
 * Lets the user switch between filtering compositions by items and by champions, and mounts the
 * panel for the chosen kind. The kind is kept in the filter state passed in from above, not here.
 * A panel appears only once there are compositions and the static set data it needs; until then
 * the tabs stand alone.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { Tab, Tabs } from '@corvantile/kit/controls/tabs';
import { useMemo } from 'react';
import { sortBasicAndAdvancedItems } from '../../../entities/sorting';
import { useTftStaticData } from '../../../state/set-data';
import { CompositionsFilter } from '../choices';
import { FilterByChampionsPanel } from './filter-by-champions';
import { FilterByItemsPanel } from './filter-by-items';
import type { FilterProps } from './filter-frame';
import styles from './filters.module.css';

/**
 * Loosens one prop: the list may be null here, while the panels below require a real one.
 */
type Props = Omit<FilterProps, 'compositions'> & { compositions: Nullable<FilterProps['compositions']> };

export function CompositionsFilterPanel({ compositions, ...props }: Props) {
  const { compositionsFilter, change } = props.filter;
  return (
    <div className={styles.panel}>
      <Tabs
        variant="page"
        value={compositionsFilter}
        onChange={(kind) => change({ compositionsFilter: kind })}
      >
        <Tab value={CompositionsFilter.BY_ITEMS} label={t('By Items')} />
        <Tab value={CompositionsFilter.BY_CHAMPS} label={t('By Champions')} />
      </Tabs>
      {!!compositions?.length && <ChosenFilter compositions={compositions} {...props} />}
    </div>
  );
}

/**
 * Mounted only with a non-empty list. Changing the kind swaps one panel for another, which also
 * fires their reports of closing and opening.
 */
function ChosenFilter(props: FilterProps) {
  const data = useTftStaticData();
  // Sorting is repeated only when the data object changes, not on each click in a grid.
  const { basicGameItemsSorted: basic, advancedGameItemsSorted: combined } = useMemo(
    () => sortBasicAndAdvancedItems(data?.basicGameItems, data?.advancedGameItems),
    [data],
  );
  const kind = props.filter.compositionsFilter;
  if (kind === CompositionsFilter.BY_CHAMPS && data?.connectedChampionsWithoutHidden?.length)
    return <FilterByChampionsPanel {...props} champions={data.connectedChampionsWithoutHidden} />;
  // All three lists are needed: the whole one to find carry items, the sorted ones to fill the
  // grid in either mode.
  if (kind === CompositionsFilter.BY_ITEMS && data?.gameItems?.length && basic && combined)
    return (
      <FilterByItemsPanel
        {...props}
        gameItems={data.gameItems}
        basicGameItems={basic}
        combinedGameItems={combined}
      />
    );
  return null;
}
