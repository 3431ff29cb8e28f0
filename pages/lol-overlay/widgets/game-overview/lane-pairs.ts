import { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { SummonerMatchData } from '@corvantile/game-lol/overlay/widget-data';
import { findPlayerByRolename } from '@corvantile/game-lol/rules/match/roles';
import { DefaultRoleNames } from '@corvantile/game-lol/types/roles';

export interface LanePair {
  rolename: Rolename;
  ally?: SummonerMatchData | null;
  enemy?: SummonerMatchData | null;
}

type Team = readonly SummonerMatchData[];

/** From the top of the map down. Of two who claim one role, the first counts. */
export function pairByRole(allies: Team, enemies: Team): LanePair[] {
  return DefaultRoleNames.map((rolename) => ({
    rolename,
    ally: findPlayerByRolename(rolename, allies),
    enemy: findPlayerByRolename(rolename, enemies),
  }));
}

/** Where all ten share the middle lane, the teams' own order is all there is. */
export function pairByIndex(allies: Team, enemies: Team): LanePair[] {
  return allies.map((ally, index) => ({ rolename: Rolename.MID, ally, enemy: enemies[index] }));
}
