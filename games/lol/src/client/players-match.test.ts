/*
 * Replays sequences of client phases through one `PlayersMatch` and compares the moments it
 * reports with an expected line of words. `momentsOf` turns each step into a `follow` or
 * `loseClient` call and writes the phase itself between what it ended and what it began. The order
 * of words therefore shows on which side of a phase a moment falls.
 */
import { expect, test } from 'vitest';
import type { LcuFlowSessionPhase as Phase } from '../types/game-flow';
import { resetState } from './lcu-state';
import { PlayersMatch } from './players-match';

type Step = Phase | 'client gone' | [Phase, { matchId?: number; queueId?: number }];

/**
 * A queue that is not served, so `follow` treats it as no match even while the phase is
 * `InProgress`.
 */
const SWARM = 1840;

/** Each step that says something of the match, and what. */
function momentsOf(...steps: Step[]): string[] {
  // One instance for all steps, since each result depends on the stage and match id kept from the
  // steps before.
  const match = new PlayersMatch();
  return steps.flatMap((step) => {
    // Adds no word of its own, so losing the client during champion select leaves no trace in the
    // line.
    if (step === 'client gone') return match.loseClient();
    // A bare phase has no match id, so only its stage can tell a new match from the last.
    const [flowPhase, { matchId = null, queueId = 420 }] = typeof step === 'string' ? [step, {}] : step;
    const queueInfo = {
      id: queueId,
      type: null,
      gameMode: 'CLASSIC',
      unknownQueueSetToDefault: false,
    } as const;
    const { ended, begun } = match.follow({ ...resetState(), flowPhase, matchId, queueInfo });
    return [...ended, flowPhase, ...begun];
  });
}

test.each<[string, Step[], string]>([
  [
    'a whole match',
    ['Lobby', 'Matchmaking', 'ChampSelect', 'GameStart', 'InProgress', 'PreEndOfGame', 'EndOfGame', 'Lobby'],
    'onBackInMenus Lobby Matchmaking ChampSelect onSelectionStarted GameStart InProgress onMatchStarted ' +
      'onMatchOver PreEndOfGame EndOfGame Lobby onBackInMenus',
  ],
  [
    'a dodge',
    ['ChampSelect', 'Matchmaking', 'ChampSelect'],
    'ChampSelect onSelectionStarted onSelectionLost Matchmaking onBackInMenus ChampSelect onSelectionStarted',
  ],
  [
    'a crash, a return, and a match that is left',
    ['InProgress', 'TerminatedInError', 'Reconnect', 'InProgress', 'None'],
    'InProgress onMatchStarted TerminatedInError onMatchInterrupted Reconnect InProgress onMatchStarted ' +
      'onMatchOver None onBackInMenus',
  ],
  [
    'a client that is opened again in its selection, and one in its game',
    ['ChampSelect', 'client gone', 'None', 'ChampSelect', 'InProgress', 'client gone', 'InProgress'],
    'ChampSelect onSelectionStarted None onBackInMenus ChampSelect InProgress onMatchStarted ' +
      'onMatchInterrupted InProgress onMatchStarted',
  ],
  [
    'another match, whose way there was not heard',
    [
      ['InProgress', { matchId: 1 }],
      ['InProgress', { matchId: 2 }],
    ],
    'InProgress onMatchStarted onMatchOver onBackInMenus InProgress onMatchStarted',
  ],
  [
    'a match that is left for a queue that is not served',
    ['InProgress', ['InProgress', { queueId: SWARM }]],
    'InProgress onMatchStarted onMatchOver InProgress onBackInMenus',
  ],
])('%s', (_, steps, moments) => {
  expect(momentsOf(...steps).join(' ')).toBe(moments);
});
