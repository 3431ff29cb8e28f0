import type { Schema } from '@corvantile/common/utils/schema-validation';
import { isRecord } from '@corvantile/corv-shared/common/types/lang';
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { HIDDEN_RIOT_ID } from '@corvantile/game-lol/client/live-players';
import type {
  LiveApiActivePlayer,
  LiveApiPlayer,
  LolLiveData,
} from '@corvantile/game-lol/live-data/live-client-data';
import { boolean, listOf, number, oneOf, record, string } from '../../client/payloads/schema-words';

/** What the game writes in place of a part that it cannot tell, as of the bots that Arena lists. */
interface ErrorRecord {
  error: string;
}

type FallibleParts = 'items' | 'scores' | 'runes' | 'summonerSpells';

type ResponsePlayer = Omit<LiveApiPlayer, 'riotId' | FallibleParts> & {
  [Part in FallibleParts]?: LiveApiPlayer[Part] | ErrorRecord | null;
} & { riotId?: string; riotIdGameName?: string; riotIdTagLine?: string };

export interface LolGameInternalApiResponse extends Omit<LolLiveData, 'activePlayer' | 'allPlayers'> {
  activePlayer: Omit<LiveApiActivePlayer, 'riotId'>;
  allPlayers: ResponsePlayer[];
}

const orError = (part: object) => ({ anyOf: [part, record({ error: string })] });

const item = record({
  canUse: boolean,
  consumable: boolean,
  count: number,
  displayName: string,
  itemID: number,
  price: number,
  slot: number,
});

const player = record({
  championName: string,
  summonerName: string,
  isDead: boolean,
  level: number,
  team: oneOf(['CHAOS', 'ORDER']),
  scores: orError(
    record({ deaths: number, kills: number, wardScore: number }, { assists: number, creepScore: number }),
  ),
  position: string,
  items: orError(listOf(item)),
});

/** A spectator's record fails it: its active player is only an error text. */
export const gameResponseSchema: Schema = {
  $id: 'lol-game-internal-api-schema',
  ...record(
    {
      activePlayer: record({ currentGold: number, level: number, summonerName: string }),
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
    activePlayer: { ...activePlayer, riotId: activePlayer.summonerName },
    allPlayers: allPlayers.map(normalizePlayer),
  };
}

function normalizePlayer(player: ResponsePlayer, index: number): LiveApiPlayer {
  const { items, scores, runes, summonerSpells, ...rest } = player;
  return {
    ...rest,
    riotId: parseRiotId(player, index),
    items: isTold(items) ? items : [],
    ...(isTold(scores) && { scores }),
    ...(isTold(runes) && { runes }),
    ...(isTold(summonerSpells) && { summonerSpells }),
  };
}

function isTold<Part>(part: Part): part is Exclude<Part, ErrorRecord | null | undefined> {
  return Array.isArray(part) || (isRecord(part) && part.error === undefined);
}

function parseRiotId(player: ResponsePlayer, index: number): string {
  const { summonerName, riotId, riotIdGameName, riotIdTagLine, position, team } = player;
  // Bots have no tag line, and two of them may share a name.
  const ofTheSeat = formatUserRiotId(summonerName, `${position}${team}${index}`);
  if (player.isBot) return ofTheSeat;
  if (riotId === HIDDEN_RIOT_ID) return '';
  if (summonerName.includes('#')) return summonerName;
  if (riotId?.includes('#')) return riotId;
  return riotIdGameName && riotIdTagLine ? formatUserRiotId(riotIdGameName, riotIdTagLine) : ofTheSeat;
}
