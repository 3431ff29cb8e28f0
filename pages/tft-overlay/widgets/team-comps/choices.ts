// The tabs and modes that the player can choose between, and what the analytics call them.

import { ButtonDetailsSlug } from '@corvantile/corv-shared/common/types/analytics.types';
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { CompositionsTabType } from '@corvantile/game-tft/types/compositions';

/**
 * An object and a type share this name, as with the pairs below: the object gives the values at
 * run time, the type is the union of its strings. `as const` is needed for that, since without it
 * the type would widen to `string`.
 */
export const GamePlanTab = { EarlyGame: 'early-game', MidGame: 'mid-game', LateGame: 'late-game' } as const;
export type GamePlanTab = EnumValue<typeof GamePlanTab>;

/**
 * `NONE` is a value of its own, so the state without a filter needs no `null`.
 */
export const CompositionsFilter = { NONE: 'none', BY_CHAMPS: 'by-champs', BY_ITEMS: 'by-items' } as const;
export type CompositionsFilter = EnumValue<typeof CompositionsFilter>;

/** A carry is a champion that holds its team's items. */
export const FilterByChampsMode = { CARRY: 'carry', REGULAR: 'all-champions' } as const;
export type FilterByChampsMode = EnumValue<typeof FilterByChampsMode>;

/**
 * The values differ from those of `FilterByChampsMode`, so a mode of one filter does not pass the
 * type check for the other.
 */
export const FilterByItemsMode = { BASIC: 'basic-items', COMBINED: 'combined-items' } as const;
export type FilterByItemsMode = EnumValue<typeof FilterByItemsMode>;

export const RecommendationsTab = { ByChampions: 'by-champions', ByAugments: 'by-augments' } as const;
export type RecommendationsTab = EnumValue<typeof RecommendationsTab>;

/**
 * `Record` demands a label for each tab, so adding a tab without one does not compile.
 */
export const RECOMMENDATIONS_TAB_LABELS: Record<RecommendationsTab, string> = {
  [RecommendationsTab.ByChampions]: 'By champions',
  [RecommendationsTab.ByAugments]: 'By augments',
};

/** From where the recommendations were asked for. */
export interface RecommendationEntry {
  entryPoint: string;
  detailsSlug: string;
}

/**
 * Keeps a tab's section title and its analytics names together. As the key is the whole
 * `CompositionsTabType`, a new tab has to get an entry here before the code compiles, and the two
 * lookups below need no fallback.
 */
const TAB_NAMES: Record<CompositionsTabType, RecommendationEntry & { section: string }> = {
  [CompositionsTabType.MetaComps]: {
    section: 'Meta comps',
    entryPoint: 'Meta tab',
    detailsSlug: ButtonDetailsSlug.TftRecommendCompOverlayMetaBtn,
  },
  [CompositionsTabType.CompsStats]: {
    section: 'Comps stats',
    entryPoint: 'Comps stats tab',
    detailsSlug: ButtonDetailsSlug.TftRecommendCompOverlayCompsStatsBtn,
  },
  [CompositionsTabType.CommunityComps]: {
    section: 'Community comps',
    entryPoint: 'Community tab',
    detailsSlug: ButtonDetailsSlug.TftRecommendCompOverlayCommunityBtn,
  },
  [CompositionsTabType.MyComps]: {
    section: 'My comps',
    entryPoint: 'My comps tab',
    detailsSlug: ButtonDetailsSlug.TftRecommendCompOverlayMyCompsBtn,
  },
};

/**
 * Throws for a value that is not in the table, so a tab read from outside has to be checked
 * before.
 */
export const getTeamCompSectionTitle = (tab: CompositionsTabType) => TAB_NAMES[tab].section;

/**
 * Picks the two fields so that `section` does not travel along. Each call returns a new object, so
 * a caller that changes it leaves the table as it is. Meta comps, for example, give 'Meta tab'
 * with the slug of the meta button.
 */
export function getRecommendationEntry(tab: CompositionsTabType): RecommendationEntry {
  const { entryPoint, detailsSlug } = TAB_NAMES[tab];
  return { entryPoint, detailsSlug };
}
