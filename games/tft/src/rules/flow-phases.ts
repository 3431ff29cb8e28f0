import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import {
  flowPhaseTransitionMap as lolTransitions,
  type FlowPhaseTransitions,
  isInMenus,
  isMatchAbandoned,
  isPhaseChangedBy,
} from '@corvantile/game-lol/client/flow-phases';
import type { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';

/**
 * As in LoL, but a match may also begin straight from the lobby or the queue, end while the player is disconnected,
 * and go on after an error or after the player has left it.
 */
export const flowPhaseTransitionMap: FlowPhaseTransitions = {
  ...lolTransitions,
  Lobby: ['GameStart', 'InProgress', 'Matchmaking', 'ChampSelect', 'None'],
  Matchmaking: ['Lobby', 'None', 'ReadyCheck', 'GameStart', 'InProgress'],
  PreEndOfGame: ['WaitingForStats', 'EndOfGame', 'Lobby', 'None', 'InProgress'],
  TerminatedInError: ['Reconnect', 'GameStart', 'InProgress'],
  Reconnect: ['GameStart', 'InProgress', 'TerminatedInError', 'WaitingForStats', 'PreEndOfGame', 'EndOfGame'],
};

export function isTftFlowPhaseChanged(prevPhase: Nullable<Phase>, nextPhase: Nullable<Phase>): boolean {
  return isPhaseChangedBy(flowPhaseTransitionMap, prevPhase, nextPhase);
}

/**
 * The game shows how it ended, or is back in its menus. The other closing phases also come when the player has only lost
 * the connection.
 */
export function isTftMatchOver(prevPhase: Nullable<Phase>, nextPhase: Nullable<Phase>): boolean {
  if (nextPhase === 'EndOfGame') return prevPhase !== nextPhase;
  const isClosing = prevPhase === 'PreEndOfGame' || prevPhase === 'WaitingForStats';
  return isMatchAbandoned(prevPhase, nextPhase) || (isClosing && isInMenus(nextPhase));
}
