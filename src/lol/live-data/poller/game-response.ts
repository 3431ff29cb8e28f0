import type { Schema } from '@corvantile/common/utils/schema-validation';
import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { HIDDEN_RIOT_ID } from '@corvantile/game-lol/client/live-players';
import type {
  LiveApiActivePlayer,
  LiveApiPlayer,
  LolLiveData,
} from '@corvantile/game-lol/live-data/live-client-data';
import { boolean, listOf, number, oneOf, or, record, string } from '../../client/payloads/schema-words';

interface ResponseNames {
  summonerName: string;
  riotId?: string;
  riotIdGameName?: string;
  riotIdTagLine?: string;
}

export interface LolGameInternalApiResponse extends Omit<LolLiveData, 'activePlayer' | 'allPlayers'> {
  activePlayer: Omit<LiveApiActivePlayer, 'riotId'> & ResponseNames;
  allPlayers: (Omit<LiveApiPlayer, 'riotId'> & ResponseNames)[];
}

const names = {
  summonerName: or('', string),
  riotId: string,
  riotIdGameName: string,
  riotIdTagLine: string,
};

/** The game writes an error text in place of a part that it cannot tell, as of the bots that Arena lists. */
const part = (members: Record<string, object> = {}) => ({
  ...record({}, members),
  not: record({ error: string }),
});

const item = record(
  { itemID: number },
  {
    canUse: or(false, boolean),
    consumable: or(false, boolean),
    count: or(1, number),
    displayName: or('', string),
    price: or(0, number),
    slot: or(0, number),
  },
);

const player = record(
  { team: oneOf(['CHAOS', 'ORDER']) },
  {
    ...names,
    championName: or('', string),
    isDead: or(false, boolean),
    level: or(1, number),
    position: or('', string),
    items: or([], listOf(item)),
    scores: part({ assists: number, creepScore: number, deaths: number, kills: number, wardScore: number }),
    runes: part(),
    summonerSpells: part(),
  },
);

/** A spectator's record fails it: its active player is only an error text. */
export const gameResponseSchema: Schema = {
  $id: 'lol-game-internal-api-schema',
  ...record(
    {
      activePlayer: record({ level: number }, { ...names, currentGold: or(0, number) }),
      allPlayers: listOf(player),
      gameData: record({ gameTime: number }),
    },
    { events: record({}, { Events: { type: 'array' } }) },
  ),
};

/** On the loading screen the game lists nobody at first, and tells its own players that they are spectators. */
export function isOfLoadingGame(answer: unknown): boolean {
  return isRecord(answer) && Array.isArray(answer.allPlayers) && answer.allPlayers.length === 0;
}

/** Only this text counts, and only while the clock runs: in doubt the match is the user's own. */
export function isSpectatorsRecord(answer: unknown): boolean {
  if (!isRecord(answer) || !isRecord(answer.activePlayer) || !isRecord(answer.gameData)) return false;
  const { error } = answer.activePlayer;
  return typeof error === 'string' && /^spectator mode/i.test(error) && Number(answer.gameData.gameTime) > 1;
}

export function normalizeLolLiveData(response: LolGameInternalApiResponse): LolLiveData {
  const { activePlayer, allPlayers } = response;
  return {
    ...response,
    activePlayer: { ...activePlayer, riotId: findRiotId(activePlayer) || activePlayer.summonerName },
    allPlayers: allPlayers.map((player, index) => ({ ...player, riotId: parseRiotId(player, index) })),
  };
}

function parseRiotId(player: LolGameInternalApiResponse['allPlayers'][number], index: number): string {
  const { summonerName, riotId, position, team, isBot } = player;
  // Bots have no tag line, and two of them may share a name.
  const ofTheSeat = formatUserRiotId(summonerName, `${position}${team}${index}`);
  if (isBot) return ofTheSeat;
  return riotId === HIDDEN_RIOT_ID ? '' : findRiotId(player) || ofTheSeat;
}

function findRiotId({ summonerName, riotId, riotIdGameName, riotIdTagLine }: ResponseNames) {
  const whole = [summonerName, riotId].find((name) => name?.includes('#'));
  return whole ?? (riotIdGameName && riotIdTagLine && formatUserRiotId(riotIdGameName, riotIdTagLine));
}
