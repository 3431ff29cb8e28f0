import { type EnumValue, isStrEnumKey } from '@corvantile/corv-shared/common/utils/enums';

/** The game maker's platform id of each region, by the app's code for that region. */
export const RiotRegion = {
  BR: 'BR1',
  EUNE: 'EUN1',
  EUW: 'EUW1',
  JP: 'JP1',
  KR: 'KR',
  LAN: 'LA1',
  LAS: 'LA2',
  NA: 'NA1',
  OCE: 'OC1',
  RU: 'RU',
  TR: 'TR1',
  SG: 'SG2',
  TW: 'TW2',
  VN: 'VN2',
  PBE: 'PBE',
} as const;
export type RiotRegion = EnumValue<typeof RiotRegion>;

export function convertToRiotRegion(region: string | null | undefined): RiotRegion | null {
  return isStrEnumKey(RiotRegion, region) ? RiotRegion[region] : null;
}
