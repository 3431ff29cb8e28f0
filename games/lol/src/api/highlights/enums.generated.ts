// Made from schema/lol-highlights.graphql by `npm run graphql`. Edit that file, not this one.

import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';

/**
 * The const assertion keeps each value as its own literal type, so PositivityType.NEGATIVE has
 * type 'NEGATIVE' and fits the string union of the same name in the operations file. Without it
 * the values would widen to string and that union would refuse them.
 */
export const PositivityType = {
  NEGATIVE: 'NEGATIVE',
  POSITIVE: 'POSITIVE',
  UNKNOWN: 'UNKNOWN',
} as const;
/**
 * Type and const can share a name because TypeScript keeps types and values apart.
 */
export type PositivityType = EnumValue<typeof PositivityType>;

export const Region = {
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
export type Region = EnumValue<typeof Region>;

export const TeamKind = {
  BLUE: 'BLUE',
  RED: 'RED',
} as const;
export type TeamKind = EnumValue<typeof TeamKind>;

export const VirtualQueue = {
  ARAM: 'ARAM',
  ARENA: 'ARENA',
  BLIND_PICK: 'BLIND_PICK',
  NEXUS_BLITZ: 'NEXUS_BLITZ',
  NORMAL_BLIND: 'NORMAL_BLIND',
  NORMAL_DRAFT: 'NORMAL_DRAFT',
  OTHER: 'OTHER',
  QUICK_PLAY: 'QUICK_PLAY',
  RANKED_FLEX: 'RANKED_FLEX',
  RANKED_SOLO: 'RANKED_SOLO',
  SCOUTING_GROUNDS: 'SCOUTING_GROUNDS',
  SWIFTPLAY: 'SWIFTPLAY',
  UNKNOWN: 'UNKNOWN',
} as const;
export type VirtualQueue = EnumValue<typeof VirtualQueue>;
