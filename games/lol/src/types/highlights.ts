import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

/** Filters the list by score: above 0 is positive, 0 and below negative. */
export const HighlightType = {
  POSITIVE: 'positive',
  NEGATIVE: 'negative',
  POSITIVE_AND_NEGATIVE: 'positive-and-negative',
} as const;
export type HighlightType = EnumValue<typeof HighlightType>;

/** Newest or best first. */
export const HighlightSortType = {
  SORT_BY_DATE: 'sort-by-date',
  SORT_BY_RATING: 'sort-by-rating',
} as const;
export type HighlightSortType = EnumValue<typeof HighlightSortType>;

export const HighlightRating = {
  BEST: 'best',
  MEDIUM: 'medium',
  IMPROVE: 'improve',
} as const;
export type HighlightRating = EnumValue<typeof HighlightRating>;
