/*
 * Pairs each constant table with a type of the same name, so one import gives both the values and,
 * through `EnumValue`, their union. `as const` keeps the values literal; without it every union
 * here would widen to `string`. The types vanish at run time, so a value from a response has to be
 * checked against its table, for example with `validateStrEnumValue`.
 */
import type { EnumValue } from '../utils/enums';

// Enums of the backend's schema that all games share. The values travel in requests and responses.

export const AuthProviderType = {
  DISCORD: 'DISCORD',
  FACEBOOK: 'FACEBOOK',
  FACEIT: 'FACEIT',
  GOOGLE: 'GOOGLE',
  RIOT: 'RIOT',
  STEAM: 'STEAM',
  TWITCH: 'TWITCH',
} as const;
export type AuthProviderType = EnumValue<typeof AuthProviderType>;

/**
 * `UNDEFINED` is a text like the others, so `isDef` accepts it.
 */
export const ReferralStatus = {
  CONFIRMED: 'CONFIRMED',
  PENDING: 'PENDING',
  REJECTED_DUPLICATED_ID: 'REJECTED_DUPLICATED_ID',
  REJECTED_LOW_LEVEL: 'REJECTED_LOW_LEVEL',
  UNDEFINED: 'UNDEFINED',
} as const;
export type ReferralStatus = EnumValue<typeof ReferralStatus>;

/**
 * `ALL` and `UNKNOWN` are ordinary members: a loop over the values meets them among the regions.
 */
export const Region = {
  ALL: 'ALL',
  BR: 'BR',
  EUNE: 'EUNE',
  EUW: 'EUW',
  JP: 'JP',
  KR: 'KR',
  LAN: 'LAN',
  LAS: 'LAS',
  NA: 'NA',
  OCE: 'OCE',
  PBE: 'PBE',
  PH: 'PH',
  RU: 'RU',
  SG: 'SG',
  TH: 'TH',
  TR: 'TR',
  TW: 'TW',
  UNKNOWN: 'UNKNOWN',
  VN: 'VN',
  ME: 'ME',
} as const;
export type Region = EnumValue<typeof Region>;

/** Declared in the order of the schema; `TierLevelSortingOrder` ranks them. */
export const TierLevel = {
  A: 'A',
  B: 'B',
  C: 'C',
  D: 'D',
  E: 'E',
  S: 'S',
  M: 'M',
  NoTier: 'No Tier',
} as const;
/**
 * The union holds the values, not the keys: 'No Tier' belongs to it, 'NoTier' doesn't.
 */
export type TierLevel = EnumValue<typeof TierLevel>;

/** The tier letters as the content service writes them. */
export const SquidexTierLevel = {
  S: 's',
  A: 'a',
  B: 'b',
  C: 'c',
} as const;
/**
 * It shares no member with `TierLevel`, because comparison is case-sensitive: 's' is not 'S'.
 */
export type SquidexTierLevel = EnumValue<typeof SquidexTierLevel>;

export const HighlightFilterTier = {
  All: 'All',
  Challenger: 'Challenger',
  Diamond: 'Diamond',
  Diamond2Plus: 'Diamond2Plus',
  Emerald: 'Emerald',
  Gold: 'Gold',
  Grandmaster: 'Grandmaster',
  Master: 'Master',
  Platinum: 'Platinum',
} as const;
export type HighlightFilterTier = EnumValue<typeof HighlightFilterTier>;

export const LolChampionBuildAugmentRarity = {
  All: 'All',
  Gold: 'Gold',
  Prismatic: 'Prismatic',
  Silver: 'Silver',
} as const;
export type LolChampionBuildAugmentRarity = EnumValue<typeof LolChampionBuildAugmentRarity>;

export const LolVrxMetricType = {
  NEGATIVE: 'NEGATIVE',
  NEUTRAL: 'NEUTRAL',
  POSITIVE: 'POSITIVE',
  UNKNOWN: 'UNKNOWN',
} as const;
export type LolVrxMetricType = EnumValue<typeof LolVrxMetricType>;

export const Currency = {
  CORV_TOKEN: 'CORV_TOKEN',
  USD: 'USD',
} as const;
export type Currency = EnumValue<typeof Currency>;
