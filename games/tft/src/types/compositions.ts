import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

/** A composition is a planned team: champions, their places and their items. "Meta" ones are the editors'. */
export const CompositionsType = {
  MetaTeamCompositions: 'team-comps',
  CommunityCompositions: 'community-comps',
  MyCompositions: 'my-comps',
  ProfileCompositions: 'profile-comps',
} as const;
export type CompositionsType = EnumValue<typeof CompositionsType>;

export const CompositionsPageSection = {
  Stats: 'team-comps-tier-list',
  Meta: 'team-comps',
  Community: 'community-comps',
  My: 'my-comps',
} as const;
export type CompositionsPageSection = EnumValue<typeof CompositionsPageSection>;

export const CompositionsPageSortType = {
  Top: 'top',
  New: 'new',
  Hot: 'hot',
  Exported: 'exported',
} as const;
export type CompositionsPageSortType = EnumValue<typeof CompositionsPageSortType>;

/** The tabs of the overlay's list. */
export const CompositionsTabType = {
  MetaComps: 'meta-comps',
  CompsStats: 'comps-stats',
  CommunityComps: 'community-comps',
  MyComps: 'my-comps',
} as const;
export type CompositionsTabType = EnumValue<typeof CompositionsTabType>;

export const GAME_OVERLAY_TEAM_COMPS_PAGINATION_SIZE = 5;
export const GAME_OVERLAY_COMPS_STATS_PAGINATION_SIZE = 4;
export const GAME_OVERLAY_TEAM_COMPS_FILTER_RESULT_PAGINATION_SIZE = 4;

/** How the game's team-planner code begins in the sets below 14. */
export const RIOT_TEAM_CODE_VERSION_1 = '01';
export const RIOT_TEAM_CODE_VERSION_2 = '02';

export const Difficulty = {
  Easy: 'easy',
  Medium: 'medium',
  Hard: 'hard',
} as const;
export type Difficulty = EnumValue<typeof Difficulty>;
