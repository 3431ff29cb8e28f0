import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { isChampionKillLiveApiEvent } from './game-events';
import type { LiveApiPlayer, LolLiveData } from './live-client-data';

/**
 * Whether the user's game hides the players' names: then its kills call everybody by champion. The last kill that tells
 * counts, and undefined is for none.
 */
export function areNamesHidden({ allPlayers, events }: LolLiveData): boolean | undefined {
  for (const event of (events?.Events ?? []).toReversed()) {
    if (!isChampionKillLiveApiEvent(event)) continue;
    for (const name of [event.KillerName, event.VictimName, ...(event.Assisters ?? [])]) {
      const isName = allPlayers.some(({ riotId }) => parseUserRiotId(riotId).gameName === name);
      const players = allPlayers.filter(({ championName }) => championName === name);
      if (isName && players.length === 0) return false;
      if (!isName && players.length > 0 && players.every(isNamed)) return true;
    }
  }
  return undefined;
}

/** One who hides his own name is always called by champion, and so may be a bot. */
function isNamed({ riotId, summonerName, championName, isBot }: LiveApiPlayer): boolean {
  return !isBot && !!riotId && summonerName !== championName;
}
