import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { type EnumValue, getStrEnumKeys, isStrEnumKey } from '@corvantile/corv-shared/common/utils/enums';

/** The game maker's platform id of each region, by the app's code for that region. */
export const RiotRegion = {
  BR: 'BR1',
  EUNE: 'EUN1',
  EUW: 'EUW1',
  JP: 'JP1',
  KR: 'KR',
  LAN: 'LA1',
  LAS: 'LA2',
  ME: 'ME1',
  NA: 'NA1',
  OCE: 'OC1',
  PH: 'PH2',
  RU: 'RU',
  TR: 'TR1',
  SG: 'SG2',
  TH: 'TH2',
  TW: 'TW2',
  VN: 'VN2',
  PBE: 'PBE',
} as const;
export type RiotRegion = EnumValue<typeof RiotRegion>;

export function convertToRiotRegion(region: string | null | undefined): RiotRegion | null {
  return isStrEnumKey(RiotRegion, region) ? RiotRegion[region] : null;
}

/** The app's code for the region, whether the game maker's programs tell that code or the platform's id. */
export function readRiotRegion(text: Nullable<string>): keyof typeof RiotRegion | null {
  const code = text?.toUpperCase().replace(/^PBE1$/, 'PBE');
  return getStrEnumKeys(RiotRegion).find((name) => name === code || RiotRegion[name] === code) ?? null;
}
