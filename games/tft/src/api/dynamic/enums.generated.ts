// Made from schema/tft-dynamic.graphql by `npm run graphql`. Edit that file, not this one.

import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

/**
 * Each name in this module is declared twice, as an object for use at run time and as a type for
 * annotations, and one import brings both. The as const keeps the literal strings, without which
 * each value would widen to string.
 */
export const TftTier = {
  BRONZE: 'BRONZE',
  CHALLENGER: 'CHALLENGER',
  DIAMOND: 'DIAMOND',
  EMERALD: 'EMERALD',
  GOLD: 'GOLD',
  GRANDMASTER: 'GRANDMASTER',
  IRON: 'IRON',
  MASTER: 'MASTER',
  PLATINUM: 'PLATINUM',
  SILVER: 'SILVER',
} as const;
export type TftTier = EnumValue<typeof TftTier>;

/**
 * ALL and UNKNOWN sit beside the real regions, so code that lists regions for a user to pick from
 * has to decide what to do with these two.
 */
export const TftRegion = {
  ALL: 'ALL',
  BR: 'BR',
  EUNE: 'EUNE',
  EUW: 'EUW',
  JP: 'JP',
  KR: 'KR',
  LAN: 'LAN',
  LAS: 'LAS',
  ME: 'ME',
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
} as const;
export type TftRegion = EnumValue<typeof TftRegion>;

export const TftQueue = {
  DOUBLE_UP: 'DOUBLE_UP',
  HYPER_ROLL: 'HYPER_ROLL',
  NORMAL: 'NORMAL',
  RANKED: 'RANKED',
  SET_REVIVAL: 'SET_REVIVAL',
  SOUL_BRAWL: 'SOUL_BRAWL',
} as const;
export type TftQueue = EnumValue<typeof TftQueue>;

/**
 * Has no RATING orders, unlike the sorts for public compositions and for one's own, so a sort
 * picked for those lists cannot always be reused here.
 */
export const TftMetaCompositionsSort = {
  CREATED_AT_ASC: 'CREATED_AT_ASC',
  CREATED_AT_DESC: 'CREATED_AT_DESC',
  TIER_ASC: 'TIER_ASC',
  TIER_DESC: 'TIER_DESC',
  UPDATED_AT_ASC: 'UPDATED_AT_ASC',
  UPDATED_AT_DESC: 'UPDATED_AT_DESC',
} as const;
export type TftMetaCompositionsSort = EnumValue<typeof TftMetaCompositionsSort>;

export const TftPublicCompositionsSort = {
  CREATED_AT_ASC: 'CREATED_AT_ASC',
  CREATED_AT_DESC: 'CREATED_AT_DESC',
  RATING_ASC: 'RATING_ASC',
  RATING_DESC: 'RATING_DESC',
  TIER_ASC: 'TIER_ASC',
  TIER_DESC: 'TIER_DESC',
  UPDATED_AT_ASC: 'UPDATED_AT_ASC',
  UPDATED_AT_DESC: 'UPDATED_AT_DESC',
} as const;
export type TftPublicCompositionsSort = EnumValue<typeof TftPublicCompositionsSort>;

/**
 * Holds the same strings as TftPublicCompositionsSort. As the values are plain string literals,
 * the compiler accepts one in place of the other.
 */
export const TftMyCompositionsSort = {
  CREATED_AT_ASC: 'CREATED_AT_ASC',
  CREATED_AT_DESC: 'CREATED_AT_DESC',
  RATING_ASC: 'RATING_ASC',
  RATING_DESC: 'RATING_DESC',
  TIER_ASC: 'TIER_ASC',
  TIER_DESC: 'TIER_DESC',
  UPDATED_AT_ASC: 'UPDATED_AT_ASC',
  UPDATED_AT_DESC: 'UPDATED_AT_DESC',
} as const;
export type TftMyCompositionsSort = EnumValue<typeof TftMyCompositionsSort>;

/**
 * ANY is a value of its own, which differs from leaving the optional gameStage filter out.
 */
export const TftRecommendedCompositionGameStage = {
  ANY: 'ANY',
  EARLY: 'EARLY',
  LATE: 'LATE',
  MID: 'MID',
} as const;
export type TftRecommendedCompositionGameStage = EnumValue<typeof TftRecommendedCompositionGameStage>;

export const TftRequestSource = {
  POSTGAME: 'POSTGAME',
  PREGAME: 'PREGAME',
  WEB: 'WEB',
} as const;
export type TftRequestSource = EnumValue<typeof TftRequestSource>;

/**
 * Here the values carry the full enum name as a prefix, as they do in TftCompositionVote, so a
 * short form such as 'META' does not match.
 */
export const TftCompositionState = {
  TFT_COMPOSITION_STATE_META: 'TFT_COMPOSITION_STATE_META',
  TFT_COMPOSITION_STATE_PRIVATE: 'TFT_COMPOSITION_STATE_PRIVATE',
  TFT_COMPOSITION_STATE_PUBLIC: 'TFT_COMPOSITION_STATE_PUBLIC',
} as const;
export type TftCompositionState = EnumValue<typeof TftCompositionState>;

/**
 * NONE is a third state beside up and down, so a check for "not up" also catches it. The
 * voteClicked event relies on exactly that.
 */
export const TftCompositionVote = {
  TFT_COMPOSITION_VOTE_DOWN: 'TFT_COMPOSITION_VOTE_DOWN',
  TFT_COMPOSITION_VOTE_NONE: 'TFT_COMPOSITION_VOTE_NONE',
  TFT_COMPOSITION_VOTE_UP: 'TFT_COMPOSITION_VOTE_UP',
} as const;
export type TftCompositionVote = EnumValue<typeof TftCompositionVote>;

/**
 * BRONZE, SILVER and GOLD are also values of TftTier, and the strings compare equal at run time,
 * so only the static types keep a trait style apart from a rank.
 */
export const TftProfileSynergyStyle = {
  BRONZE: 'BRONZE',
  CHROMATIC: 'CHROMATIC',
  GOLD: 'GOLD',
  NO_STYLE: 'NO_STYLE',
  ORANGE: 'ORANGE',
  SILVER: 'SILVER',
} as const;
export type TftProfileSynergyStyle = EnumValue<typeof TftProfileSynergyStyle>;

/**
 * These are the keys of a badge's metadata, where each entry pairs one of them with a string
 * value. Even the number entries therefore arrive as text and need parsing before any arithmetic.
 */
export const BadgeVar = {
  ARCHETYPE_ID: 'ARCHETYPE_ID',
  CHAMPION_SLUG: 'CHAMPION_SLUG',
  LOSE_NUMBER: 'LOSE_NUMBER',
  LP_NUMBER: 'LP_NUMBER',
  PLACE_NUMBER: 'PLACE_NUMBER',
  WINS_NUMBER: 'WINS_NUMBER',
} as const;
export type BadgeVar = EnumValue<typeof BadgeVar>;
