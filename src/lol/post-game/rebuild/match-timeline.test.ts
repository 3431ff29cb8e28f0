/*
 * Checks how a match timeline is rebuilt from live states and game events, by running
 * `mapTimelineData` and looking at the frames it returns. `framesOf` makes one state for each
 * given second, `byAnn` makes an event whose killer is the first player, and `mapped` joins the
 * two to get at a single mapped event. The tests go from the cutting of frames, through gold and
 * names, to buildings, monsters and the events that are dropped.
 */
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { LiveGameEvent } from '@corvantile/game-lol/live-data/game-events';
import type { LiveGameTimelineEntry } from '@corvantile/game-lol/live-data/live-game-state';
import { livePlayer } from '@corvantile/game-lol/live-data/live-game-state.fixture';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { expect, test } from 'vitest';
import { mapTimelineData } from './match-timeline';

/**
 * Participant ids are `orderIndex` plus one, so Ann is 1 and Bob 2. The two Twins share a game
 * name but not a Riot ID, and the last player has no name at all.
 */
const players = [
  livePlayer('Ann', { orderIndex: 0 }),
  livePlayer('Bob', { orderIndex: 1 }),
  livePlayer('Twin', { orderIndex: 2 }),
  livePlayer('Twin', { orderIndex: 3, riotId: 'Twin#2' }),
  livePlayer('', { orderIndex: 4, riotId: '' }),
];

/** The creep score tells which state a frame was made of. The scoreboard was rearranged after the last state. */
function framesOf(stateTimes: number[], gameEvents: LiveGameEvent[], queue: GameQueueType = 'RANKED_SOLO') {
  // The list is reversed and renumbered, so a frame comes out right only if its players are
  // matched by Riot ID and not by their place.
  const stateAt = (gameTime: number): LiveGameTimelineEntry =>
    sparse({
      gameTime,
      players: players
        .toReversed()
        .map((player, orderIndex) => ({ ...player, orderIndex, items: [], creepScore: gameTime })),
      activePlayer: sparse({ riotId: 'Bob#EUW', currentGold: 1234.9 }),
    });
  return mapTimelineData(
    { players, gameEvents },
    new Map(stateTimes.map((time) => [time, stateAt(time)])),
    queue,
  ).frames;
}

/**
 * `more` overrides the defaults, so a case gives only what it is about. The cast is needed because
 * the merged object fits no single event type.
 */
const byAnn = (more: object) =>
  ({
    eventName: 'ChampionKill',
    eventTime: 10,
    killerGameName: 'Ann',
    assistersGameNames: [],
    ...more,
  }) as unknown as LiveGameEvent;
/**
 * A state at second 20 closes no frame by itself; the event left over at the end does. The result
 * is undefined when the event is dropped.
 */
const mapped = (more: object) => framesOf([20], [byAnn(more)])[0]?.events[0];

// In the first case, second 61 is past 60,000 ms and closes minute 1 with the event of second 30.
// Second 95 is not past 120,000 ms, so the event of second 70 is left for a last frame, made of
// state 95.
test.for<
  [string, states: number[], events: number[], frames: [minute: number, state: number, events: number[]][]]
>([
  [
    'the last events get a frame of their own',
    [20, 61, 95],
    [30, 70],
    [
      [1, 61, [30_000]],
      [2, 95, [70_000]],
    ],
  ],
  ['a state on the minute closes none', [60, 62], [], [[1, 62, []]]],
  [
    'an event on the minute belongs to it',
    [61],
    [60.0004, 60.002],
    [
      [1, 61, [60_000]],
      [2, 61, [60_002]],
    ],
  ],
  [
    'after a gap they catch up one by one',
    [200, 201, 202, 203],
    [130],
    [
      [1, 200, []],
      [2, 201, []],
      [3, 202, [130_000]],
    ],
  ],
])('frames: %s', ([, states, events, expected]) => {
  const frames = framesOf(
    states,
    events.map((eventTime) => byAnn({ eventTime })),
  );
  // Participant 1 is Ann, who stands last in each state's list. Her creep score is the second of
  // the state used.
  expect(
    frames.map(({ timestamp, participantFrames, events }) => [
      timestamp / 60_000,
      participantFrames[1]?.minionsKilled,
      events.map((one) => one.timestamp),
    ]),
  ).toEqual(expected);
});

test("only the user's gold is known", () => {
  // Bob is the active player: his 1234.9 gold is cut to 1234, not rounded up.
  expect(framesOf([61], [])[0]?.participantFrames).toMatchObject({
    1: { currentGold: 0 },
    2: { currentGold: 1234, participantId: 2 },
  });
});

test('names count with and without tag line, unless two players share them or they are no player', () => {
  const assistersGameNames = ['Bob', 'Twin', 'Twin#2', ''];
  // An unknown killer is undefined, while an unknown assister is null and keeps its place in the
  // list. Plain "Twin" fits two players and gives null; "Twin#2" gives 4.
  expect(
    mapped({ killerGameName: 'Minion_T100', victimGameName: 'Ann#EUW', assistersGameNames }),
  ).toMatchObject({
    killerId: undefined,
    victimId: 1,
    assistingParticipantIds: [2, null, 4, null],
    position: { x: 7500, y: 7500 },
  });
});

// The same number can mean different towers: with 03, the side lane has its outer turret and the
// middle its base turret. A name that can't be read gives team 0, empty strings and the position
// 0, 0.
test.for([
  ['Turret_T1_L_03_A', 100, 'TOP_LANE', 'OUTER_TURRET', 981, 10_441],
  ['Turret_T2_C_03_A', 200, 'MID_LANE', 'BASE_TURRET', 11_134, 11_207],
  ['Turret_T2_C_01_A', 200, 'MID_LANE', 'NEXUS_TURRET', 13_052, 12_612],
  ['Turret_TOrder_L0_P3_3795288474', 100, 'BOT_LANE', 'OUTER_TURRET', 10_504, 1029],
  ['Turret_TChaos_L2_P2_1_0', 200, 'TOP_LANE', 'INNER_TURRET', 7943, 13_411],
  ['Turret_TOrder_L1_P5_1', 100, 'MID_LANE', 'NEXUS_TURRET', 2177, 1807],
  ['Obelisk', 0, '', '', 0, 0],
] as const)('%s is of team %i: %s %s', ([turretKilled, teamId, laneType, towerType, x, y]) => {
  expect(mapped({ eventName: 'TurretKilled', turretKilled })).toMatchObject({
    killerId: 1,
    teamId,
    laneType,
    towerType,
    position: { x, y },
  });
});

// An inhibitor's team stays 0 even where its name has a T2 in it.
test.for([
  [
    { eventName: 'InhibKilled', inhibKilled: 'Barracks_T2_L1' },
    { laneType: 'TOP_LANE', teamId: 0 },
  ],
  [{ eventName: 'InhibKilled', inhibKilled: 'Inhib_TOrder_L1_P1_2786523670' }, { laneType: 'MID_LANE' }],
  [{ eventName: 'HeraldKill' }, { type: 'ELITE_MONSTER_KILL', monsterType: 'RIFTHERALD', victimId: 0 }],
])('%o gives %o', ([event, expected]) => {
  expect(mapped(event!)).toMatchObject(expected!);
});

// With a readable name the lane is the middle one, whatever letter the name has. An unreadable
// name still gives an empty lane.
test.for([
  ['Turret_T2_L_01_A', 'MID_LANE', 'OUTER_TURRET'],
  ['Turret_T2_L_04_A', 'MID_LANE', 'NEXUS_TURRET'],
  ['Turret_T1_C_07_A', 'MID_LANE', 'BASE_TURRET'],
  ['Obelisk', '', ''],
])('in ARAM %s is %s %s', ([turretKilled, laneType, towerType]) => {
  const [frame] = framesOf([20], [byAnn({ eventName: 'TurretKilled', turretKilled })], 'ARAM');
  expect(frame?.events).toMatchObject([{ laneType, towerType }]);
});

test('multikills, and turrets that minions took, are left out', () => {
  const events = [
    byAnn({ eventName: 'Multikill' }),
    byAnn({ eventName: 'TurretKilled', killerGameName: 'Minion_T100' }),
  ];
  // The frame is there although it is empty: events that map to nothing still count as left over
  // until a frame has passed them.
  expect(framesOf([20], events)).toMatchObject([{ events: [] }]);
});
