/*
 * Reads the client's region and the current summoner; either can be refused with an error in the
 * log and null. The region is tried in several spellings, one after the other. The summoner needs
 * a game name and a tag line, while the rest is only reported when missing.
 */
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import type { Logger } from '@corvantile/framework/log-levels';
import type { LcuCurrentSummoner, LcuRegionLocale } from '@corvantile/game-lol/client/payloads';
import { readRiotRegion } from '@corvantile/game-lol/client/riot-region';
import { normalizeRegion } from '@corvantile/game-lol/format/normalization';

/** What `RegionLocaleSchema` lets through. */
export interface RawRegionLocale {
  webRegion: string;
  region?: string;
}

/** What `SummonerSchema` lets through. */
export interface LcuSummoner extends Partial<LcuCurrentSummoner> {
  summonerId: number;
}

export function normalizeRegionLocale(data: RawRegionLocale, logger: Logger): LcuRegionLocale | null {
  logger.info('normalizeRegionLocale', data);
  // The first attempt that gives a region wins, so the web region goes before the separate region
  // field. For "staging.na.lol" the second part, "na", gives NA.
  const webRegion =
    normalizeRegion(data.webRegion) ??
    normalizeRegion(data.webRegion.split('.')[1]) ??
    // Nobody has seen what the younger regions' clients tell, which may be the platform's id, "sg2".
    readRiotRegion(data.webRegion) ??
    readRiotRegion(data.region);
  if (webRegion) return { webRegion, region: data.region };
  logger.error('Lcu region local normalization failed, webRegion is broken ', { webRegion: data.webRegion });
  return null;
}

export function normalizeCurrentSummoner(data: LcuSummoner, logger: Logger): LcuCurrentSummoner | null {
  logger.info('normalizeCurrentSummoner', data);
  const check = (name: keyof LcuCurrentSummoner) => {
    if (!isDef(data[name]))
      logger.error(`Lcu current summoner normalization failed, ${name} not found `, data);
    return isDef(data[name]);
  };
  // Stops at the first missing half, so the log names only that one.
  if (!check('gameName') || !check('tagLine')) return null;
  // Called for the log alone; the results are not used.
  for (const dispensable of ['profileIconId', 'accountId', 'summonerLevel'] as const) check(dispensable);
  const { gameName, tagLine, summonerId, profileIconId, accountId, summonerLevel } = data;
  // The schema does not describe the two name fields, hence the conversion to text.
  return {
    gameName: String(gameName),
    tagLine: String(tagLine),
    summonerId,
    profileIconId,
    accountId,
    summonerLevel,
  };
}
