// A set's compositions and item statistics, joined with its content.

import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import type { Received } from '@corvantile/framework/bridge/remote';
import type { Dict } from '@corvantile/game-lol/rules/content';
import type { TftOverlayDynamicDataQuery } from '../api/dynamic/operations.generated';
import {
  enrichTeamComposition,
  type RawComposition,
  type TeamComposition,
} from '../rules/compositions/team-composition';
import {
  connectRecommendedChampionsPerItem,
  type RawItemMetrics,
  type RawTopChampions,
  type TftRecommendedChampionsPerItemEntry,
} from '../rules/items/recommended-champions';
import { findersOf, type TftStaticData } from './static-data';

/** As the backend sends it. */
export interface TftRawDynamicData {
  metaCompositions: readonly RawComposition[] | null;
  communityCompositions: readonly RawComposition[] | null;
  myCompositions: readonly RawComposition[] | null;
  recommendedChampionsPerItem: readonly RawTopChampions[] | null;
  metricsItems: readonly RawItemMetrics[] | null;
}

/** Never changed: each load or reload makes a new one. */
export interface TftDynamicData {
  /** The editors' own, the best tier first. */
  metaCompositions?: TeamComposition[] | null;
  communityCompositions?: TeamComposition[] | null;
  myCompositions?: TeamComposition[] | null;
  /** Where several have one slug, the user's own is listed, else the community's. */
  compositionsDictBySlug?: Dict<TeamComposition> | null;
  recommendedChampionsPerItem?: TftRecommendedChampionsPerItemEntry[] | null;
}

export const NO_DYNAMIC_DATA: TftDynamicData = {
  metaCompositions: null,
  communityCompositions: null,
  myCompositions: null,
  compositionsDictBySlug: null,
  recommendedChampionsPerItem: null,
};

export function rawDynamicDataOf({ tft }: Received<TftOverlayDynamicDataQuery>): TftRawDynamicData {
  return {
    metaCompositions: tft?.metaCompositions?.items ?? null,
    communityCompositions: tft?.publicCompositions?.items ?? null,
    myCompositions: tft?.myCompositions?.items ?? null,
    recommendedChampionsPerItem: tft?.metrics?.topChampionsPerItem ?? null,
    metricsItems: tft?.metrics?.items ?? null,
  };
}

/** Enriches compositions as the overlay shows them: with their three-star champions, and without an owner. */
export function compositionEnricher(staticData: TftStaticData): (raw: RawComposition) => TeamComposition {
  const sources = {
    ...findersOf(staticData),
    champions: staticData.connectedChampions,
    synergies: staticData.connectedSynergies,
    playStyles: staticData.playStyles,
    hextechAugmentsDict: staticData.hextechAugmentsDict,
    withChampionsLevels: true,
  };
  return (raw) => enrichTeamComposition({ ...sources, beComposition: { ...raw, owner: null } });
}

export const COMPOSITION_LISTS = ['metaCompositions', 'communityCompositions', 'myCompositions'] as const;
export type CompositionLists = Pick<TftDynamicData, (typeof COMPOSITION_LISTS)[number]>;

/** In one go. For a set of real size, the main process enriches in portions and calls `completeDynamicData`. */
// @unused
export function buildDynamicData(raw: TftRawDynamicData, staticData: TftStaticData): TftDynamicData {
  const enrich = compositionEnricher(staticData);
  const lists: CompositionLists = {};
  for (const name of COMPOSITION_LISTS) lists[name] = raw[name]?.map(enrich) ?? null;
  return completeDynamicData(lists, raw, staticData);
}

export function completeDynamicData(
  lists: CompositionLists,
  raw: TftRawDynamicData,
  staticData: TftStaticData,
): TftDynamicData {
  return {
    ...lists,
    compositionsDictBySlug: dictByKey(
      COMPOSITION_LISTS.flatMap((name) => lists[name] ?? []),
      'slug',
    ),
    recommendedChampionsPerItem: connectRecommendedChampionsPerItem({
      ...findersOf(staticData),
      rawData: raw.recommendedChampionsPerItem,
      metricsItems: raw.metricsItems,
    }),
  };
}
