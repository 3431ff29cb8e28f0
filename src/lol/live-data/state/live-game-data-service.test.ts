/*
 * Feeds records of the live game to the service and checks the state, the timeline and the bus
 * messages that come of them. Besides the records, the service takes in what the client knows
 * about the players, static content about items, and figures that arrive between two polls. Time
 * is whatever a record says, so no clock is needed. In several tests the order of calls is the
 * point: an earlier record decides what counts as news, as a gain or as a repetition in a later
 * one.
 */
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import type { LiveApiPlayer, LolLiveData } from '@corvantile/game-lol/live-data/live-client-data';
import { calcPlayerNetworth } from '@corvantile/game-lol/live-data/player-stats';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import {
  clientStateOf,
  item,
  ITEMS,
  liveGameBed,
  NOTABLE_TYPES,
  player,
  recordAt,
} from '../live-data.fixture';

/**
 * Gives content and client state before any record. The timeline is fetched while still empty, so
 * the tests that read it later also show that the service goes on filling the same map.
 */
function readyBed() {
  const bed = liveGameBed();
  bed.storage.setStaticData(ITEMS, NOTABLE_TYPES, NOTABLE_TYPES, {});
  bed.service.setLcuStateData(clientStateOf('Me#EUW', 'Friend#EUW'));
  return { ...bed, timeline: bed.service.getGameStateTimeLine() };
}

/**
 * Without the last argument Assisters is undefined, so the service also meets kills that have no
 * such list.
 */
const kill = (EventTime: number, KillerName: string, VictimName: string, Assisters?: string[]) => ({
  EventName: 'ChampionKill',
  ...{ EventTime, KillerName, VictimName, Assisters },
});

test('the state needs no static data: with them the items follow, which are no news by then', () => {
  const { service, storage, heard } = liveGameBed();
  const firsts = heard(LolEventBusKeys.LOL_FIRST_LIVE_DATA);
  const news = heard(LolEventBusKeys.LOL_NEW_EVENTS);
  const players = (level: number) => [player('Me#EUW', 'Ysolde', { level, items: [item(1)] })];
  // No item content is there yet, so the state comes about with an empty item list although the
  // record holds an item.
  service.setLiveGameData(recordAt(10, { players: players(5) }));
  service.setLiveGameData(recordAt(11, { players: players(6) }));
  service.setCurrentPlayerCsData(7);
  service.setJungleTimerData({ Blue: { name: 'Blue', alive: true }, Red: { name: 'Red', alive: true } });
  // Names only Red. Blue must survive from the call before, so the camps are merged and not
  // replaced.
  service.setJungleTimerData({ Red: { name: 'Red', alive: false } });
  expect(service.getState()).toMatchObject({
    gameData: { gameTime: 11 },
    players: [{ level: 6, items: [] }],
    activePlayerStats: { cs: 7 },
    jungleCamps: { Blue: { alive: true }, Red: { alive: false } },
  });

  storage.setStaticData(ITEMS, NOTABLE_TYPES, NOTABLE_TYPES, null);
  // Works through the held record again; no new one is needed for the items to appear.
  service.tryToProcessState();
  expect(service.getState()?.players).toMatchObject([{ items: [{ shouldShowNotification: true }] }]);
  // The step from level 5 to 6 is the only news. The item was in the record all along, and its
  // late appearance in the state must not be announced as a purchase.
  expect([firsts.length, news.flat()]).toMatchObject([1, [{ eventName: 'LevelUp' }]]);
});

test('players take their names from the client, their team from the user, and their items from the content', () => {
  const { service } = readyBed();
  const players = [
    player('Stranger#1', 'Murk', { team: 'ORDER', position: 'JUNGLE' }),
    player('ME#euw', 'Ysolde', {
      position: 'MIDDLE',
      items: [1, 2, 3, 99].map((id) => item(id, '%i:ornnIcon% Axe')),
    }),
    player('Odrin bot#CHAOS2', 'Odrin', { isBot: true, rawChampionName: undefined }),
  ];
  // Only Q has a level. The passive without one and the empty W must both be missing from the
  // state.
  const abilities = { Passive: { id: 'P' }, Q: { abilityLevel: 2, id: 'YsoldeQ' }, W: null };
  // The active player bears his champion's name here, yet he has to be recognised as the user,
  // Me#EUW.
  const activePlayer = { riotId: 'Ysolde', summonerName: 'Ysolde', currentGold: 1, level: 2, abilities };
  service.setLiveGameData({
    activePlayer,
    allPlayers: players,
    gameData: { gameTime: 5, gameMode: 'CHERRY' },
  });

  const state = service.getState()!;
  expect(state.activePlayer).toMatchObject({ riotId: 'Me#EUW', teamSide: 'CHAOS', generalRunesIds: [] });
  expect(state.activePlayer.abilities).toEqual({ Q: abilities.Q });
  // The user's own side becomes BLUE, whichever the game calls it, so CHAOS is BLUE and ORDER is
  // RED here. A player unknown to the client loses his Riot ID, and the user's takes the client's
  // spelling instead of "ME#euw".
  expect(state.players).toMatchObject([
    { riotId: '', team: 'RED', position: 'JUNGLE', scores: { kills: 0 } },
    { riotId: 'Me#EUW', gameName: 'Me', team: 'BLUE', position: null, championSlug: 'ysolde' },
    { riotId: 'Odrin Bot', gameName: 'Odrin Bot', championSlug: 'unknown' },
  ]);
  // Four items go in and three come out, because an ID that the content does not list leaves no
  // item. The icon markup in the name is replaced too.
  expect(state.players[1]?.items).toMatchObject([
    { displayName: "Ornn's Axe", totalCost: 3000, isCoreItem: true, shouldShowNotification: true },
    { isCoreItem: false, shouldShowNotification: false },
    { totalCost: 0, isCoreItem: false, shouldShowNotification: true },
  ]);
});

test.each([
  ['BOTTOM', 840, [4100, 4100, 4100]],
  ['BOTTOM', 400, [4100, 3000, 3000]],
  ['MIDDLE', 840, [4100, 3000, 3000]],
])('boots that a player in %s no longer lists at %i s are worth', (position, time, worth) => {
  const { service } = readyBed();
  const worthWith = (gameTime: number, ...items: number[]) => {
    const players = [player('Me#EUW', 'Ysolde', { position, items: items.map((id) => item(id)) })];
    service.setLiveGameData(recordAt(gameTime, { players }));
    return calcPlayerNetworth(service.getState()!.players[0]);
  };
  // The calls run from left to right, so the three records arrive in order of time. The first
  // lists items 1 and 4, worth 4100 together, and the others only item 1, worth 3000. For BOTTOM
  // the missing 1100 still count if the boots vanish at 840 s, but not if they vanish at 400 s.
  // For MIDDLE they are lost even at 840 s.
  expect([worthWith(time - 1, 1, 4), worthWith(time, 1), worthWith(900, 1)]).toEqual(worth);
});

test('a user whom the game hides is found by the champion that the client knows', () => {
  const { service } = readyBed();
  const state = clientStateOf('Me#EUW', 'Friend#EUW');
  // Only the user's entry gets a champion. It is the one link to the record below, where the
  // player of Ysolde has no Riot ID.
  state.allies[0]!.selectedChampionSlug = 'ysolde';
  service.setLcuStateData(state);
  const players = [player('Friend#EUW', 'Murk', { team: 'ORDER' }), player('', 'Ysolde', { level: 7 })];
  service.setLiveGameData(recordAt(3, { players }));
  // The teams depend on this match too: the user's CHAOS becomes BLUE only once he is found, and
  // Friend on ORDER becomes RED.
  expect(service.getState()).toMatchObject({
    activePlayer: { riotId: 'Me#EUW', teamSide: 'CHAOS' },
    players: [{ team: 'RED' }, { riotId: 'Me#EUW', gameName: 'Me', team: 'BLUE', level: 7 }],
  });
});

test('in streamer mode the champions in the events stand for their players', () => {
  const { service } = readyBed();
  const players = [player('Me#EUW', 'Ysolde'), player('Friend#EUW', 'Me'), player('', 'Murk')];
  // Ysolde is the user's champion and Murk that of a hidden player. The first has to be turned
  // into a name, while the second is all there is to call him by.
  const slain = { EventName: 'DragonKill', EventTime: 2, KillerName: 'Ysolde', Assisters: ['Murk'] };
  const blood = { EventName: 'FirstBlood', EventTime: 1, Recipient: 'Ysolde' };
  service.setLiveGameData(recordAt(3, { players, events: [kill(1, 'Ysolde', 'Murk'), blood, slain] }));
  const state = service.getState()!;
  // The recipient comes out in lower case, unlike the names of killers and victims.
  expect(state.gameEvents).toMatchObject([
    { killerGameName: 'Me', victimGameName: 'Murk' },
    { recipient: 'me' },
    { killerGameName: 'Me', assistersGameNames: ['Murk'] },
  ]);
  expect(state.players).toMatchObject([{}, {}, { riotId: '', gameName: 'Murk' }]);
  // The tally sees the events after their names were replaced, so the deeds stand under Me and not
  // under Ysolde.
  expect(state.stats).toMatchObject({ Me: { firstBloodKill: true, dragonKills: 1 } });
});

test('each event is counted once, also one without a killer or assisters', () => {
  const { service, timeline } = readyBed();
  const took = (EventName: string, KillerName?: string, Assisters?: string[]) => ({
    EventName,
    ...{ EventTime: 50, KillerName, Assisters },
  });
  const early = [kill(1, 'Me', 'Foe', ['Friend']), kill(2, 'Me', 'Foe'), took('TurretKilled', 'Minion_T100')];
  // Covers a second and third dragon, an event with neither killer nor assisters, a tower that is
  // no longer the first, and a name that is special to JavaScript objects.
  const late = [
    ...[took('DragonKill', 'Foe', ['Friend']), took('DragonKill', 'Me'), took('DragonKill', 'Me')],
    ...[took('HeraldKill'), took('TurretKilled', 'Me'), took('InhibKilled', 'Foe', ['__proto__'])],
    kill(60, 'Foe', 'Me'),
  ];
  service.setLiveGameData(recordAt(50, { events: early }));
  // The early events come again at the front of the list, as the game sends them. Counting them
  // twice would give Me four kills in the second entry.
  service.setLiveGameData(recordAt(61, { events: [...early, ...late] }));
  service.setCurrentPlayerCsData(3);

  // Comparing entries also fixes their order, which is that of each player's first credit. Me has
  // two dragons but not the flag, since Foe took the first, and his tower earns nothing because a
  // minion's came before it.
  expect(Object.entries(service.getState()!.stats)).toEqual([
    ['Me', { firstBloodKill: true, dragonKills: 2 }],
    ['Friend', { firstBloodAssist: true }],
    ['Minion_T100', { firstTowerKill: true }],
    ['Foe', { firstDargonKill: true, dragonKills: 1, firstInhibitorKill: true }],
    ['__proto__', { firstInhibitorAssist: true }],
  ]);
  // One entry for second 50 and one for 61. Foe's kill at 60 ends the streak of Me, so his 2 moves
  // to prevKillSpree and his own streak falls to 0.
  expect([...timeline.values()]).toMatchObject([
    { totalKills: 2, killSpree: { Me: 2, Foe: 0 }, prevKillSpree: { Me: 0, Foe: 0 } },
    { totalKills: 3, killSpree: { Me: 0, Foe: 1 }, prevKillSpree: { Me: 2, Foe: 0 } },
  ]);
});

test("the provider's figures between two polls go into that second's entry, which keeps its gold", () => {
  const { service, timeline } = readyBed();
  // The fraction is cut off, so this record belongs to second 1.
  service.setLiveGameData(recordAt(1.000_004, { gold: 500 }));
  service.setDamageStats({ total_heal: 100 });
  service.setLiveGameData(recordAt(2, { gold: 530 }));
  // Damage figures are increments: 100 and 50 make 150. An undefined one counts as 0.
  service.setDamageStats({ total_heal: 50, total_damage_taken: undefined });
  service.setCurrentPlayerCsData(4);
  // Gold falls from 530 to 80, which is spending. The gain is then 0 and not -450, while the step
  // from 500 to 530 gave 30.
  service.setLiveGameData(recordAt(3, { gold: 80 }));
  expect([...timeline]).toMatchObject([
    [1, { gainedGold: 0, damageStats: { total_heal: 100 }, players: [{ creepScore: 0 }] }],
    [
      2,
      {
        gainedGold: 30,
        damageStats: { total_heal: 150, total_damage_taken: 0 },
        players: [{ creepScore: 4 }],
      },
    ],
    [3, { gainedGold: 0 }],
  ]);
});

test('an older record is written down but not sent, and no reader can change the state', () => {
  const { service, timeline, heard } = readyBed();
  const states = heard(LolEventBusKeys.LOL_LIVE_DATA_STATE_CHANGED);
  service.setLiveGameData(recordAt(20));
  service.setLiveGameData(recordAt(19));
  // The keys stand in the order of arrival, so 19 follows 20. Only the first record was sent as a
  // change of state.
  expect([states.length, [...timeline.keys()]]).toEqual([1, [20, 19]]);
  // Both the object that was sent and the one that was fetched are altered. The state read
  // afterwards must show neither change.
  states[0]!.gameData.gameTime = 0;
  service.getState()!.players.length = 0;
  expect(service.getState()).toMatchObject({ gameData: { gameTime: 20 }, players: [{}] });
});

test('levels and items are announced once, and not those that the first record shows', () => {
  const { service, heard } = readyBed();
  const news = heard(LolEventBusKeys.LOL_NEW_EVENTS);
  const see = (time: number, me: Partial<LiveApiPlayer>) =>
    service.setLiveGameData(recordAt(time, { players: [player('Me#EUW', 'Ysolde', me)] }));
  // The first record is the baseline: its level 10 and item 3 were there before anyone watched.
  see(1, { level: 10, items: [item(3)] });
  // Two items are new, but only item 1 is announced, as item 2 is not one to notify about.
  see(2, { level: 11, items: [item(3), item(2), item(1)] });
  // Item 1 is missing from this record, so that its return in the next would show up as news if
  // the service forgot what it had announced. Level 12 gives no news either.
  see(3, { level: 12 });
  see(4, { level: 12, items: [item(1)] });
  expect(news).toMatchObject([
    [
      { eventName: 'LevelUp', level: 11, eventTime: 2, index: 1, riotId: 'Me#EUW', teamKind: 'BLUE' },
      { eventName: 'ItemFinished', itemId: '1', index: 2 },
    ],
  ]);
  // The state keeps more overlay events than were announced: -1 and 0 did not go out as news,
  // while 1 and 2 are the two above.
  expect(service.getState()?.overlayEvents.map(({ index }) => index)).toEqual([-1, 0, 1, 2]);
});

test("Viego's items are not announced until 15 seconds after his last takedown", () => {
  const { service, heard } = readyBed();
  const news = heard(LolEventBusKeys.LOL_NEW_EVENTS);
  const players = [player('Me#EUW', 'Ysolde'), player('Friend#EUW', 'Viego', { level: 6, items: [item(1)] })];
  // A record from before the takedown, so that the next one is not the first and its level can be
  // news.
  service.setLiveGameData(recordAt(99));
  // The kill at 100, in which Viego assists, opens the wait. At 114.9 the item is still held back,
  // and at exactly 100 + 15 = 115 it is announced. His level does not wait and comes at 101.
  for (const time of [101, 114.9, 115])
    service.setLiveGameData(recordAt(time, { players, events: [kill(100, 'Me', 'Foe', ['Friend'])] }));
  expect(news).toMatchObject([
    [{ eventName: 'LevelUp', eventTime: 101 }],
    [{ eventName: 'ItemFinished', eventTime: 115 }],
  ]);
});

test('a reset forgets the game, and keeps the client state', () => {
  const { service, timeline: old, heard } = readyBed();
  service.setLiveGameData(recordAt(900, { events: [kill(1, 'Me', 'Foe')] }));
  service.setDamageStats({ total_heal: 1 });
  service.reset();
  const timeline = service.getGameStateTimeLine();
  // The reset makes a new timeline and leaves the old map as it was, so whoever holds that one
  // still has its entry.
  expect([service.getState(), timeline.size, old.size]).toEqual([null, 0, 1]);

  const firsts = heard(LolEventBusKeys.LOL_FIRST_LIVE_DATA);
  // The game time is lower and the gold higher than before. Neither may be compared with the game
  // that was reset.
  service.setLiveGameData(recordAt(5, { gold: 900, events: [kill(1, 'Foe', 'Me')] }));
  expect(firsts).toHaveLength(1);
  // First blood is open again and goes to Foe. A tally left over from before would have given it
  // to Me for good.
  expect(service.getState()?.stats).toEqual({ Foe: { firstBloodKill: true } });
  // The gain is 0 although the record holds 900 gold, because there is no earlier amount to
  // compare with. The Riot ID shows that the client state is still there.
  expect(timeline.get(5)).toMatchObject({ gainedGold: 0, totalKills: 1, players: [{ riotId: 'Me#EUW' }] });
  expect(timeline.get(5)?.damageStats).toEqual({});
});

test('a match that goes on after a reset adds to its timeline and events, but not what the game repeats', () => {
  const { service, timeline: old } = readyBed();
  // This event is in the records before and after the reset, so it tells whether repeated ones are
  // counted once.
  const slain = { EventName: 'DragonKill', EventTime: 800, KillerName: 'Me' };
  const carrying = (...items: number[]) => [
    player('Me#EUW', 'Ysolde', { position: 'BOTTOM', items: items.map((id) => item(id)) }),
  ];
  service.setLiveGameData(recordAt(900, { players: carrying(1, 4), events: [kill(90, 'Me', 'Foe'), slain] }));
  // Has to be read before the reset, after which getState gives null.
  const before = service.getState()!;
  service.setDamageStats({ total_heal: 5 });
  service.reset();
  // Comes after the reset, which would otherwise drop what is taken over here.
  service.continueMatch(old, before);
  const since = [slain, kill(920, 'Foe', 'Me')];
  // The records at 20 and 900 reach no further than the old timeline does, so they add no entry.
  // Only 930 is new.
  for (const time of [20, 900, 930])
    service.setLiveGameData(recordAt(time, { players: carrying(1), events: since }));
  service.setDamageStats({ total_heal: 2 });
  const { gameEvents: all, stats, players } = service.getState()!;
  // The boots that his quest has hidden meanwhile count on.
  expect(calcPlayerNetworth(players[0])).toBe(4100);
  // The kill at 90 is missing from the new records and is kept from before. The dragon at 800
  // stands in both and still counts as 1.
  expect([all.map(({ eventTime }) => eventTime), stats]).toEqual([
    [90, 800, 920],
    { Me: { firstBloodKill: true, firstDargonKill: true, dragonKills: 1 } },
  ]);
  // The entry of 900 keeps its 5, and the 2 that came later go on from there, so 930 has 5 + 2 =
  // 7.
  expect([...service.getGameStateTimeLine()].map(([time, { damageStats }]) => [time, damageStats])).toEqual([
    [900, { total_heal: 5 }],
    [930, { total_heal: 7 }],
  ]);
});

test('a record without a name for the user gives no state, and a short error', () => {
  const { service, storage } = liveGameBed();
  storage.setStaticData(ITEMS, [], [], {});
  const record: LolLiveData = recordAt(1);
  // No client state was given either, so nothing is left by which the user could be called.
  service.setLiveGameData({ ...record, activePlayer: { ...record.activePlayer, riotId: '' } });
  expect(service.getState()).toBeNull();
  expect(loggedText()).toContain('can`t normalize live data');
  expect(loggedText()).not.toContain('legendary');
});

test('a newer client state or item list is applied to the record that is held', () => {
  const { service, storage } = readyBed();
  // Neither the player nor his item 9 is known yet to the client state and content that the bed
  // has set.
  service.setLiveGameData(recordAt(1, { players: [player('Late#EUW', 'Murk', { items: [item(9)] })] }));
  // Takes effect by itself: the name changes without another record or a call to process.
  service.setLcuStateData(clientStateOf('Me#EUW', 'Late#EUW'));
  expect(service.getState()?.players).toMatchObject([{ gameName: 'Late', items: [] }]);
  storage.setStaticData([{ riotId: 9 }], [], [], {});
  // New content, unlike a new client state, is used only when the service is told to try again.
  // Item 9 then appears from the record that was held since the start.
  service.tryToProcessState();
  expect(service.getState()?.players).toMatchObject([{ items: [{ itemId: 9 }] }]);
});
