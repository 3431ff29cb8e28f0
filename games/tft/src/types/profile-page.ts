import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

export const ProfilePageSection = {
  Overview: 'overview',
  Archetypes: 'archetypes',
  Stats: 'stats',
  LP: 'lp-gains',
  CommunityComps: 'community-comps',
} as const;
export type ProfilePageSection = EnumValue<typeof ProfilePageSection>;

// @unused
export const OVERVIEW_WIDGET_TABLE_SIZE = 5;
// @unused
export const STATS_WIDGET_TABLE_SIZE = 20;
// @unused
export const TEAM_COMPS_ARCHETYPES_SIZE = 20;
// @unused
export const PROGRESS_TRACKING_SIZE = 50;
// @unused
export const RECENT_ACTIVITY_SIZE = 120;
/** In milliseconds. */
// @unused
export const TIME_FROM_LAST_REFRESH = 60_000;

// Texts, since they stand for values of a query string.
// @unused
export const DEFAULT_SUMMONER_PROGRESS_PER_PAGE = '50';
// @unused
export const DEFAULT_LP_GAINS_PAGE = '1';
