/*
 * Puts names on team members by two routes: from the user already known to the state, and from
 * lookups by summoner id for the others. The functions that take a state return a new one or the
 * same one, and leave the given teams unchanged.
 */
import { formatUserRiotId, parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import type { Timers } from '@corvantile/framework/time/waits';
import type { LcuObservableSummoner, LcuState, LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LcuApiService } from '../rest/lcu-api-service.types';
import { TimelyLookups } from './timely-lookups';

const logger = getLogger(LolLoggingCategory.LcuStateService);

const PATIENCE_MS = 1000;

export type NamesApi = Pick<LcuApiService, 'getSummoner'>;

export interface PlayerName {
  gameName: string;
  riotId: string;
}

/** By summoner id. */
export type PlayerNames = Pick<TimelyLookups<PlayerName, number>, 'find'>;

export function createPlayerNames(api: NamesApi, clock: Timers, onLate: () => void): PlayerNames {
  return new TimelyLookups<PlayerName, number>(clock, {
    patienceMs: PATIENCE_MS,
    onLate,
    async ask(summonerId) {
      const summoner = await api.getSummoner(summonerId);
      logger.debug('summoner info response', summoner);
      if (!summoner?.gameName || !summoner.tagLine) return null;
      return { gameName: summoner.gameName, riotId: formatUserRiotId(summoner.gameName, summoner.tagLine) };
    },
  });
}

/** The user needs no lookup, and is found by name in many places. */
export function nameUser(state: LcuState): LcuState {
  const { riotId, summonerId: userId } = state.observableSummoner ?? {};
  // An id of 0 stops here as well, so members listed with id 0 can't be mistaken for the user.
  if (!riotId || !userId) return state;
  const { gameName } = parseUserRiotId(riotId);
  const complete = (team: readonly LcuTeamMember[]) =>
    team.map((member) =>
      member.riotId || member.summonerId !== userId ? member : { ...member, riotId, gameName },
    );
  return { ...state, allies: complete(state.allies), enemies: complete(state.enemies) };
}

/** The state after a change of the user's name, which the teams have too. */
export function renameUser(state: LcuState, user: LcuObservableSummoner, riotId: string): LcuState {
  const { gameName } = parseUserRiotId(riotId);
  // Members are matched by the old name, so `user` must be the summoner as it was before the
  // change, with the new name only in `riotId`.
  const rename = (team: readonly LcuTeamMember[]) =>
    team.map((member) => (member.riotId === user.riotId ? { ...member, riotId, gameName } : member));
  return {
    ...state,
    observableSummoner: { ...user, riotId },
    allies: rename(state.allies),
    enemies: rename(state.enemies),
  };
}

/** The state with the names that it lacks, as far as they are known by now. */
export async function nameMembers(state: LcuState, names: PlayerNames): Promise<LcuState> {
  // The user goes first, which spares a request: a nameless member with the user's id has a
  // `riotId` after this step and is passed over below.
  const known = nameUser(state);
  // Spreading a null result adds nothing, so a member whose name isn't found keeps its other
  // fields and can be tried again on a later call. The order of the team is kept, whichever lookup
  // ends first.
  const complete = (team: readonly LcuTeamMember[]) =>
    Promise.all(
      team.map(async (member) =>
        member.riotId || !member.summonerId
          ? member
          : { ...member, ...(await names.find(member.summonerId)) },
      ),
    );
  const [allies, enemies] = await Promise.all([complete(known.allies), complete(known.enemies)]);
  return { ...known, allies, enemies };
}
