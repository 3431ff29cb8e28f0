import { Rolename } from '../api/dynamic/enums.generated';
import { findPlayerByRolename, type WithRolename } from '../rules/match/roles';
import { DefaultRoleNames } from '../types/roles';
import type { SummonerMatchData } from './widget-data';

export interface LanePair<Member = SummonerMatchData> {
  rolename: Rolename;
  ally?: Member | null;
  enemy?: Member | null;
}

/** Pairs the players of one role, from the top of the map down. Where two claim a role, the first counts. */
export function pairByRole<Member extends WithRolename>(
  allies: readonly Member[],
  enemies: readonly Member[],
): LanePair<Member>[] {
  return DefaultRoleNames.map((rolename) => ({
    rolename,
    ally: findPlayerByRolename(rolename, allies),
    enemy: findPlayerByRolename(rolename, enemies),
  }));
}

/** Where all ten share the middle lane, the teams' own order is all there is. */
export function pairByIndex<Member>(
  allies: readonly Member[],
  enemies: readonly Member[],
): LanePair<Member>[] {
  return allies.map((ally, index) => ({ rolename: Rolename.MID, ally, enemy: enemies[index] }));
}
