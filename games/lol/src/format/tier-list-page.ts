/*
 * Holds the fixed vocabulary of the tier list page: its sections, sort fields, rarities, champion
 * tags, kept query keys and role anchors. Each `as const` object shares its name with the union
 * type of its values, so one import serves as both value and type. The code keeps no state; the
 * kept query keys are worked out once, at load.
 */
import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { getWhitelistedKeys } from '@corvantile/corv-shared/common/utils/routing';
import type { Rolename } from '../api/dynamic/enums.generated';

/**
 * The five roles are spelled as in `Rolename`, the other sections in lower case. Key and value can
 * differ, as with ARAM_STATS and 'aram', so compare with the values.
 */
export const TierListPageSection = {
  ADC: 'ADC',
  JUNGLE: 'JUNGLE',
  MID: 'MID',
  SUPPORT: 'SUPPORT',
  TOP: 'TOP',
  HIGH_ELO: 'high-elo',
  LOW_ELO: 'low-elo',
  MAYHEM: 'mayhem',
  STATS: 'stats',
  ARAM_STATS: 'aram',
  NEXUS_BLITZ: 'nexus-blitz',
  ARENA_CHAMPIONS: 'arena-champions',
  ARENA_SYNERGIES: 'arena-synergies',
} as const;
export type TierListPageSection = EnumValue<typeof TierListPageSection>;

export const TierListTableSortField = {
  RANK: 'rank',
  NAME: 'name',
  CHANGES: 'changes',
  ROLE: 'role',
  TIER: 'tier',
  WIN: 'win',
  PICK: 'pick',
  BAN: 'ban',
  MATCHES: 'matches',
  AUGMENT: 'augment',
  RARITY: 'rarity',
} as const;
export type TierListTableSortField = EnumValue<typeof TierListTableSortField>;

export const MayhemAugmentRarity = {
  SILVER: 'silver',
  GOLD: 'gold',
  PRISMATIC: 'prismatic',
} as const;
export type MayhemAugmentRarity = EnumValue<typeof MayhemAugmentRarity>;

export const TierListChampionTierTags = {
  BUFFED: 'buffed',
  NERFED: 'nerfed',
  HOT: 'hot',
  NEW: 'new',
  PICK_OF_THE_PATCH: 'pick-of-the-patch',
} as const;
export type TierListChampionTierTags = EnumValue<typeof TierListChampionTierTags>;

/** The query keys that the page keeps. */
// @unused
export const TierListPageWhitelistedQueryParams = getWhitelistedKeys({
  myChamps: true,
  tPatch: true,
  tRegion: true,
  champion: true,
  tier: true,
  mAugment: true,
  mRarity: true,
  cs_key: true,
  cs_dir: true,
  tElo: true,
  tRank: true,
  difficulty: false,
  tl: false,
  igRole: false,
});

/**
 * Typed over `Rolename`, so a new role needs an entry here. ADC's id says `bot`, so an id cannot
 * be derived from the role's name.
 */
const ROLE_ANCHORS: Readonly<Record<Rolename, string>> = {
  TOP: 'top-anchor-id',
  MID: 'mid-anchor-id',
  ADC: 'bot-anchor-id',
  JUNGLE: 'jungle-anchor-id',
  SUPPORT: 'support-anchor-id',
  UNKNOWN: '',
};

/** The id of the element at which a role's list begins. */
// @unused
export function tierListPageAnchors(rolename: Rolename): string | undefined {
  // Undefined can only come from a role outside the table, such as one that the types do not know
  // yet.
  return ROLE_ANCHORS[rolename];
}
