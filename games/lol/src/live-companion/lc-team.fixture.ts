/*
 * Makes ally summoners and champions for tests from defaults that the caller can override.
 */
import type { ChampionDataFragment } from '../api/static/operations.generated';
import { sparse } from '../rules/content.fixture';
import type { LcChampionDynamicData, LcMemberChampion, LcSummoner } from './lc-team';

export function lcSummoner(fields: Partial<LcSummoner> = {}): LcSummoner {
  return {
    teamKind: 'ally',
    role: 'MID',
    isBot: false,
    gameName: 'Night Owl',
    riotId: 'Night Owl#EUW',
    picking: false,
    championLocked: true,
    ...fields,
  };
}

export function lcChampion(
  staticData: Partial<ChampionDataFragment> = {},
  dynamicData?: LcChampionDynamicData,
): LcMemberChampion {
  // The id stays 103 even when other static data is passed, whereas the slug follows that data and
  // falls back to ahri.
  return {
    id: 103,
    slug: staticData.slug ?? 'ahri',
    staticData: sparse({ name: 'Ahri', ...staticData }),
    dynamicData,
  };
}
