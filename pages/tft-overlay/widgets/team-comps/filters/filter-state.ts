import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { CompositionsTabType } from '@corvantile/game-tft/types/compositions';
import { useMemo, useState } from 'react';
import { CompositionsFilter, FilterByChampsMode, FilterByItemsMode } from '../choices';

type Compositions = readonly TeamComposition[];

/** What a list was asked for with. The filter's own choices may have moved on since. */
export interface FilterQuestion {
  compositionsFilter: CompositionsFilter;
  filterByChampsValue: readonly TftConnectedChampion[];
  filterByChampsMode: FilterByChampsMode;
  /** A component may be there several times. */
  filterByItemsValue: readonly TftGameItem[];
}

interface FilterState extends FilterQuestion {
  activeTab: CompositionsTabType;
  /** The tab that the last result was stored on. It narrows no other. */
  compositionsFilterByTab: CompositionsTabType | null;
  /** What the last result answers. */
  question: FilterQuestion | null;

  compsFilteredByChamps: Compositions | null;
  /** The result is in force. */
  isCompsFilterByChampsComplete: boolean;

  compsFilteredByItems: Compositions | null;
  isCompsFilterByItemsComplete: boolean;
  filterByItemsMode: FilterByItemsMode;
}

export interface TeamCompsFilter extends FilterState {
  change: (part: Partial<FilterState>) => void;
  /** Puts a result in force on the active tab, and clears the other filter. */
  setCompsFilteredByChamps: (result: Compositions) => void;
  setCompsFilteredByItems: (result: Compositions) => void;
  /** Nothing is chosen and no list narrowed any more. */
  clearChoices: () => void;
}

const NO_CHAMPIONS = { filterByChampsValue: [], isCompsFilterByChampsComplete: false };
const NO_ITEMS = { filterByItemsValue: [], isCompsFilterByItemsComplete: false };

const FIRST: FilterState = {
  activeTab: CompositionsTabType.MetaComps,
  compositionsFilter: CompositionsFilter.BY_ITEMS,
  compositionsFilterByTab: null,
  question: null,
  compsFilteredByChamps: null,
  filterByChampsMode: FilterByChampsMode.CARRY,
  compsFilteredByItems: null,
  filterByItemsMode: FilterByItemsMode.COMBINED,
  ...NO_CHAMPIONS,
  ...NO_ITEMS,
};

const questionOf = ({
  compositionsFilter,
  filterByChampsValue,
  filterByChampsMode,
  filterByItemsValue,
}: FilterQuestion): FilterQuestion => ({
  compositionsFilter,
  filterByChampsValue,
  filterByChampsMode,
  filterByItemsValue,
});

/** The list's tab and filters. The widget holds them, so that they outlast its hiding. */
export function useTeamCompsWidgetState(): TeamCompsFilter {
  const [state, setState] = useState(FIRST);
  const operations = useMemo(() => {
    const change = (part: Partial<FilterState>) => setState((old) => ({ ...old, ...part }));
    const store = (part: Partial<FilterState>) =>
      setState((old) => ({
        ...old,
        ...part,
        compositionsFilterByTab: old.activeTab,
        question: questionOf(old),
      }));
    return {
      change,
      setCompsFilteredByChamps: (result: Compositions) =>
        store({
          ...NO_ITEMS,
          compsFilteredByItems: null,
          compsFilteredByChamps: result,
          isCompsFilterByChampsComplete: true,
        }),
      setCompsFilteredByItems: (result: Compositions) =>
        store({
          ...NO_CHAMPIONS,
          compsFilteredByChamps: null,
          compsFilteredByItems: result,
          isCompsFilterByItemsComplete: true,
        }),
      clearChoices: () => change({ ...NO_CHAMPIONS, ...NO_ITEMS }),
    };
  }, []);
  return useMemo(() => ({ ...state, ...operations }), [state, operations]);
}

/** What a tab shows in place of its whole list, if anything. It comes from the filter in `compositionsFilter`. */
export function filterResultOn(tab: CompositionsTabType, state: FilterState): Compositions | null {
  if (state.compositionsFilterByTab !== tab) return null;
  if (state.compositionsFilter === CompositionsFilter.BY_CHAMPS && state.isCompsFilterByChampsComplete)
    return state.compsFilteredByChamps;
  if (state.compositionsFilter === CompositionsFilter.BY_ITEMS && state.isCompsFilterByItemsComplete)
    return state.compsFilteredByItems;
  return null;
}
