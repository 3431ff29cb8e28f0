import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import {
  flowPhaseTransitionMap as lolTransitions,
  type FlowPhaseTransitions,
  isPhaseChangedBy,
} from '@corvantile/game-lol/client/flow-phases';
import type { LcuFlowSessionPhase as Phase } from '@corvantile/game-lol/types/game-flow';

/** As in LoL, whose client it is, but a match may also begin straight from the lobby or the queue. */
export const flowPhaseTransitionMap: FlowPhaseTransitions = {
  ...lolTransitions,
  Lobby: ['GameStart', 'InProgress', 'Matchmaking', 'ChampSelect', 'None'],
  Matchmaking: ['Lobby', 'None', 'ReadyCheck', 'GameStart', 'InProgress'],
};

export function isTftFlowPhaseChanged(prevPhase: Nullable<Phase>, nextPhase: Nullable<Phase>): boolean {
  return isPhaseChangedBy(flowPhaseTransitionMap, prevPhase, nextPhase);
}
