/*
 * Plays an Arena match in which two players answer to one name, and checks whom each event is
 * credited to. deeds adds the new events, sets the scoreboard's totals, sends the record through
 * tellApart and normalizeData, and turns the resulting names back into Riot IDs. The steps build
 * on each other: counts and events carry over, so their order matters.
 */
import { normalizeData } from '@corvantile/game-lol/live-data/normalize-data';
import { expect, test } from 'vitest';
import { clientStateOf, player, recordAt } from '../live-data.fixture';
import { Namesakes } from './namesakes';

type Scores = [kills: number, deaths: number, assists: number];

test.each([
  ['his name', 'Me', 'Me#EUW', 'Me#2'],
  ['his champion, by whom events call players while he streams', 'Udyr', 'Me#EUW', 'Them#2'],
])('in Arena, whoever shares %s with the user keeps his own deeds', (_, name, user, other) => {
  const namesakes = new Namesakes();
  const kill = (VictimName = 'Prey', Assisters: string[] = []) => ({
    EventName: 'ChampionKill',
    EventTime: 1,
    KillerName: name,
    VictimName,
    Assisters,
  });
  const repeated = { EventName: 'Multikill', EventTime: 1, KillerName: name, KillStreak: 2 };
  // Grows from call to call, as the game repeats its earlier events in each record.
  const events: object[] = [];

  /** Whose the events of a new record are. */
  function deeds(news: object[], ofUser: Scores, ofOther: Scores) {
    events.push(...news);
    const players = [
      { riotId: user, champion: 'Udyr', scores: ofUser },
      { riotId: other, champion: 'Udyr', scores: ofOther },
      { riotId: 'Prey#1', champion: 'Jinx', scores: [0, 0, 0] },
    ].map(({ riotId, champion, scores: [kills = 0, deaths = 0, assists = 0] }) =>
      player(riotId, champion, { team: 'ORDER', scores: { kills, deaths, assists } }),
    );
    const record = recordAt(1, { players, events: events as never });
    record.gameData.gameMode = 'CHERRY';
    const { gameEvents, players: named } = normalizeData(
      clientStateOf(user, other, 'Prey#1'),
      namesakes.tellApart(record),
      new Map(),
      {},
    );
    const who = (gameName: string) => named.find((one) => one.gameName === gameName)?.riotId;
    // Only the events that this call added are reported.
    return gameEvents.slice(-news.length).map((event) => {
      const { killerGameName, victimGameName, assistersGameNames } = event as never as Record<string, never>;
      return [killerGameName, victimGameName, ...(assistersGameNames ?? [])].map((one) => one && who(one));
    });
  }

  // Only the other's kills have grown, from 0 to 2, so both are his, and the Multikill follows the
  // kill before it.
  expect(deeds([kill(), kill(), repeated], [0, 0, 0], [2, 0, 0])).toEqual([
    [other, 'Prey#1'],
    [other, 'Prey#1'],
    [other, undefined],
  ]);
  expect(deeds([kill()], [1, 0, 0], [2, 0, 0])).toEqual([[user, 'Prey#1']]);
  // Killer and victim bear the same name here. Each deed is settled by its own count: the other's
  // kills went from 2 to 3, the user's deaths from 0 to 1.
  expect(deeds([kill(name)], [1, 1, 0], [3, 0, 0])).toEqual([[other, user]]);
  expect(deeds([{ ...kill('Prey', [name]), KillerName: 'Prey' }], [1, 1, 0], [3, 0, 1])).toEqual([
    ['Prey#1', 'Prey#1', other],
  ]);
  // Both at once: in doubt they are the user's.
  expect(deeds([kill(), kill()], [2, 1, 0], [4, 0, 1])).toEqual([
    [user, 'Prey#1'],
    [user, 'Prey#1'],
  ]);
  // The doubtful step before has still recorded both counts, 2 and 4. So only the other has grown
  // now, from 4 to 5.
  expect(deeds([kill()], [2, 1, 0], [5, 0, 1])).toEqual([[other, 'Prey#1']]);
});
