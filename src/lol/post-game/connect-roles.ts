/*
 * Completes the backend's participants in place with the companion's roles, matched by formatted
 * Riot id.
 */
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { PostGameMatchFragment } from '@corvantile/game-lol/api/dynamic/operations.generated';
import { getLogger, LolLoggingCategory } from '../logging';
import type { CompanionFacts } from './unfinished-match';

const logger = getLogger(LolLoggingCategory.LolLcPostGameService);

/** Fills in the roles that the backend could not tell, in the given match. */
export function connectRoles(
  { matchId, participants }: PostGameMatchFragment,
  known: CompanionFacts['roles'],
): void {
  logger.debug('connecting roles: start', { matchId, known });
  const roles = new Map(known);
  for (const participant of participants ?? []) {
    // Without both halves of the name there is no key to look up, so the participant stays as it
    // is.
    if (!participant?.gameName || !participant.tagLine) continue;
    if (participant.role && participant.role !== Rolename.UNKNOWN) continue;
    // Falls back to the old value: a null stays null and an UNKNOWN stays UNKNOWN when the
    // companion has no entry.
    participant.role =
      roles.get(formatUserRiotId(participant.gameName, participant.tagLine)) ?? participant.role;
  }
  logger.debug('connecting roles: roles mapped', { matchId, participants: participants?.length });
}
