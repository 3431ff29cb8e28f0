import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { QueueGameMode } from '@corvantile/game-lol/client/queue-ids';
import { isArena, isPracticeGame } from '@corvantile/game-lol/client/queues';
import {
  LCStep,
  LcuFlowSessionPhase as Phase,
  mapFlowPhaseOnLcPhase,
} from '@corvantile/game-lol/types/game-flow';
import type { LcSession } from './session';

/** The step, the queue and the match: what is known of any game, supported or not. */
export function processGameInfo({ state, flags }: LcSession, client: LcuState): void {
  const lcStep = mapFlowPhaseOnLcPhase(client.flowPhase);
  const gamePhase = client.phase ?? LiveCompanionGamePhase.INITIAL;
  if (lcStep !== state.lcStep || gamePhase !== state.gamePhase) flags.add('phaseChanged');
  state.lcStep = lcStep;
  state.gamePhase = gamePhase;

  const isPractice = isPracticeGame(client.queueInfo);
  if (client.queueType !== state.queueType || isPractice !== state.isPracticeGame) {
    state.isTFTGameMode = client.queueInfo?.gameMode === QueueGameMode.TFT;
    state.queueType = client.queueType;
    state.unknownQueueSetToDefault = client.queueInfo?.unknownQueueSetToDefault ?? false;
    state.isPracticeGame = isPractice;
    flags.add('queueChanged');
  }

  state.matchId = client.matchId;
  if (lcStep !== LCStep.POST_GAME) state.isGameSupported = client.isGameSupported;
}

export function shouldResetState({ state, flags }: LcSession, client: LcuState): boolean {
  const isBackHome = flags.has('phaseChanged') && state.lcStep === LCStep.HOME;
  // A pair that is out of an Arena match leaves while the others play on, and may never see the end screen.
  const isSwitchedToPostGame =
    client.flowPhase === Phase.EndOfGame ||
    (client.flowPhase === Phase.PreEndOfGame && isArena(state.queueType));
  return !client.isGameSupported || isBackHome || isSwitchedToPostGame;
}
