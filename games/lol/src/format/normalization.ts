// The client, the backend and the content store each write these in a letter case of their own.

import { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Rolename } from '../api/dynamic/enums.generated';
import { LolSummonerRank } from '../types/ranks';

export function normalizeRegion(region: Nullable<string>): Region | null {
  return validateStrEnumValue(Region, region?.toUpperCase());
}

export function normalizeSummonerRank(rank: Nullable<string>): LolSummonerRank | null {
  return validateStrEnumValue(LolSummonerRank, rank?.toLowerCase());
}

export function validateRoleName(role: Nullable<string>): Rolename | null {
  return validateStrEnumValue(Rolename, role?.toUpperCase());
}
