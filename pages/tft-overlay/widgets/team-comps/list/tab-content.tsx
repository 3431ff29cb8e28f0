/*
 * Picks the view for the active tab and gives it either its whole list or the filter's result.
 * `filterResultOn` decides whether a result applies to the tab; if so, the community and meta
 * views also get a summary and another page size. The statistics and own comps ignore the filter.
 * The meta view additionally gets a key and a memory for its scroll position, which the caller
 * owns so that it outlasts the view.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import {
  CompositionsTabType,
  GAME_OVERLAY_TEAM_COMPS_FILTER_RESULT_PAGINATION_SIZE,
  GAME_OVERLAY_TEAM_COMPS_PAGINATION_SIZE,
} from '@corvantile/game-tft/types/compositions';
import { useMemo } from 'react';
import type { CompositionMetrics } from '../../../compositions/stats';
import type { CardContext } from '../cards/list-cards';
import { filterResultOn, type TeamCompsFilter } from '../filters/filter-state';
import { FilterSummary } from '../filters/filter-summary';
import { MetaCompsView, type MetaListKey, type ScrollMemory } from './meta-comps-view';
import { CommunityCompsView, CompsStatsView, MyCompsView } from './paged-views';

type Compositions = readonly TeamComposition[];

interface Props {
  lists: {
    meta: Compositions;
    stats: Nullable<readonly CompositionMetrics[]>;
    community: Nullable<Compositions>;
    own: Nullable<Compositions>;
  };
  cards: CardContext;
  filter: TeamCompsFilter;
  scrollMemoryRef: ScrollMemory;
  onUpdateFilter: () => void;
  onClose: () => void;
}

export function TeamCompsTabContent({
  lists,
  cards,
  filter,
  scrollMemoryRef,
  onUpdateFilter,
  onClose,
}: Props) {
  // Called ahead of the switch whatever the tab is, because hooks must run in the same order at
  // each render.
  const listKey = useMetaListKey(filter);
  const result = filterResultOn(filter.activeTab, filter);
  // An empty result is still an array and so truthy: it keeps its summary and page size. Null
  // means that the tab isn't narrowed.
  const narrowed = {
    summary: result && filter.question && (
      <FilterSummary gameSet={cards.gameSet} question={filter.question} onUpdate={onUpdateFilter} />
    ),
    pageSize: result
      ? GAME_OVERLAY_TEAM_COMPS_FILTER_RESULT_PAGINATION_SIZE
      : GAME_OVERLAY_TEAM_COMPS_PAGINATION_SIZE,
  };
  switch (filter.activeTab) {
    case CompositionsTabType.CompsStats:
      return <CompsStatsView {...cards} records={lists.stats} onClose={onClose} />;
    case CompositionsTabType.CommunityComps:
      // `??` falls back to the whole list on null alone, so a result with no comps stays empty.
      return (
        <CommunityCompsView
          {...cards}
          {...narrowed}
          compositions={result ?? lists.community}
          onClose={onClose}
        />
      );
    case CompositionsTabType.MyComps:
      return <MyCompsView {...cards} compositions={lists.own} onClose={onClose} />;
    case CompositionsTabType.MetaComps:
      // This view scrolls instead of paging; `pageSize` just gives its cards a page number for the
      // analytics.
      return (
        <MetaCompsView
          {...cards}
          {...narrowed}
          compositions={result ?? lists.meta}
          listKey={listKey}
          scrollMemoryRef={scrollMemoryRef}
        />
      );
  }
}

/**
 * Lists what can change the meta list's content. The kind of filter is part of it, so a switch
 * from items to champions returns the list to the top even before there is a new result.
 */
function useMetaListKey({
  compositionsFilterByTab,
  compositionsFilter: kind,
  isCompsFilterByChampsComplete: isByChamps,
  isCompsFilterByItemsComplete: isByItems,
  compsFilteredByChamps: byChamps,
  compsFilteredByItems: byItems,
}: TeamCompsFilter): MetaListKey {
  const isMetaFilterTab = compositionsFilterByTab === CompositionsTabType.MetaComps;
  // The memo keeps one array while the values stand, so the scroll effect that depends on it
  // doesn't run at each render. After a remount the array is new, and the view compares it with
  // the remembered one value by value.
  return useMemo(
    () => [isMetaFilterTab, kind, isByChamps, isByItems, byChamps, byItems],
    [isMetaFilterTab, kind, isByChamps, isByItems, byChamps, byItems],
  );
}
