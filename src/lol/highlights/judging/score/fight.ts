import { binarySearchAdvanced } from '@corvantile/common/utils/binary-search';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import {
  isChampionKillEvent,
  isEventForHighlight,
  type LiveGameEvent,
} from '@corvantile/game-lol/live-data/game-events';
import type { LiveGameState, LivePlayer } from '@corvantile/game-lol/live-data/live-game-state';
import type { HistoryOrder } from '../history-order';
import type { TimeWindow } from '../state-history';

export interface Fight {
  /** One entry for each death, so a player may be there twice. */
  allyDeaths: LivePlayer[];
  enemyDeaths: LivePlayer[];
  /** Who shared an event with the player, each at the `orderIndex`, with holes. */
  participants: LivePlayer[];
  /** In the order of the match history, with holes. */
  allDeathsMap: LivePlayer[];
}

/** Who plays, on whose side. */
export interface Lineup {
  activePlayer: LiveGameState['activePlayer'];
  players: readonly LivePlayer[];
}

export type FightOutcome = 'won' | 'loss' | 'tie';

/** The last event where all lie before the time. */
export function getStartHighlightEventIndex(gameEvents: readonly LiveGameEvent[], startTime: number): number {
  return binarySearchAdvanced(gameEvents, ({ eventTime }) => eventTime - startTime, 'rightNearest');
}

export function eventsWithin(gameEvents: readonly LiveGameEvent[], window: TimeWindow): LiveGameEvent[] {
  const rest = gameEvents.slice(getStartHighlightEventIndex(gameEvents, window.startTime));
  const end = rest.findIndex(({ eventTime }) => eventTime > window.endTime);
  return end === -1 ? rest : rest.slice(0, end);
}

/** Only the events that name the player count: what happens elsewhere on the map is not this fight. */
export function calcFight(
  events: readonly LiveGameEvent[],
  { activePlayer, players }: Lineup,
  inHistoryOrder: HistoryOrder,
): Fight {
  const fight: Fight = { allyDeaths: [], enemyDeaths: [], participants: [], allDeathsMap: [] };
  const ownName = parseUserRiotId(activePlayer.riotId).gameName;
  if (!ownName) return fight;
  const ownTeam = players.find(({ riotId }) => riotId === activePlayer.riotId)?.team;
  const ordered = inHistoryOrder(players);
  const byName = new Map(players.map((player) => [player.gameName, player]));

  for (const event of events) {
    const names = namesIn(event);
    if (!names.includes(ownName)) continue;
    for (const player of names.map((name) => byName.get(name))) {
      if (player) fight.participants[player.orderIndex] ??= player;
    }
    const victim = isChampionKillEvent(event) && event.victimGameName && byName.get(event.victimGameName);
    if (!victim) continue;
    (victim.team === ownTeam ? fight.allyDeaths : fight.enemyDeaths).push(victim);
    fight.allDeathsMap[ordered.indexOf(victim)] = victim;
  }
  return fight;
}

export function calcOutcome(allyDeathsCount: number, enemyDeathsCount: number): FightOutcome {
  if (allyDeathsCount === enemyDeathsCount) return 'tie';
  return allyDeathsCount < enemyDeathsCount ? 'won' : 'loss';
}

function namesIn(event: LiveGameEvent): string[] {
  if (!isEventForHighlight(event)) return [];
  return [
    event.killerGameName,
    ...(isChampionKillEvent(event) ? [event.victimGameName] : []),
    ...('assistersGameNames' in event ? event.assistersGameNames : []),
  ].filter(Boolean);
}
