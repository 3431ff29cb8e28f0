import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { LCStep, mapFlowPhaseOnLcPhase, LcuFlowSessionPhase as Phase } from '../types/game-flow';

/** False for the way back from champion select into the search, which the client takes when somebody leaves. */
export function isNextFlowPhaseAllowed(step: LCStep, next: Nullable<Phase>): boolean {
  return step !== LCStep.LOBBY || mapFlowPhaseOnLcPhase(next) !== LCStep.MATCHMAKING;
}

export function isNonePhase(phase: Nullable<Phase>): boolean {
  return !phase || phase === Phase.None;
}

export function isPhaseChangedFromNone(previous: Nullable<Phase>, next: Nullable<Phase>): boolean {
  return isNonePhase(previous) && !isNonePhase(next);
}
