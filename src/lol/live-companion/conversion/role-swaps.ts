// Where the client assigns no positions we guess them (`guess-roles`), and the user may put that right.

import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcSummoner } from '@corvantile/game-lol/live-companion/lc-team';
import { getLogger, LolLoggingCategory } from '../../logging';
import {
  getSummonerFromList,
  getSummonerFromTeamsByRiotId,
  getTeamMemberByRole,
  teamOf,
} from './member-lookups';
import type { LcSession, RoleChoice } from './session';

const logger = getLogger(LolLoggingCategory.LolLiveCompanionService);

export interface RoleSwap {
  riotId: string;
  oldRole: Rolename;
  newRole: Rolename;
}

/** Notes the swap for every later client state. False when there is nobody to move, or nobody to swap with. */
export function recordRoleSwap({ state, roleChoices }: LcSession, swap: RoleSwap): boolean {
  const { fromSummoner, toSummoner } = getSwappingRolesSummoners(state, swap);
  if (!fromSummoner || !toSummoner) return false;
  logger.info('LC STATE: change summoner role', { roleChoices, ...swap, swapsWith: toSummoner.riotId });

  const choose = ({ riotId }: LcSummoner, role: Rolename) => riotId && roleChoices.push([riotId, role]);
  choose(fromSummoner, swap.newRole);
  choose(toSummoner, fromSummoner.role);
  return true;
}

/** Whoever holds a chosen role gets the freed one. Most teammates have no name, and could be moved by no other rule. */
export function applyRoleChoices(team: readonly LcuTeamMember[], choices: readonly RoleChoice[]): void {
  for (const [riotId, role] of choices) {
    const member = getSummonerFromList(riotId, team);
    if (!member) continue;
    const holder = team.find((one) => one.role === role);
    if (holder) holder.role = member.role;
    member.role = role;
  }
}

function getSwappingRolesSummoners(state: LcState, { riotId, newRole }: RoleSwap) {
  const fromSummoner = getSummonerFromTeamsByRiotId(state, riotId)?.summoner;
  const toSummoner =
    fromSummoner && getTeamMemberByRole(teamOf(state, fromSummoner.teamKind), newRole)?.summoner;
  return { fromSummoner, toSummoner };
}
