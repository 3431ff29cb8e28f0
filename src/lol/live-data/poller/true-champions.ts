import { normalizeChampionName } from '@corvantile/game-lol/client/live-players';
import type { LiveApiPlayer, LolLiveData } from '@corvantile/game-lol/live-data/live-client-data';

type Champion = Pick<LiveApiPlayer, 'championName' | 'rawChampionName'>;

/** Records from before 2026 have no such name for a champion's first skin. */
const SKIN_NAME = /^game_character_skin_displayname_(.+)_\d+$/i;

/**
 * Settles who plays whom, once for a match. The game calls a champion by his form or his disguise: "Mega Gnar", or
 * whomever Neeko imitates.
 */
export class TrueChampions {
  readonly #champions = new Map<string, Champion>();

  clear(): void {
    this.#champions.clear();
  }

  settle(data: LolLiveData): LolLiveData {
    return { ...data, allPlayers: data.allPlayers.map((player) => this.#settlePlayer(player)) };
  }

  #settlePlayer(player: LiveApiPlayer): LiveApiPlayer {
    const alias = SKIN_NAME.exec(player.rawSkinName ?? '')?.[1];
    const key = `${player.team} ${player.riotId || alias || player.summonerName}`;
    const { championName, rawChampionName } = player;
    const isHimself = !alias || normalizeChampionName(rawChampionName) === alias.toLowerCase();
    if (isHimself && !this.#champions.has(key)) this.#champions.set(key, { championName, rawChampionName });
    return { ...player, ...(this.#champions.get(key) ?? (alias && championOf(alias, player))) };
  }
}

/** Of one who has not been seen as himself yet. A hidden player goes by the champion's name. */
function championOf(alias: string, { riotId, summonerName }: LiveApiPlayer): Champion {
  return {
    championName: riotId ? alias : summonerName,
    rawChampionName: `game_character_displayname_${alias}`,
  };
}
