// Editors' advice on playing against a champion: for one pair of champions, or for anybody in that lane.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { removeDuplicates, resultOrNull } from '@corvantile/corv-shared/common/utils/list';
import { Rolename } from '../../api/dynamic/enums.generated';
import type {
  ChampionsMatchupsFragment,
  ChampionWinLaneAdvicesFragment,
} from '../../api/static/operations.generated';
import { extractRolenames, isRolename, type WithRolename } from '../match/roles';

export interface SpecificMatchupAdvice {
  playerChampionSlug: string;
  rolename: Rolename;
  enemyChampionSlug: string;
  enemyRolename: Rolename;
  advices: string[];
}

export interface WinLaneAdvicesByRole {
  rolename: Rolename;
  championSlug: string;
  advices: string[];
}

const EVERY_ROLE = [Rolename.TOP, Rolename.MID, Rolename.JUNGLE, Rolename.ADC, Rolename.SUPPORT];

export function mapSpecificMatchupAdvices(
  matchups: Nullable<readonly ChampionsMatchupsFragment[]>,
): SpecificMatchupAdvice[] {
  return (matchups ?? []).flatMap(({ playerChampion, role, enemyChampion, enemyRole, matchupTips }) => {
    if (!playerChampion || !enemyChampion || !matchupTips || !isRolename(role) || !isRolename(enemyRole))
      return [];
    return {
      playerChampionSlug: playerChampion,
      rolename: role,
      enemyChampionSlug: enemyChampion,
      enemyRolename: enemyRole,
      // Where tabs part the tips, a line break belongs to its tip.
      advices: matchupTips.split(matchupTips.includes('\t') ? '\t' : '\n'),
    };
  });
}

/** One entry for each role, from the records about one champion. A record that names no role holds for all. */
export function mapWinLaneAdvicesByRoleAndChampion(
  winLaneAdvices: Nullable<readonly ChampionWinLaneAdvicesFragment[]>,
): WinLaneAdvicesByRole[] {
  const byRole = new Map<Rolename, WinLaneAdvicesByRole>();
  for (const { championSlug, roles, advices } of winLaneAdvices ?? []) {
    const texts = advices?.map(({ text }) => text).filter(isDef);
    if (!championSlug || !texts?.length) continue;
    for (const rolename of roles?.length ? roles.filter(isRolename) : EVERY_ROLE) {
      const entry = byRole.get(rolename) ?? { rolename, championSlug, advices: [] };
      entry.advices.push(...texts);
      byRole.set(rolename, entry);
    }
  }
  return [...byRole.values()];
}

/** The enemy champions about whom there is advice. */
export function getPlayingAgainstChampionOptions(
  specificAdvices: Nullable<readonly { enemyChampionSlug?: Nullable<string> }[]>,
  generalAdvices: Nullable<readonly { championSlug?: Nullable<string> }[]>,
): string[] | null {
  const slugs = [
    ...(specificAdvices ?? []).map(({ enemyChampionSlug }) => enemyChampionSlug),
    ...(generalAdvices ?? []).map(({ championSlug }) => championSlug),
  ];
  return resultOrNull(removeDuplicates(slugs.filter(isDef)));
}

/** The roles for which there is advice; first those with advice for the very pair. */
// @unused
export function getPlayingAgainstRolenameOptions(
  specificAdvices: Nullable<readonly WithRolename[]>,
  generalAdvices: Nullable<readonly WithRolename[]>,
): Rolename[] | null {
  return resultOrNull(
    removeDuplicates([...extractRolenames(specificAdvices), ...extractRolenames(generalAdvices)]),
  );
}
