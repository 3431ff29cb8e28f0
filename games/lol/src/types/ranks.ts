import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

/** Lower-case a tier before matching it. Not in order of strength: emerald lies above platinum. */
export const LolSummonerRank = {
  UNRANKED: 'unranked',
  IRON: 'iron',
  BRONZE: 'bronze',
  SILVER: 'silver',
  GOLD: 'gold',
  EMERALD: 'emerald',
  PLATINUM: 'platinum',
  DIAMOND: 'diamond',
  MASTER: 'master',
  GRANDMASTER: 'grandmaster',
  CHALLENGER: 'challenger',
  SCOUTING_GROUNDS: 'scouting grounds',
} as const;
export type LolSummonerRank = EnumValue<typeof LolSummonerRank>;

/** A tier together with all tiers above it. */
export const SummonerRankPlus = {
  PLATINUM_PLUS: 'platinumPlus',
  DIAMOND_PLUS: 'diamondPlus',
  MASTER_PLUS: 'masterPlus',
  ALL: 'all',
} as const;
export type SummonerRankPlus = EnumValue<typeof SummonerRankPlus>;

/** Every other tier is split into four divisions. */
export const TierWithoutDivision = {
  MASTER: 'MASTER',
  GRANDMASTER: 'GRANDMASTER',
  CHALLENGER: 'CHALLENGER',
  UNRANKED: 'UNRANKED',
} as const;
export type TierWithoutDivision = EnumValue<typeof TierWithoutDivision>;

// @unused
export { LolChampionArenaRankFilter as LolChampionRankArenaFilter } from '../api/dynamic/enums.generated';
