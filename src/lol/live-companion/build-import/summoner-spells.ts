/*
 * Puts a pair of summoner spells into the running champion select and reports the outcome as a
 * status. The pair is checked before the client is asked anything, then the player must be found
 * in the session's own team, and only then is the session patched.
 */
import type { SpellsImportData } from '@corvantile/game-lol/live-companion/build-import-request';
import { LcuSpellsImportStatus as Status } from '@corvantile/game-lol/types/build-import';
import type { LcuApiService } from '../../client/rest/lcu-api-service.types';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolLcImportsService);

export type SpellsApi = Pick<
  LcuApiService,
  'getCurrentSummoner' | 'getChampionSession' | 'patchChampSelectSession'
>;

/** A player takes two summoner spells into a match, and can choose them only during champion select. */
export async function importLolSpells(
  api: SpellsApi,
  { spellsIds }: Partial<SpellsImportData>,
): Promise<Status> {
  // The argument is partial, so the list may be absent: the array check has to stand before the
  // length.
  if (!Array.isArray(spellsIds) || spellsIds.length !== 2) return Status.INVALID_SPELLS_COUNT;
  const [spell1Id, spell2Id] = spellsIds;
  try {
    const [summoner, session] = await Promise.all([api.getCurrentSummoner(), api.getChampionSession()]);
    if (!summoner || !session?.myTeam.some(({ summonerId }) => summonerId === summoner.summonerId)) {
      logger.error("Unable to import spells, can't find game session");
      return Status.NO_GAME_SESSION;
    }
    return (await api.patchChampSelectSession({ spell1Id, spell2Id }))
      ? Status.SUCCESS
      : Status.INTERNAL_ERROR;
  } catch (error) {
    logger.error('Unable to import spells, error:', error);
    return Status.INTERNAL_ERROR;
  }
}
