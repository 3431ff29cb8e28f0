/*
 * Checks the score of a clip, the matching of live players to the match history, and the respawn
 * wait. Each scoring case is an outline that becomes a finished match and runs through
 * eventsWithin, calcFight and calculateScore twice, with the scoreboard as given and reversed. The
 * clip lasts from 585 to 650 s, so an event at 600 s lies inside and one at 700 s outside.
 */
import { livePlayer } from '@corvantile/game-lol/live-data/live-game-state.fixture';
import type {
  MatchParticipantData,
  MatchParticipantIdentityData,
} from '@corvantile/game-lol/post-game/match-details';
import type { MatchTimelineEvent } from '@corvantile/game-lol/post-game/match-timeline';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { expect, it } from 'vitest';
import { historyOrderOf } from '../history-order';
import { factsOf, finishedMatch, kill, type MatchOutline } from '../judging.fixture';
import { calcFight, eventsWithin } from './fight';
import { calculateScore } from './score';
import { respawnTime } from './score-terms';

const solo = [kill(600, ['Me'], 'E1')];
const withStreak = (E1: number): MatchOutline => ({ events: solo, stateAt: () => ({ killSpree: { E1 } }) });
/**
 * Timeline stamps are in milliseconds, so this event falls at 600 s; killer 1 is the first player
 * of the match history.
 */
const only = (event: Partial<MatchTimelineEvent>): MatchOutline => ({
  timelineEvents: [{ timestamp: 600_000, killerId: 1, ...event }],
});
const turret = { type: 'BUILDING_KILL', towerType: 'INNER_TURRET' } as const;
/**
 * calcGold takes the purse off the total, which leaves just the sum. The purse must not be 0,
 * since an empty one reads as unknown.
 */
const spent = (timestamp: number, gold: number[]) => ({
  timestamp,
  events: [],
  participantFrames: Object.fromEntries(
    gold.map((sum, slot) => [slot + 1, sparse<never>({ totalGold: sum + 50, currentGold: 50 } as never)]),
  ),
});

// A plain kill gives 400 / 533 = 0.75 for the gold and 0.1 for the death, with even shares. A
// streak of 11 gives 1400 / 533 + 0.1 = 2.727. E1 is back at 623 s, so a second kill counts up to
// 638 s. The rich E1's 9000 drops out with his death, so the allies hold 3000 of 4000, which adds
// 0.75 - 0.5 = 0.25.
it.each<[string, MatchOutline, number]>([
  ['nothing', {}, 0],
  ['a kill', { events: solo }, 0.85],
  ['a kill of somebody with an odd name', { events: [kill(600, ['Me'], 'toString')] }, 0.85],
  ['a death', { events: [kill(600, ['E1'], 'Me')] }, -0.85],
  ["others' kills", { events: [kill(600, ['A1'], 'E1')] }, 0],
  ['a kill after the clip', { events: [kill(700, ['Me'], 'E1')] }, 0],
  ['an execution by a turret', { events: [kill(600, ['Turret', 'Me'], 'E1')] }, -0.65],
  ['the end of a streak of 9', withStreak(9), 2.539],
  ['the end of a streak of 10', withStreak(10), 2.539],
  ['the end of a streak of 11', withStreak(11), 2.727],
  ['a second kill within 15 s of the respawn', { events: [...solo, kill(638, ['Me'], 'E2')] }, 1.701],
  ['a second kill later than that', { events: [...solo, kill(639, ['Me'], 'E2')] }, 0.95],
  [
    'a kill of a rich enemy',
    { events: solo, frames: [spent(540_000, [3000, 0, 0, 0, 0, 9000, 1000]), spent(600_000, [1])] },
    1.1,
  ],
  ['a kill where only the purse is known', { events: solo, frames: [spent(540_000, [-50])] }, 0.85],
  ['a turret, without assisters', only({ ...turret, position: { x: 9767, y: 10_113 } }), 0.1],
  ['a turret on the diagonal', only({ ...turret, position: { x: 7000, y: 8000 } }), -0.1],
  [
    'an inhibitor of a rebuilt timeline',
    only({ type: 'BUILDING_KILL', buildingType: 'INHIBITOR_BUILDING', position: { x: 7500, y: 7500 } }),
    0.15,
  ],
  ['a turret without a position', only(turret), 0],
  [
    'the elder',
    only({ type: 'ELITE_MONSTER_KILL', monsterType: 'DRAGON', monsterSubType: 'ELDER_DRAGON' }),
    0.15,
  ],
])('scores %s, however the scoreboard is arranged', (_, outline, score) => {
  const match = finishedMatch(outline);
  const { liveGameState } = match;
  // The orderIndex is renumbered with the new places, as calcFight files participants under it.
  const rearranged = liveGameState.players
    .toReversed()
    .map((player, orderIndex) => ({ ...player, orderIndex }));
  const scores = [liveGameState.players, rearranged].map((players) => {
    const clip = { startTime: 585, endTime: 650, gameState: { ...liveGameState, players } };
    const facts = factsOf({ ...match, liveGameState: clip.gameState });
    const events = eventsWithin(liveGameState.gameEvents, clip);
    return calculateScore(clip, calcFight(events, clip.gameState, facts.inHistoryOrder), facts);
  });
  expect(scores).toEqual([score, score]);
});

it('knows players of the match history by name, else by champion and side', () => {
  const identity = (participantId: number, gameName: string) => ({
    participantId,
    player: sparse<MatchParticipantIdentityData['player']>({ gameName, tagLine: 'EUW' }),
  });
  const played = (participantId: number, championId: number, teamId: number) =>
    sparse<MatchParticipantData>({ participantId, championId, teamId });
  const inHistoryOrder = historyOrderOf(
    sparse({
      participantIdentities: ['Me', 'Shy', 'Coy', 'Bold'].map((name, place) => identity(place + 1, name)),
      participants: [played(1, 1, 100), played(2, 2, 100), played(3, 2, 200), played(4, 3, 200)],
    }),
    (slug) => Number(slug),
  );
  const hidden = { riotId: '', gameName: '' };
  // Me is found by name despite another champion, two by champion and side, and 'disguise', which
  // becomes NaN and fits no id, gets the place left over.
  const players = [
    livePlayer('', { ...hidden, championSlug: '2', teamSide: 'CHAOS' }),
    livePlayer('', { ...hidden, championSlug: 'disguise', teamSide: 'CHAOS' }),
    livePlayer('', { ...hidden, championSlug: '2', teamSide: 'ORDER' }),
    livePlayer('Me', { championSlug: '2', teamSide: 'ORDER' }),
  ];
  // indexOf compares by identity, so the same objects must come back, not copies.
  expect(inHistoryOrder(players).map((player) => players.indexOf(player))).toEqual([3, 2, 0, 1]);
});

// Level 18 has a base of 52.5 s: growth brings it to 90 just before minute 53.5, from where a flat
// 1.5 times applies, 78.75 rounded to 79.
it.each([
  [6, 600, 23],
  [10, 1200, 34],
  [18, 3209.4, 90],
  [18, 3210, 79],
])('level %d waits at %d s for %d s', (level, time, wait) => {
  expect(respawnTime(level, time)).toBe(wait);
});
