/*
 * Looks up one player's name by summoner id with a single request, and turns both a failure and an
 * incomplete answer into null.
 */
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { getLogger, LolLoggingCategory } from '../../logging';
import type { LcuApiService } from '../rest/lcu-api-service.types';

const logger = getLogger(LolLoggingCategory.LcuStateService);

export type NamesApi = Pick<LcuApiService, 'getSummoner'>;

export interface PlayerName {
  gameName: string;
  riotId: string;
}

/** Asks the client who a summoner id is. A failure costs only the name. */
export async function fetchPlayerName(
  api: NamesApi,
  summonerId: number,
  logPrefix = '',
): Promise<PlayerName | null> {
  try {
    // The await has to stay inside the try: a bare returned promise would carry its rejection past
    // the catch to the caller.
    const summoner = await api.getSummoner(summonerId);
    logger.debug(`${logPrefix}summoner info response`, summoner);
    // Both halves are needed to form the `riotId`, so an empty tag line gives null just as a
    // missing summoner does.
    if (!summoner?.gameName || !summoner.tagLine) return null;
    return { gameName: summoner.gameName, riotId: formatUserRiotId(summoner.gameName, summoner.tagLine) };
  } catch (error) {
    logger.warn(`${logPrefix}fetching summoner info error`, { error: getErrorMessage(error) });
    return null;
  }
}
