/*
 * Checks the tags of a clip through the whole judging: an outline becomes a finished match, then
 * facts, and calculateHighlightTags turns a window of 20 seconds into tags, compared as one string
 * so that their order counts too. Turrets, roams and ganks go the same way, with timeline events
 * or frames added to the outline. The map's regions and the initial lanes are tested directly, by
 * points and by frames.
 */
import type { LiveGameEvent } from '@corvantile/game-lol/live-data/game-events';
import type { MatchTimelineEvent, MatchTimelineFrame } from '@corvantile/game-lol/post-game/match-timeline';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { describe, expect, it } from 'vitest';
import { factsOf, FINISHED_ITEM, finishedMatch, kill, type MatchOutline } from '../judging.fixture';
import { calculateHighlightTags } from './highlight-tags';
import { getInitialLane, getRegionFromCoords } from './map-regions';

const at = (eventTime: number, fields: object) =>
  ({ eventTime, assistersGameNames: [], ...fields }) as unknown as LiveGameEvent;
const multikill = (time: number, killStreak: number) =>
  at(time, { eventName: 'Multikill', killerGameName: 'Me', killStreak });

/**
 * The place in the list gives the id, starting at 1. Whoever is left out has no entry in the
 * frame, so getInitialLane keeps what it knew of them.
 */
function frame(minute: number, places: number[][]): MatchTimelineFrame {
  const frames = places.map(([x, y], slot) => [slot + 1, { participantId: slot + 1, position: { x, y } }]);
  return { timestamp: minute * 60_000, events: [], participantFrames: Object.fromEntries(frames) };
}

/** The player has killed and died before. */
function tagsOf({ events = [], ...outline }: MatchOutline, startTime = 1190) {
  const match = finishedMatch({
    ...outline,
    events: [kill(10, ['Me'], 'E5'), kill(20, ['E5'], 'Me'), ...events],
  });
  return calculateHighlightTags({ startTime, endTime: startTime + 20 }, factsOf(match)).join(' ');
}

describe('the tags of a clip', () => {
  const solo = [kill(1200, ['Me'], 'E1')];
  const two = [kill(1200, ['Me', 'A1'], 'E1'), kill(1202, ['Me'], 'E2')];
  // The player stands between the two: killing E1 earns level-advantage, killing E2 earns
  // level-disadvantage, and with both in one clip the pair cancels out.
  const players = [
    sparse<never>({ gameName: 'E1', level: 5, items: [FINISHED_ITEM] } as never),
    sparse<never>({ gameName: 'E2', level: 7, items: [] } as never),
  ];

  // Some cases sit on the edge of a rule. Two kills of 300 gold make 600, which is not above the
  // threshold; two of 301 make 602. Multikill steps 2 then 3 leave just the triple, as the larger
  // clears the smaller. Steps 3 then 2 leave both, and double-kill stands before mid-game because
  // the first step has already written it as cleared.
  it.each<[MatchOutline, string]>([
    [{ events: solo }, 'solo-kill mid-game duel'],
    [{ events: [kill(1200, ['A1', 'Me'], 'E1')] }, 'mid-game pick-off'],
    [
      { events: [kill(1200, ['E1', 'E2'], 'Me')], stateAt: () => ({ killSpree: { Me: 5 } }) },
      'mid-game picked-off',
    ],
    [
      { events: [kill(1200, ['E1'], 'Me')], stateAt: () => ({ killSpree: { Me: 6 }, totalKills: 0 }) },
      'gold-swing-negative first-blood-negative mid-game duel',
    ],
    [{ events: two, stateAt: () => ({ gainedGold: 300 }) }, 'mid-game solo-kill skirmish'],
    [
      { events: two, stateAt: () => ({ gainedGold: 301 }) },
      'mid-game gold-swing-positive solo-kill skirmish',
    ],
    [
      { events: ['E1', 'E2', 'E3'].map((victim) => kill(1200, ['A1', 'A2', 'Me'], victim)) },
      'mid-game master-assist teamfight',
    ],
    [{ events: [multikill(1200, 2), multikill(1201, 3)] }, 'mid-game triple-kill'],
    [{ events: [multikill(1200, 3), multikill(1209, 2)] }, 'triple-kill double-kill mid-game'],
    [
      { events: solo, stateAt: () => ({ players }) },
      'solo-kill level-advantage item-disadvantage mid-game duel',
    ],
    [
      { events: [...solo, kill(1205, ['E2'], 'Me')], stateAt: () => ({ players }) },
      'solo-kill item-disadvantage mid-game',
    ],
    [{ events: [at(1200, { eventName: 'FirstBlood', recipient: 'me' })] }, 'first-blood-positive mid-game'],
    [
      { events: [at(1200, { eventName: 'DragonKill', killerGameName: 'A1', stolen: true })] },
      'mid-game monster-steal',
    ],
    [
      {
        events: [
          at(1200, {
            eventName: 'DragonKill',
            killerGameName: 'E1',
            assistersGameNames: ['Me'],
            stolen: true,
          }),
        ],
      },
      'mid-game monster-stolen',
    ],
    [
      {
        events: [at(1200, { eventName: 'DragonKill', killerGameName: 'Me' })],
        timelineEvents: [
          { type: 'ELITE_MONSTER_KILL', monsterSubType: 'ELDER_DRAGON', timestamp: 1_200_000, killerId: 1 },
        ],
      },
      'elder-dragon-kill mid-game dragon-kill first-dragon-kill',
    ],
    [
      {
        events: [
          at(1200, {
            eventName: 'TurretKilled',
            killerGameName: 'Minion',
            assistersGameNames: ['Me'],
            turretKilled: 'Turret_TChaos_L1_P3_1',
          }),
        ],
      },
      'mid-game turret-taken first-turret-taken',
    ],
    [
      {
        events: [at(1200, { eventName: 'InhibKilled', killerGameName: 'E1', inhibKilled: 'Barracks_T1_C1' })],
      },
      'mid-game inhibitor-lost',
    ],
    [
      {
        events: solo,
        // Across 20 seconds healing grows by 120 and shielding by 100. Both tags need more than
        // 100, so medic is earned and protector is not.
        stateAt: (time) => ({
          damageStats: { total_heal_on_teammates: time * 6, total_damage_shielded_on_teammates: time * 5 },
        }),
      },
      'solo-kill mid-game duel medic',
    ],
  ])('%#: $1', (outline, tags) => {
    expect(tagsOf(outline)).toBe(tags);
  });

  // Both comparisons are strict: 750 units is out of reach, and a turret that falls at 1200, the
  // second of the kill, no longer stands.
  it.each([
    [749, 1201, true],
    [750, 1201, false],
    [0, 1200, false],
  ])('%d units from a turret that falls at %d s: %s', (distance, fall, isUnder) => {
    // The timeline's kill is 1000 ms later than the live one at 1200, within the 2000 ms that
    // still pass for the same kill.
    const timelineEvents: Partial<MatchTimelineEvent>[] = [
      {
        type: 'CHAMPION_KILL',
        timestamp: 1_201_000,
        killerId: 1,
        victimId: 6,
        position: { x: 8955 - distance, y: 8510 },
      },
      { type: 'BUILDING_KILL', timestamp: fall * 1000, position: { x: 8955, y: 8510 } },
    ];
    expect(tagsOf({ events: solo, timelineEvents }).includes('kill-under-tower')).toBe(isUnder);
  });

  it('sees no roam where the lanes are unknown', () => {
    // (0, 0) is a corner of the blue base and so on the border: the player's lane is UNKNOW, and
    // isAwayFromLaneOf says no.
    expect(tagsOf({ frames: [frame(3, [[0, 0]])], events: [kill(895, ['Me'], 'E1')] }, 890)).toBe(
      'solo-kill early-game duel',
    );
  });

  it('tells a roam and a gank by the lanes, in the early game only', () => {
    const [top, mid] = [
      [1000, 7000],
      [7500, 7500],
    ];
    // Participants 1 to 6 begin in the top lane and 7 in the middle. The player's kill is a roam
    // at 895, but at 900 the early game is over and the tag must be missing.
    const frames = [frame(3, [top, top, top, top, top, top, mid])];
    expect(tagsOf({ frames, events: [kill(895, ['Me'], 'E2'), kill(899, ['E2'], 'Me')] }, 890)).toMatch(
      /early-game roaming duel/,
    );
    expect(tagsOf({ frames, events: [kill(899, ['E1'], 'Me'), kill(900, ['Me'], 'E2')] }, 890)).toBe(
      'early-game ganked solo-kill',
    );
  });
});

describe('the map', () => {
  // The first two points lie on borders: the left edge of the map, and the side x = 5000 that
  // BLUE_BASE and BOT_LANE share.
  it.each([
    [0, 7000, 'UNKNOW'],
    [5000, 800, 'UNKNOW'],
    [4750, 2500, 'BLUE_BASE'],
    [6000, 6500, 'MID_LANE'],
    [5000, 11_000, 'TOP_RIVER'],
    [9000, 12_500, 'RED_TOP_JUNGLE'],
    [10_000, 4000, 'BOT_RIVER'],
    [3000, 8000, 'BLUE_TOP_JUNGLE'],
    [8000, 3000, 'BLUE_BOT_JUNGLE'],
    [12_000, 9000, 'RED_BOT_JUNGLE'],
    [1000, 7000, 'TOP_LANE'],
    [14_000, 7000, 'BOT_LANE'],
    [13_000, 13_000, 'RED_BASE'],
  ])('has (%d, %d) in %s', (x, y, region) => {
    expect(getRegionFromCoords(x, y)).toBe(region);
  });

  it('reads lanes past five minutes only until the roles are clear', () => {
    const [top, jungle, mid, bot, base] = [
      [1000, 7000],
      [3000, 8000],
      [7500, 7500],
      [14_000, 7000],
      [2000, 2000],
    ];
    const team = [top, jungle, mid, bot, bot];
    // Participant 1 is in the base at minutes 4 and 5, so the roles are unclear and minute 6 is
    // read: 1 gets the top lane, while 3, seen in the bottom lane, keeps the middle. Now the roles
    // are clear, and minute 7 must not move the jungler 2 to the middle.
    const lanes = getInitialLane({
      frames: [
        frame(4, [base, ...team.slice(1), ...team]),
        frame(5, [base, base]),
        frame(6, [top, jungle, bot]),
        frame(7, [mid, mid]),
      ],
    });
    expect([1, 2, 3].map((id) => lanes.get(id))).toEqual(['TOP_LANE', 'BLUE_TOP_JUNGLE', 'MID_LANE']);
  });
});
