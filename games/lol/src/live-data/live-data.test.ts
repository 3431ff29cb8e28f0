/*
 * Checks how the names in events lead to players, how raw events are read, and how the per-minute
 * and kill figures behave at their edges. Raw events go through the real `normalizeGameEvents`, so
 * the guards are tested on what it returns.
 */
import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { expect, test } from 'vitest';
import type { TeamKind } from '../api/dynamic/enums.generated';
import { findPlayerByEventName } from './find-player';
import {
  getTurretSide,
  isEnemyTurretKillEvent,
  isEventForHighlight,
  isTriplekillEvent,
  normalizeGameEvents,
} from './game-events';
import type { LiveApiEvent } from './live-client-data';
import { calcPlayerCSM, calcPlayerGPM, calcPlayerKDA, calcPlayerKP } from './player-stats';

const normalized = (...events: Partial<LiveApiEvent>[]) =>
  normalizeGameEvents({ Events: events as LiveApiEvent[] });

// `Solo ` with its space matches the part before `#`, while `Solo` doesn't, as names are not
// trimmed. `Twin` fits two players, and the empty name must not find the player whose own names
// are empty.
test.each([
  ['Twin#1', 'Twin#1'],
  ['Solo ', 'Solo #EUW'],
  ['Solo', undefined],
  ['Twin', undefined],
  ['', undefined],
  ['Minion_T100L0S14N0012', undefined],
])('the event name "%s" means %s', (name, riotId) => {
  const players = ['Twin#1', 'Twin#2', 'Solo #EUW', ''].map((id) => ({
    riotId: id,
    gameName: id.split('#')[0]!,
  }));
  expect(findPlayerByEventName(players, name)?.riotId).toBe(riotId);
});

test.each([
  ['Turret_T1_L_03_A', 'ORDER'],
  ['Turret_T2_C_05_A', 'CHAOS'],
  ['Turret_TOrder_L0_P3_3795288474', 'ORDER'],
  ['Turret_TChaos_L1_P3_2254202041_0', 'CHAOS'],
  ['Obelisk', null],
])('%s belongs to %s', (turretKilled, side) => {
  expect(getTurretSide({ turretKilled })).toBe(side);
  const [event] = normalized({ EventName: 'TurretKilled', TurretKilled: turretKilled });
  // `Obelisk` has no side, and so it is the enemy's for ORDER too.
  expect(isEnemyTurretKillEvent('ORDER', event!)).toBe(side !== 'ORDER');
});

test("the game's events are reduced to the kinds in use, and their texts are read", () => {
  const events = normalized(
    { EventName: 'GameStart' },
    { EventName: 'FirstBlood', EventID: 1, EventTime: 93.1, Recipient: 'Night Owl' },
    { EventName: 'HordeKill', KillerName: 'Hush' },
    { EventName: 'HeraldKill', Stolen: 'False' },
    { EventName: 'BaronKill', Stolen: 'True' },
    { EventName: 'Multikill', KillStreak: '3' },
  );
  // Six events go in and four come out: `GameStart` and `HordeKill` are dropped. The Herald's
  // event lacks time, killer and assisters, and gets defaults.
  expect(events).toMatchObject([
    { eventID: 1, eventTime: 93.1, recipient: 'night owl' },
    { eventTime: 0, killerGameName: '', assistersGameNames: [], stolen: false },
    { stolen: true },
    { killStreak: 3 },
  ]);
  expect(events.map(isEventForHighlight)).toEqual([false, true, true, true]);
  expect(events.map(isTriplekillEvent)).toEqual([false, false, false, true]);
});

test('the first minute counts as a whole one, and the start gold is not earned', () => {
  expect(calcPlayerGPM(GameQueueType.RANKED_SOLO, { currentGold: 600 }, 1000, 30)).toBe(1100);
  expect(calcPlayerGPM(GameQueueType.ARAM, { currentGold: 100 }, 1000, 120)).toBe(0);
  // 45 creeps in 360 seconds make 7.5 in each of six minutes, while 5 in 20 seconds stay 5.
  expect([calcPlayerCSM(5, 20), calcPlayerCSM(45, 360), calcPlayerCSM(undefined, 360)]).toEqual([5, 7.5, 0]);
});

test('no figure is infinite: not without deaths, and not without kills in the team', () => {
  const scorer = (team: TeamKind, kills: number, assists: number) => ({
    team,
    scores: { kills, assists, deaths: 0, creepScore: 0, wardScore: 0 },
  });
  const [helper, carry, enemy] = [scorer('BLUE', 0, 2), scorer('BLUE', 8, 0), scorer('RED', 3, 2)];
  // The helper has a part in 2 of the 8 blue kills, hence 25; the 3 red ones don't count.
  expect(calcPlayerKP([helper, carry, enemy], helper)).toBe(25);
  expect(calcPlayerKP([helper, enemy], helper)).toBe(0);
  expect(calcPlayerKDA(enemy)).toBe(5);
});
