import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import type {
  LiveApiEvent,
  LiveApiPlayer,
  LolLiveData,
} from '@corvantile/game-lol/live-data/live-client-data';

type Deed = 'kills' | 'deaths' | 'assists';

/** One place in an event that names a player. */
interface Mention {
  place: string;
  deed: Deed;
  name: string;
}

const KILL = 'ChampionKill';

/**
 * The game's events leave the tag lines out, and call players by their champions while the user streams. So one name may
 * fit several, and in Arena no side tells who is meant. But the scoreboard counts with the events: he is meant whose
 * count has grown. Unless that is the user, he is named by his Riot ID then.
 */
export class Namesakes {
  /** By place. The name itself where that is all there is to know. */
  readonly #meant = new Map<string, string>();
  /** By player and deed, the count that the settled events explain. */
  readonly #explained = new Map<string, number>();

  tellApart(data: LolLiveData): LolLiveData {
    const events = data.events?.Events ?? [];
    const groups = groupsOf(data.allPlayers);
    if (groups.size === 0 || events.length === 0) return data;

    const open = events
      .flatMap((event) => mentionsIn(event))
      .filter(({ name, place }) => groups.has(name) && !this.#meant.has(place));
    for (const [, mentions] of Map.groupBy(open, ({ deed, name }) => `${deed} ${name}`))
      this.#settle(mentions, groups.get(mentions[0]!.name)!, data.activePlayer.riotId);
    return { ...data, events: { ...data.events, Events: this.#rename(events) } };
  }

  #settle(mentions: readonly Mention[], players: readonly LiveApiPlayer[], userId: string): void {
    const { deed, name } = mentions[0]!;
    const keyOf = ({ riotId }: LiveApiPlayer) => `${riotId} ${deed}`;
    const countOf = ({ scores }: LiveApiPlayer) => scores?.[deed] ?? 0;
    const grown = players.filter((player) => countOf(player) > (this.#explained.get(keyOf(player)) ?? 0));
    // Otherwise the scoreboard follows with the next record.
    if (grown.length === 0) return;
    for (const player of grown) this.#explained.set(keyOf(player), countOf(player));
    const [{ riotId }] = grown as [LiveApiPlayer];
    const isOther = grown.length === 1 && riotId.toLowerCase() !== userId.toLowerCase();
    for (const { place } of mentions) this.#meant.set(place, isOther ? riotId : name);
  }

  #rename(events: readonly LiveApiEvent[]): LiveApiEvent[] {
    let lastKill: Pick<LiveApiEvent, 'KillerName'> = {};
    let lastKiller: string | undefined;
    return events.map((event) => {
      const { EventID: id, KillerName, VictimName, Recipient } = event;
      if (event.EventName === KILL) {
        lastKill = event;
        lastKiller = this.#meant.get(`${id} kills`) ?? KillerName;
        return {
          ...event,
          KillerName: lastKiller,
          VictimName: this.#meant.get(`${id} deaths`) ?? VictimName,
          Assisters: event.Assisters?.map((name, index) => this.#meant.get(`${id} assists ${index}`) ?? name),
        };
      }
      // These two repeat the killer of the kill before them.
      if (event.EventName === 'Multikill' && KillerName === lastKill.KillerName)
        return { ...event, KillerName: lastKiller };
      if (event.EventName === 'FirstBlood' && Recipient === lastKill.KillerName)
        return { ...event, Recipient: lastKiller };
      return event;
    });
  }
}

function mentionsIn({ EventName, EventID: id, KillerName, VictimName, Assisters }: LiveApiEvent): Mention[] {
  if (EventName !== KILL) return [];
  return [
    { place: `${id} kills`, deed: 'kills', name: KillerName ?? '' },
    { place: `${id} deaths`, deed: 'deaths', name: VictimName ?? '' },
    ...(Assisters ?? []).map((name, index): Mention => ({
      place: `${id} assists ${index}`,
      deed: 'assists',
      name,
    })),
  ];
}

/** Who shares a name, by that name. A player's own name goes before a champion's. */
function groupsOf(players: readonly LiveApiPlayer[]): Map<string, LiveApiPlayer[]> {
  const known = players.filter(({ riotId, scores }) => riotId && scores);
  const groups = new Map([
    ...Map.groupBy(known, ({ championName }) => championName),
    ...Map.groupBy(known, ({ riotId }) => parseUserRiotId(riotId).gameName ?? ''),
  ]);
  return new Map([...groups].filter(([name, group]) => name && group.length > 1));
}
