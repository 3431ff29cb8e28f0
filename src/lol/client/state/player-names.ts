import { formatUserRiotId, parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import type { Timers } from '@corvantile/framework/time/waits';
import type { LcuState, LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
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

/** The state with the names that it lacks, as far as they are known by now. */
export async function nameMembers(state: LcuState, names: PlayerNames): Promise<LcuState> {
  const { riotId, summonerId: userId } = state.observableSummoner ?? {};
  // The user needs no lookup, and is found by name in many places.
  const user = riotId ? { riotId, gameName: parseUserRiotId(riotId).gameName } : null;
  const nameOf = (id: number) => (user && id === userId ? user : names.find(id));
  const complete = (team: readonly LcuTeamMember[]) =>
    Promise.all(
      team.map(async (member) =>
        member.riotId || !member.summonerId ? member : { ...member, ...(await nameOf(member.summonerId)) },
      ),
    );
  const [allies, enemies] = await Promise.all([complete(state.allies), complete(state.enemies)]);
  return { ...state, allies, enemies };
}
