// Where the client assigns no positions we guess them (`guess-roles`), and the user may put that right.

import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import type { LcPlayer } from '@corvantile/game-lol/live-companion/lc-player';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcSummoner } from '@corvantile/game-lol/live-companion/lc-team';
import { getLogger, LolLoggingCategory } from '../../logging';
import { getSummonerFromTeamsByRiotId, getTeamMemberByRole, teamOf } from './member-lookups';
import type { LcSession } from './session';

const logger = getLogger(LolLoggingCategory.LolLiveCompanionService);

export interface RoleSwap {
  riotId: string;
  oldRole: Rolename;
  newRole: Rolename;
}

/** Notes the swap for every later client state. False when there is nobody to move, or nobody to swap with. */
export function recordRoleSwap({ state, summonersRolesMapping }: LcSession, swap: RoleSwap): boolean {
  const { fromSummoner, toSummoner } = getSwappingRolesSummoners(state, swap);
  if (!fromSummoner || !toSummoner) return false;
  const mapping = Object.fromEntries(summonersRolesMapping);
  logger.info('LC STATE: change summoner role', { mapping, ...swap, swapsWith: toSummoner.riotId });

  const move = (summoner: LcSummoner, role: Rolename) => {
    if (summoner.riotId) summonersRolesMapping.set(summoner.riotId, role);
    flushRoleBasedSummonersData(summoner);
    if (summoner.riotId === state.player.riotId) flushRoleBasedObservableSummonerData(state.player);
  };
  move(fromSummoner, swap.newRole);
  move(toSummoner, swap.oldRole);
  return true;
}

export function rearrangeSummonersRole(
  clientTeam: readonly LcuTeamMember[],
  mapping: ReadonlyMap<string | undefined, Rolename>,
): void {
  for (const member of clientTeam) member.role = mapping.get(member.riotId) ?? member.role;
}

function getSwappingRolesSummoners(state: LcState, { riotId, newRole }: RoleSwap) {
  const fromSummoner = getSummonerFromTeamsByRiotId(state, riotId)?.summoner;
  const toSummoner =
    fromSummoner && getTeamMemberByRole(teamOf(state, fromSummoner.teamKind), newRole)?.summoner;
  return { fromSummoner, toSummoner };
}

function flushRoleBasedSummonersData({ player }: LcSummoner): void {
  if (!player) return;
  player.rolesStats = null;
  player.badges = null;
}

function flushRoleBasedObservableSummonerData(player: LcPlayer): void {
  player.skillToFocus = null;
  player.pocketPick = null;
  player.performancePick = null;
  player.poorPerformanceBan = null;
  player.roleBan = null;
}
