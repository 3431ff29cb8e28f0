/*
 * Checks which pairs of phases count as a step of the match under TFT's own transition map. The
 * false rows include a repeated phase, two nulls and a connection lost during play.
 */
import { expect, test } from 'vitest';
import { isTftFlowPhaseChanged } from './flow-phases';

test.each([
  [null, null, false],
  [null, 'InProgress', true],
  ['None', 'EndOfGame', true],
  ['Lobby', 'GameStart', true],
  ['Matchmaking', 'InProgress', true],
  ['GameStart', 'GameStart', false],
  ['InProgress', 'Reconnect', false],
  ['InProgress', null, false],
  ['EndOfGame', 'GameStart', false],
  ['Reconnect', 'EndOfGame', true],
  ['Reconnect', 'TerminatedInError', true],
  ['TerminatedInError', 'InProgress', true],
] as const)('%s to %s is a step of the match: %s', (from, to, isStep) => {
  expect(isTftFlowPhaseChanged(from, to)).toBe(isStep);
});
