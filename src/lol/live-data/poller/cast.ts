import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { normalizeChampionName } from '@corvantile/game-lol/client/live-players';
import type { LiveApiPlayer, LolLiveData } from '@corvantile/game-lol/live-data/live-client-data';
import { Namesakes } from './namesakes';

type Champion = Pick<LiveApiPlayer, 'championName' | 'rawChampionName'>;

/** The first skin goes by the champion's name, and by none in records from before 2026. */
const SKIN_NAME = /^game_character_(?:skin_)?displayname_(.+?)(?:_\d+)?$/i;

/**
 * Who plays whom in a match, settled once. The game calls a champion by his form or his disguise, "Mega Gnar" or
 * whomever Neeko imitates, and lists the players as the scoreboard was last rearranged.
 */
export class Cast {
  readonly #champions = new Map<string, Champion>();
  #order: string[] = [];
  /** The player at this computer, while the game hides him among the others. */
  #userKey: string | undefined;
  #namesakes = new Namesakes();

  clear(): void {
    this.#champions.clear();
    this.#order = [];
    this.#userKey = undefined;
    this.#namesakes = new Namesakes();
  }

  settle(data: LolLiveData): LolLiveData {
    const players = new Map(data.allPlayers.map((player) => [keyOf(player), player]));
    // While it loads, the game may not know everybody.
    if (players.size !== this.#order.length || !this.#order.every((key) => players.has(key)))
      this.#order = [...players.keys()];
    // Where many play one champion, hidden players are not told apart.
    const isClear = players.size === data.allPlayers.length;
    const listed = isClear ? this.#order.map((key) => players.get(key)!) : data.allPlayers;
    const hiddenUser = this.#findHiddenUser(data);
    const { riotId } = data.activePlayer;
    const allPlayers = listed.map((player) => ({
      ...player,
      ...this.#championOf(player),
      ...(player === hiddenUser && { riotId }),
    }));
    return this.#namesakes.tellApart({ ...data, allPlayers });
  }

  #findHiddenUser({ activePlayer, allPlayers }: LolLiveData): LiveApiPlayer | undefined {
    const { riotId, abilities } = activePlayer;
    const isListed = allPlayers.some((player) => player.riotId.toLowerCase() === riotId.toLowerCase());
    if (isListed || !parseUserRiotId(riotId).tagLine) return undefined;
    const hidden = allPlayers.filter((player) => !player.riotId);
    const abilityIds = Object.values(abilities ?? {}).flatMap((ability) => ability?.id?.toLowerCase() ?? []);
    this.#userKey ??= keyOfOwner(hidden, abilityIds);
    return hidden.find((player) => keyOf(player) === this.#userKey);
  }

  #championOf(player: LiveApiPlayer): Champion {
    const { championName, rawChampionName, riotId, summonerName } = player;
    const alias = aliasOf(player);
    const key = `${keyOf(player)} ${alias}`;
    const known = this.#champions.get(key);
    if (known) return known;
    if (!alias || normalizeChampionName(rawChampionName) === alias.toLowerCase()) {
      this.#champions.set(key, { championName, rawChampionName });
      return { championName, rawChampionName };
    }
    // Not seen as himself yet. A hidden player goes by the champion's name.
    return {
      championName: riotId ? alias : summonerName,
      rawChampionName: `game_character_displayname_${alias}`,
    };
  }
}

/** Most of a champion's abilities begin with his name: "ViktorPassive" is Viktor's, and not Vi's. */
function keyOfOwner(players: readonly LiveApiPlayer[], abilityIds: readonly string[]): string | undefined {
  const candidates = players.map((player) => {
    const alias = (aliasOf(player) ?? normalizeChampionName(player.rawChampionName)).toLowerCase();
    return { player, alias, count: abilityIds.filter((id) => id.startsWith(alias)).length };
  });
  const [best] = candidates.toSorted((a, b) => b.count - a.count || b.alias.length - a.alias.length);
  return best?.count ? keyOf(best.player) : undefined;
}

function keyOf(player: LiveApiPlayer): string {
  return `${player.team} ${player.riotId || aliasOf(player) || player.summonerName}`;
}

function aliasOf({ rawSkinName }: LiveApiPlayer): string | undefined {
  return SKIN_NAME.exec(rawSkinName ?? '')?.[1];
}
