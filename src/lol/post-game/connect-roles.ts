import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { PostGameMatchFragment } from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { LcTeamMember } from '@corvantile/game-lol/live-companion/lc-team';
import { getLogger, LolLoggingCategory } from '../logging';

const logger = getLogger(LolLoggingCategory.LolLcPostGameService);

/** Fills in the roles that the backend could not tell, in the given match. */
export function connectRoles(
  { matchId, participants }: PostGameMatchFragment,
  teamMembers: readonly LcTeamMember[],
): void {
  logger.debug('connecting roles: start', { matchId, members: teamMembers.length });
  const roles = new Map<string, Rolename>();
  for (const { summoner } of teamMembers)
    if (summoner?.role && summoner.riotId) roles.set(summoner.riotId, summoner.role);
  logger.debug('connecting roles: roleMap calculated', [...roles]);

  for (const participant of participants ?? []) {
    if (!participant?.gameName || !participant.tagLine) continue;
    if (participant.role && participant.role !== Rolename.UNKNOWN) continue;
    participant.role =
      roles.get(formatUserRiotId(participant.gameName, participant.tagLine)) ?? participant.role;
  }
  logger.debug('connecting roles: roles mapped', { matchId, participants: participants?.length });
}
