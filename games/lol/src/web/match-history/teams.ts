/*
 * Tells who won, adds up figures and arranges the participants of a match for display. `isTeamWon`
 * and `getTeamMetrics` accept loose shapes, so the metrics can be summed over the players of a
 * team or over one player's games. `formatGameTeams` pairs red and blue row by row and leaves
 * gaps, while `formatGameTeam` lists one side without any. The lists passed in stay unchanged.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { sortBy, stringComparator } from '@corvantile/corv-shared/common/utils/sorting';
import { LolMatchTeamId, MatchResult, type VirtualQueue } from '../../api/dynamic/enums.generated';
import type {
  KdaFragment,
  MatchParticipantBaseFragment as Participant,
} from '../../api/dynamic/operations.generated';
import type { MaybeSlugAndName } from '../../rules/content';
import { isNoRoleQueueMatch } from '../../rules/match/queues';
import { roleListSortFn } from '../../rules/match/roles';
import { DefaultRoleNames } from '../../types/roles';
import { genProfilePath } from '../paths';

interface TeamResult {
  id?: Nullable<LolMatchTeamId>;
  teamId?: Nullable<LolMatchTeamId>;
  result: Nullable<MatchResult>;
}

interface Figures {
  kda?: Nullable<KdaFragment>;
  gold?: Nullable<number>;
  damageToChampions?: Nullable<number>;
}

type WithChampion = Participant & { champion: MaybeSlugAndName };

export function isTeamWon(teamId: Nullable<LolMatchTeamId>, teams: Nullable<readonly TeamResult[]>): boolean {
  // The presence of the `id` key decides, not its value: a team with `id: null` isn't looked up by
  // `teamId`. With no teams or no match the result is undefined, which counts as not won.
  return teams?.find((team) => ('id' in team ? team.id : team.teamId) === teamId)?.result === MatchResult.WON;
}

export function getTeamMetrics(participants: readonly Figures[]) {
  const sum = (figureOf: (participant: Figures) => Nullable<number>) =>
    participants.reduce((total, participant) => total + (figureOf(participant) ?? 0), 0);
  // A missing figure adds 0. The leading 0 in `Math.max` keeps an empty list from giving
  // -Infinity.
  return {
    kda: { k: sum(({ kda }) => kda?.k), d: sum(({ kda }) => kda?.d), a: sum(({ kda }) => kda?.a) },
    gold: sum(({ gold }) => gold),
    maxDamage: Math.max(0, ...participants.map(({ damageToChampions }) => damageToChampions ?? 0)),
  };
}

export function profileLinkOf({ region, gameName, tagLine }: Participant): string | null {
  // An empty string counts as missing, like null.
  return region && gameName && tagLine ? genProfilePath(region, gameName, tagLine) : null;
}

/** Five rows of two opponents: by role, or by name in a queue without roles. */
export function formatGameTeams(participants: readonly WithChampion[], queue: Nullable<VirtualQueue>) {
  const hasRoles = !isNoRoleQueueMatch(queue);
  const columnOf = (id: LolMatchTeamId) => {
    const side = participants.filter(({ team }) => team === id).map(formatParticipant);
    // By role, `find` takes the first player of a role; a second one, or a player without a role,
    // gets no row.
    return hasRoles
      ? DefaultRoleNames.map((rolename) => side.find(({ role }) => role === rolename))
      : sortBy(side, ({ gameName }) => gameName, stringComparator);
  };
  const [red, blue] = [columnOf(LolMatchTeamId.RED), columnOf(LolMatchTeamId.BLUE)];
  // The role names also set the number of rows, so without roles they still limit a side to five
  // names.
  return DefaultRoleNames.map((rolename, row) => ({
    rolename: hasRoles ? rolename : null,
    red: red[row] ?? null,
    blue: blue[row] ?? null,
  }));
}

/** In the order of the roles; of two with the same role the later comes first. */
export function formatGameTeam<Member extends Participant>(
  participants: readonly Member[],
  teamId: LolMatchTeamId,
): Member[] {
  // `filter` makes a new array, so the in-place `reverse` and `sort` don't touch the caller's. The
  // stable sort keeps the reversed order among equal roles.
  return participants
    .filter(({ team }) => team === teamId)
    .reverse()
    .sort(roleListSortFn);
}

function formatParticipant(participant: WithChampion) {
  const {
    gameName,
    tagLine,
    role,
    champion: { slug, name },
  } = participant;
  return { gameName, tagLine, role, profileLink: profileLinkOf(participant), champion: { slug, name } };
}
