/*
 * Binds a game set, an items index and a composition's lookups into functions that take a
 * champion, slot or item and return its tooltip. `useCompTooltipRenderers` builds the index and
 * the champion map from the static data and shares them between the chosen composition and any
 * other. Each champion renderer picks the recommended items its own way, then all meet in
 * `render`, which adds the alternative and best items.
 */
import type { CompBuilderSlot } from '@corvantile/game-tft/rules/compositions/board';
import type { ChampionRecord, ItemRef } from '@corvantile/kit/tft/records';
import { type ReactNode, useCallback, useMemo } from 'react';
import { useTftStaticData } from '../../../state/set-data';
import type { GetChampionTooltips } from '../cards/comp-tooltips';
import {
  buildChampionItemSections,
  buildChampionLookups,
  type ChampionLookups,
  type CompCarries,
  type ItemList,
} from './champion-items';
import { ChampionTooltipContent } from './champion-tooltip';
import { ItemTooltipContent } from './item-tooltip';
import { buildItemsIndex, type ItemsIndex } from './items-index';

type Champion = Pick<ChampionRecord, 'name' | 'cost'> & { slug: string; carryItems?: ItemList };

/** The tooltips of one composition. They differ in where a champion's recommended items come from. */
export interface CompTooltipRenderers {
  /** Its own, else those that the composition gives it. */
  renderForChampion: (champion: Champion) => ReactNode;
  /** Always the composition's: its own are the alternative ones. */
  renderForAlternativeChampion: (champion: Champion) => ReactNode;
  /** Those on this slot, which in the early game are not the final ones. */
  renderForSlot: (slot: Pick<CompBuilderSlot, 'champion' | 'items'>) => ReactNode;
  renderForItem: (item: ItemRef) => ReactNode;
}

/**
 * Needs no composition, so it also serves places that show items alone.
 */
export function createItemTooltipRenderer(gameSet: string, itemsIndex: ItemsIndex) {
  return ({ slug, name }: ItemRef) => <ItemTooltipContent {...{ gameSet, itemsIndex, slug, name }} />;
}

export function createCompTooltipRenderers(
  gameSet: string,
  itemsIndex: ItemsIndex,
  { championsBySlug, carryItemsBySlug, alternativeItemsBySlug }: ChampionLookups,
): CompTooltipRenderers {
  // A champion missing from the set has no record and no best items; its own `name` and `cost` are
  // then what the tooltip shows.
  function render({ slug, name, cost }: Champion, recommended: ItemList) {
    const champion = championsBySlug.get(slug);
    const alternative = alternativeItemsBySlug.get(slug);
    const sections = buildChampionItemSections({
      recommended,
      alternative,
      best: champion?.recommendedItems,
    });
    return <ChampionTooltipContent {...{ gameSet, itemsIndex, slug, name, cost, champion, sections }} />;
  }
  return {
    // An empty `carryItems` counts as none, so the composition's items step in for it as they do
    // for a missing list.
    renderForChampion: (champion) =>
      render(
        champion,
        champion.carryItems?.length ? champion.carryItems : carryItemsBySlug.get(champion.slug),
      ),
    renderForAlternativeChampion: (champion) => render(champion, carryItemsBySlug.get(champion.slug)),
    // A slot without a champion draws nothing. One without items doesn't borrow the composition's:
    // a champion whose final item is bow shows its alternative items there, or else its best ones.
    renderForSlot: ({ champion, items }) => champion && render(champion, items),
    renderForItem: createItemTooltipRenderer(gameSet, itemsIndex),
  };
}

/** The tooltips of the chosen composition, and a way to those of any other. Both keep their identity. */
export function useCompTooltipRenderers(
  gameSet: string,
  { compChampions, championsWithAlternativeItems }: CompCarries,
): { selected: CompTooltipRenderers; getChampionTooltips: GetChampionTooltips } {
  const staticData = useTftStaticData();
  // Indexing all items and champions is the costly part, so it is redone when the set or the
  // static data changes. Another composition then adds just its own two lookups.
  const renderersOf = useMemo(() => {
    const itemsIndex = buildItemsIndex(staticData?.gameItems ?? []);
    const championsBySlug = new Map(staticData?.connectedChampions?.map((entry) => [entry.slug, entry]));
    return (comp: CompCarries) =>
      createCompTooltipRenderers(gameSet, itemsIndex, buildChampionLookups(championsBySlug, comp));
  }, [gameSet, staticData]);
  // Depends on the two lists and not on the object that holds them, so a caller may pass a fresh
  // object on each render without rebuilding the renderers.
  const selected = useMemo(
    () => renderersOf({ compChampions, championsWithAlternativeItems }),
    [renderersOf, compChampions, championsWithAlternativeItems],
  );
  // The function is stable, but its results aren't cached: each call builds new renderers for the
  // given composition.
  const getChampionTooltips = useCallback<GetChampionTooltips>(
    (comp) => {
      const { renderForChampion, renderForItem } = renderersOf(comp);
      return { renderChampionTooltip: renderForChampion, renderItemTooltip: renderForItem };
    },
    [renderersOf],
  );
  return { selected, getChampionTooltips };
}
