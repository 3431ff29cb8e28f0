/*
 * Joins the items on offer with the recommendations for them and yields the cards to draw. The
 * result may be shorter than the offer, so each card keeps the slot number by which its place is
 * found again.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { TftItemShopItem } from '@corvantile/game-tft/live-data/records';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TftRecommendedChampionsPerItemEntry } from '@corvantile/game-tft/rules/items/recommended-champions';

export interface ItemShopCard {
  slotNumber: number;
  title: string;
  avgPlacement: number;
  tier: string;
  champions: (TftConnectedChampion & { isOnBoard: boolean })[];
}

/** An item that lacks a tier or an average placement gets no card. */
export function mapItemShopCards(
  items: readonly TftItemShopItem[],
  recommended: Nullable<readonly TftRecommendedChampionsPerItemEntry[]>,
  boardSlugs: readonly string[],
): ItemShopCard[] {
  return items.flatMap(({ slotNumber, name }) => {
    // With several entries for one item the last wins. The check of `name` keeps a nameless item
    // from matching an entry that has no `riotapiV2` either.
    const entry = recommended?.findLast(({ item }) => !!name && item.riotapiV2 === name);
    if (!entry) return [];
    const { name: title, avgPlacement } = entry.item;
    // The tier from the metrics goes before the item's general one: 'S' over 'C' gives 'S'.
    const tier = entry.item.metricsTier ?? entry.item.tier;
    if (!tier || typeof avgPlacement !== 'number') return [];
    // Champions missing from the board stay in the list and are only marked.
    const champions = entry.champions.map((champion) => ({
      ...champion,
      isOnBoard: boardSlugs.includes(champion.slug),
    }));
    return { slotNumber, title, avgPlacement, tier, champions };
  });
}
