/*
 * Searches that turn a Riot ID, a role or a champion slug into a team member, over the converted
 * teams of the state or over the client's own list. The finders return the first match or
 * undefined, and hand out the very object that is in the list, so whoever writes to the result
 * changes the team itself.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcTeamMember } from '@corvantile/game-lol/live-companion/lc-team';
import { LcTeamKind } from '@corvantile/game-lol/types/game-flow';

type Team = readonly LcTeamMember[];

/** The running game, the content store and the backend each write a slug in a letter case of their own. */
export function isSameSlug(a: Nullable<string>, b: Nullable<string>): boolean {
  // Testing `a` is enough: a missing `b` becomes undefined, which equals no string. Two missing
  // slugs are therefore not the same.
  return !!a && a.toLowerCase() === b?.toLowerCase();
}

export function teamOf(state: LcState, teamKind: LcTeamKind): LcTeamMember[] {
  // This is the state's own array, not a copy.
  return teamKind === LcTeamKind.ALLY ? state.alliesTeam : state.enemiesTeam;
}

/** Finds nobody for a missing Riot ID, although hidden players have none either. */
export function getTeamMemberByRiotId(team: Team, riotId: Nullable<string>): LcTeamMember | undefined {
  return team.find(({ summoner }) => riotId && summoner?.riotId === riotId);
}

export function getTeamMemberByRole(team: Team, role: Rolename): LcTeamMember | undefined {
  // If two members hold the same role, the one listed first is found.
  return team.find(({ summoner }) => summoner?.role === role);
}

export function getTeamMemberByChampionSlug(team: Team, slug: Nullable<string>): LcTeamMember | undefined {
  return team.find(({ champion }) => isSameSlug(champion?.slug, slug));
}

export function getSummonerFromTeamsByRiotId(state: LcState, riotId: string): LcTeamMember | undefined {
  // Allies are searched first. The joined array is new, but its members are still those of the
  // state.
  return getTeamMemberByRiotId([...state.alliesTeam, ...state.enemiesTeam], riotId);
}

export function getSummonerFromList(
  riotId: Nullable<string>,
  members: readonly LcuTeamMember[],
): LcuTeamMember | undefined {
  return members.find((member) => riotId && member.riotId === riotId);
}
