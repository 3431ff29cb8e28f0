import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { LcuFlowSessionPhase as Phase } from '../types/game-flow';

/** The phases that may follow each phase; after `None`, any may. */
export type FlowPhaseTransitions = Readonly<Record<Phase, readonly Phase[] | null>>;

export const flowPhaseTransitionMap: FlowPhaseTransitions = {
  None: null,
  // A match that has begun while the client could not be heard counts.
  Lobby: ['Matchmaking', 'ChampSelect', 'None', 'InProgress'],
  Matchmaking: ['Lobby', 'None', 'ReadyCheck', 'InProgress'],
  ReadyCheck: ['Matchmaking', 'Lobby', 'None', 'ChampSelect', 'GameStart', 'InProgress'],
  ChampSelect: ['Matchmaking', 'GameStart', 'InProgress', 'None', 'Lobby'],
  GameStart: ['InProgress', 'TerminatedInError', 'WaitingForStats', 'PreEndOfGame', 'EndOfGame'],
  InProgress: ['TerminatedInError', 'WaitingForStats', 'PreEndOfGame', 'EndOfGame'],
  TerminatedInError: ['Reconnect'],
  WaitingForStats: ['PreEndOfGame', 'EndOfGame', 'None', 'Lobby'],
  PreEndOfGame: ['WaitingForStats', 'EndOfGame', 'Lobby', 'None'],
  EndOfGame: ['None', 'Lobby', 'InProgress'],
  Reconnect: ['InProgress', 'WaitingForStats', 'PreEndOfGame', 'EndOfGame'],
};

/**
 * The client repeats phases and reports some out of turn; only a move that the map lists counts. LoL asks this only
 * within a stage of the match: every new one counts, and `PlayersMatch` knows it.
 */
export function isPhaseChanged(prevPhase: Nullable<Phase>, nextPhase: Nullable<Phase>): boolean {
  return isPhaseChangedBy(flowPhaseTransitionMap, prevPhase, nextPhase);
}

export function isPhaseChangedBy(
  transitions: FlowPhaseTransitions,
  prevPhase: Nullable<Phase>,
  nextPhase: Nullable<Phase>,
): boolean {
  if (!prevPhase) return Boolean(nextPhase);
  if (prevPhase === nextPhase) return false;
  const allowed = transitions[prevPhase];
  return allowed === null || Boolean(nextPhase && allowed?.includes(nextPhase));
}

/** From the end of champion select on, a match goes on without its client. */
export function isMatchPhase(phase: Nullable<Phase>): boolean {
  return phase === 'GameStart' || phase === 'InProgress';
}

const PHASES_WITH_A_GAME: readonly Phase[] = ['GameStart', 'InProgress', 'Reconnect', 'TerminatedInError'];

/** The last game is over, whichever closing phases the client has reported, and no other has started. */
export function isBetweenMatches(phase: Nullable<Phase>): boolean {
  return isDef(phase) && !PHASES_WITH_A_GAME.includes(phase);
}

const PHASES_IN_THE_MENUS: readonly Phase[] = ['None', 'Lobby', 'Matchmaking', 'ReadyCheck'];

export function isInMenus(phase: Nullable<Phase>): boolean {
  return isDef(phase) && PHASES_IN_THE_MENUS.includes(phase);
}

/** Back in the menus with no closing phase in between: the match has crashed, or the player has left it. */
export function isMatchAbandoned(prevPhase: Nullable<Phase>, nextPhase: Nullable<Phase>): boolean {
  const wasInMatch =
    isMatchPhase(prevPhase) || prevPhase === 'Reconnect' || prevPhase === 'TerminatedInError';
  return wasInMatch && isInMenus(nextPhase);
}

/** Unlike `isPhaseChanged`, whatever phase came before. */
// @unused
export function hasEnteredFlowPhase(
  newValue: Nullable<Phase>,
  prevValue: Nullable<Phase>,
  valueToCheck: Phase,
): boolean {
  return newValue === valueToCheck && prevValue !== valueToCheck;
}
