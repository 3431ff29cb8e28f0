/*
 * Drives a poller through its public methods and checks what it sends on the bus, what it logs and
 * how often it asks the game. Two ways of use occur: a started poller, whose polls and retries
 * wait for the bed's clock, and single calls of fetchAllDataWithRetry on a poller that was not
 * started, which ask once and give the normalised answer or null. Requests finish in their own
 * time while pauses end only by clock.advance, so the tests wait for a log line before they move
 * the clock on.
 */
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import { clientLinkBed, eventually } from '../../client/client-link.fixture';
import { item, player, recordAt } from '../live-data.fixture';
import { GameDataPoller } from './game-data-poller';

/**
 * A text cut at each occurrence has one piece more than there are occurrences: "a|b|c" cut at "|"
 * gives 3 pieces, so 2.
 */
const timesLogged = (text: string) => loggedText().split(text).length - 1;

async function pollerBed() {
  const bed = clientLinkBed();
  const { bus, agent, clock, liveApi } = bed;
  // The poller needs the port when it is built, so the API has to listen first.
  const poller = bed.own(new GameDataPoller(bus, agent, clock, await liveApi.listen()));
  return {
    ...bed,
    poller,
    records: bed.heard(LolEventBusKeys.LOL_LIVE_DATA),
    /** What the poller makes of this answer. */
    fetchWith(answer: object) {
      // The poller is not started here, so a refused answer is not asked for again and one call
      // means one request.
      liveApi.site.misbehave({ instead: () => Response.json(answer) });
      return poller.fetchAllDataWithRetry();
    },
    async untilLogged(text: string, times: number) {
      // The count must match exactly, so a line that is logged too often fails as well as a
      // missing one.
      await eventually(() => expect(timesLogged(text)).toBe(times));
    },
  };
}

test('a silent game is asked six times in a poll, and again a second later, until it answers', async () => {
  const { poller, clock, match, liveApi, records, untilLogged } = await pollerBed();
  await match.open('lane');
  liveApi.goAway();
  poller.start();
  // The second start must change nothing. A second chain of polls would raise the counts of log
  // lines and requests below.
  poller.start();
  await clock.advance(1000);
  for (let retries = 1; retries <= 5; retries++) {
    // The pause is granted only after a request has failed. Moving the clock before this line
    // appears would spend the 500 ms while no retry waits for them.
    await untilLogged('Will retry get lol game data in 500ms', retries);
    await clock.advance(500);
  }
  await untilLogged('empty data', 1);
  // One first request and five retries.
  expect(liveApi.site.requests()).toHaveLength(6);

  liveApi.comeBack();
  // The failed poll must not have ended the polling: one more pause of a second brings the next.
  await clock.advance(1000);
  await eventually(() =>
    expect(records).toMatchObject([{ activePlayer: { riotId: 'Night Owl#EUW', level: 11 } }]),
  );
  poller.stop();
  expect(clock.pendingTimers).toBe(0);
});

test('a stop ends the retries after the one that is waiting', async () => {
  const { poller, clock, liveApi, untilLogged } = await pollerBed();
  poller.start();
  await clock.advance(1000);
  await untilLogged('Will retry', 1);
  // The stop comes after the first retry was granted, so that retry still runs. When it fails too,
  // the poller is asked again whether it may retry, and now refuses: 2 requests in all, and no
  // timer is left.
  poller.stop();
  await clock.advance(500);
  await untilLogged('empty data', 1);
  expect([liveApi.site.requests().length, clock.pendingTimers]).toEqual([2, 0]);
});

test("Arena's null and error parts count as absent", async () => {
  const { poller, match } = await pollerBed();
  await match.open('lane', 'arena');
  const { allPlayers } = (await poller.fetchAllDataWithRetry())!;
  expect(allPlayers[0]).not.toHaveProperty('runes');
  // The tag is made of position, team and index. Here the position is empty, the team is CHAOS and
  // the index 20. Items that are absent become an empty list.
  expect(allPlayers[20]).toMatchObject({ riotId: 'Unknown#CHAOS20', items: [] });
  expect(JSON.stringify(allPlayers)).not.toContain('error');
});

test('every player gets a Riot ID of their own', async () => {
  const { fetchWith } = await pollerBed();
  const scores = { kills: 0, deaths: 0, wardScore: 0 };
  const allPlayers = [
    { summonerName: 'Annie Bot', isBot: true, position: 'BOTTOM' },
    { summonerName: 'First#1', riotId: 'Other#1' },
    { summonerName: 'Old', riotId: 'Second#2' },
    { summonerName: 'Old', riotIdGameName: 'Third', riotIdTagLine: '3' },
    { summonerName: 'Old' },
  ].map((names) => ({ ...player('', 'Murk', { scores }), ...names }));
  const data = await fetchWith({ ...recordAt(1), allPlayers });
  // Each entry takes a different way. The bot gets the tag of his seat, BOTTOM, CHAOS and 0. Then
  // come a summoner name that already holds a "#" and so wins over riotId, a whole riotId, and a
  // name joined from its two halves. The last has nothing but a bare name, so his seat, 4, makes
  // it unique.
  expect(data?.allPlayers.map(({ riotId }) => riotId)).toEqual([
    'Annie Bot#BOTTOMCHAOS0',
    'First#1',
    'Second#2',
    'Third#3',
    'Old#CHAOS4',
  ]);
});

test('whatever a champion looks like, and wherever he is listed, he stays who he is and where he was', async () => {
  const { poller, match } = await pollerBed();
  const as = { name: 'Great Gorrum', alias: 'GorrumBig' };
  match.quirks = {
    hidden: [6],
    guises: [5, 6].map((cellId) => ({ cellId, from: 300, until: 900, as })),
    scoreboard: { from: 900, order: [9, 8, 7, 6, 5, 4, 3, 2, 1, 0] },
  };
  const champions = async () => {
    const { allPlayers } = (await poller.fetchAllDataWithRetry())!;
    return allPlayers.slice(5, 7).map((one) => [one.riotId, one.championName, one.rawChampionName]);
  };
  await match.open('lane');
  // The second of the two is hidden, so his Riot ID stays empty and he can be told only by his
  // champion.
  const settled = [
    ['WWWWWWWWWWWWWWWW#WWWWW', 'Gorrum', 'game_character_displayname_Gorrum'],
    ['', 'Vesper', 'game_character_displayname_Vesper'],
  ];
  expect(await champions()).toEqual(settled);
  // 20:00 is second 1200, past the 900 from which the scoreboard is turned round. Places 5 and 6
  // of that order hold 4 and 3, so equal rows mean that the old places were restored.
  await match.advanceTo('20:00');
  expect(await champions()).toEqual(settled);
});

test.each(['ranked', 'arena'] as const)(
  'a user whom the game hides among others has his name in %s',
  async (mode) => {
    const { poller, match } = await pollerBed();
    match.quirks = { hidden: [1, 2, 3, 7] };
    await match.open('lane', mode);
    const { allPlayers } = (await poller.fetchAllDataWithRetry())!;
    // Of the hidden 1, 2 and 3, only 2 is the user and gets his name back. The others keep the
    // empty Riot ID.
    expect(allPlayers.slice(0, 4)).toMatchObject([
      { riotId: 'Oakenshin#EUW' },
      { riotId: '' },
      { riotId: 'Night Owl#EUW', championName: 'Ysolde' },
      { riotId: '' },
    ]);
  },
);

test('without the name of a skin, the champion who was seen first counts', async () => {
  const { fetchWith } = await pollerBed();
  const champions = [];
  // Both answers go to one poller without a start or stop in between, since either would forget
  // the champion that was settled.
  for (const champion of ['Ysolde', 'Jinx']) {
    const data = await fetchWith({
      ...recordAt(1),
      allPlayers: [{ ...player('Me#EUW', champion), scores: { kills: 0, deaths: 0, wardScore: 0 } }],
    });
    champions.push(data?.allPlayers[0]?.championName);
  }
  expect(champions).toEqual(['Ysolde', 'Ysolde']);
});

test('whatever the game drops or leaves empty costs only that', async () => {
  const { fetchWith } = await pollerBed();
  const riotId = 'Me#EUW';
  const { currentGold: _, ...activePlayer } = { ...recordAt(1).activePlayer, summonerName: null };
  const { championName: __, ...lean } = {
    ...player(riotId, 'Ysolde', { items: [item(1)] }),
    summonerName: '',
    isDead: null,
    scores: { kills: 2, wardScore: null },
    runes: {},
  };
  const { price: ___, ...unpriced } = item(2);
  const full = player('You#EUW', 'Murk', { level: 7 });
  // A missing price has a default, 0, but an item without an ID is of no use and is dropped alone.
  // Its owner keeps his level.
  const allPlayers = [
    lean,
    { ...full, items: [unpriced] },
    { ...full, items: [{ ...item(3), itemID: null }] },
  ];
  expect(await fetchWith({ ...recordAt(1), activePlayer, allPlayers, events: null })).toMatchObject({
    activePlayer: { riotId, currentGold: 0 },
    allPlayers: [
      { riotId, isDead: false, scores: { kills: 2 }, items: [item(1)] },
      { level: 7, items: [{ itemID: 2, price: 0 }] },
      { level: 7, items: [] },
    ],
  });
});

test("a spectator's record is told and refused, and the log gets the reason without the record", async () => {
  const { fetchWith, heard, poller, match } = await pollerBed();
  const spectated = heard(LolEventBusKeys.LOL_SPECTATED_GAME);
  // A player's own game says that he watches it, until it knows its players.
  await match.open('loading');
  // The empty player list ends the fetch before the spectator's text is looked at, so nothing is
  // sent.
  expect([await poller.fetchAllDataWithRetry(), spectated.length]).toEqual([null, 0]);
  const activePlayer = { error: "Spectator mode doesn't currently support this feature" };
  // At 900 s the text counts. The event goes out first, and then the record fails the schema
  // because its active player has no level.
  expect(await fetchWith({ ...recordAt(900), activePlayer })).toBeNull();
  expect(spectated).toHaveLength(1);
  expect(loggedText()).toMatch(/Schema id = lol-game-internal-api-schema.*level/s);
  expect(loggedText()).not.toContain('Ysolde');
});
