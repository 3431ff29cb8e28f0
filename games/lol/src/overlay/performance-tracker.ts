/*
 * Supplies the performance tracker's wording and the tiers its figures can be compared with. Texts
 * are looked up by tracker and translated at each call, while the tier lists are computed once on
 * loading, from the enum and the priorities, with the unranked tier left out.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { getStrEnumValues } from '@corvantile/corv-shared/common/utils/enums';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { numberComparator, sortBy } from '@corvantile/corv-shared/common/utils/sorting';
import { SummonerTier } from '../api/dynamic/enums.generated';
import { PerformanceTrackerSlug, TrackerLayoutSetting } from '../types/desktop/settings.types';

export interface PerformanceTrackerTexts {
  title: string;
  description: string;
}

/**
 * The order within each entry matters, as the texts are read by position: wide title, narrow
 * title, description.
 */
const TEXTS = createDict<[wideTitle: string, narrowTitle: string, description: string]>({
  [PerformanceTrackerSlug.CREEP_SCORE_PER_MINUTE]: ['CS / min', 'CS/M', 'Creep score per min'],
  [PerformanceTrackerSlug.GOLD_PER_MINUTE]: ['Gold / min', 'GPM', 'Gold per min'],
  [PerformanceTrackerSlug.KDA]: ['KDA', 'KDA', 'Kill / Death / Assist'],
  [PerformanceTrackerSlug.WARDS_PER_MINUTE]: ['Wards / min', 'WPM', 'Wards per min'],
  [PerformanceTrackerSlug.KILL_PARTICIPATION]: ['KP%', 'KP%', 'Kill Participation %'],
});

export function getPerformanceTrackerTexts(
  slug: PerformanceTrackerSlug,
  layout: Nullable<TrackerLayoutSetting>,
): PerformanceTrackerTexts | undefined {
  // A slug without an entry gives undefined here, since destructuring it below would throw.
  if (!TEXTS[slug]) return undefined;
  const [wideTitle, narrowTitle, description] = TEXTS[slug];
  // Any layout but the horizontal one, null included, gets the narrow title: gold per minute reads
  // "Gold / min" when horizontal and "GPM" otherwise.
  return {
    title: t(layout === TrackerLayoutSetting.HORIZONTAL ? wideTitle : narrowTitle),
    description: t(description),
  };
}

/** The best tier has the lowest number. */
export const SummonerTierPriority: Readonly<Record<SummonerTier, number>> = {
  CHALLENGER: 0,
  GRANDMASTER: 1,
  MASTER: 2,
  DIAMOND: 3,
  EMERALD: 4,
  PLATINUM: 5,
  GOLD: 6,
  SILVER: 7,
  BRONZE: 8,
  IRON: 9,
  UNRANKED: 10,
};

/** The tiers that a player's figures can be compared with, from Iron upwards. */
export const PerformanceTrackerVsTierList: readonly SummonerTier[] = sortBy(
  getStrEnumValues(SummonerTier).filter((tier) => tier !== SummonerTier.UNRANKED),
  (tier) => SummonerTierPriority[tier],
  numberComparator,
);

/**
 * `toReversed` makes a copy, so the rising list keeps its order; `reverse` would turn that one
 * around too.
 */
export const PerformanceTrackerVsTierListReversed: readonly SummonerTier[] =
  PerformanceTrackerVsTierList.toReversed();
