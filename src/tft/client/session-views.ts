/*
 * Derives other views from the client state: the companion's state, one overall status, the
 * current player, and whether there is a session to act on. The functions keep nothing between
 * calls. `followedSessionOf` builds on `currentSummonerOf`, so a state without a full Riot ID and
 * region has no player to follow.
 */
import { LiveCompanionOverallStatus as Status } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import { LiveCompanionGamePhase } from '@corvantile/corv-shared/common-lol-tft/types/live-companion.types';
import { deepCopy } from '@corvantile/corv-shared/common/utils/deep-copy';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { isMatchPhase } from '@corvantile/game-lol/client/flow-phases';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { QueueGameMode } from '@corvantile/game-lol/client/queue-ids';
import { INITIAL_LC_STATE, type LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { mapLolFlowPhaseToLcStatus } from '@corvantile/game-lol/live-companion/overall-status';
import { LcuFlowSessionPhase as Phase, mapFlowPhaseOnLcPhase } from '@corvantile/game-lol/types/game-flow';
import type { TftCurrentSummoner } from '@corvantile/game-tft/client/client-state';

export function toLcState(state: LcuState): LcState {
  const { flowPhase, matchId, queueType, isGameSupported, queueInfo, observableSummoner } = state;
  // Copied on each call, so that a caller who changes the nested objects does not change the
  // shared initial state.
  const initial = deepCopy(INITIAL_LC_STATE);
  return {
    ...initial,
    lcStep: mapFlowPhaseOnLcPhase(flowPhase),
    flowPhase,
    gamePhase: state.phase ?? LiveCompanionGamePhase.INITIAL,
    matchId,
    queueType,
    isTFTGameMode: queueInfo?.gameMode === QueueGameMode.TFT,
    isGameSupported,
    unknownQueueSetToDefault: queueInfo?.unknownQueueSetToDefault ?? false,
    player: {
      ...initial.player,
      riotId: observableSummoner?.riotId ?? null,
      summonerRegion: observableSummoner?.region ?? null,
    },
  };
}

export function overallStatusOf({ flowPhase }: LcuState, isGameRunning: boolean): Status {
  // Comes before the check for a running game: in `Reconnect` with `isGameRunning` false the
  // status is still `GAME_LIVE`.
  if (isMatchPhase(flowPhase) || flowPhase === Phase.Reconnect) return Status.GAME_LIVE;
  if (!isGameRunning) return Status.GAME_CLIENT_IS_NOT_RUNNING;
  return mapLolFlowPhaseToLcStatus(flowPhase) ?? Status.IDLE;
}

export function currentSummonerOf({ observableSummoner }: LcuState): TftCurrentSummoner | null {
  const { gameName, tagLine } = parseUserRiotId(observableSummoner?.riotId);
  const region = observableSummoner?.region;
  // All three parts or nothing: an empty tag line counts as missing, just like an unknown region.
  return gameName && tagLine && region ? { gameName, tagLine, region } : null;
}

/** A match's help begins with champion select, where the queue has one. */
export function hasMatchBegun(flowPhase: Phase | null): boolean {
  return isMatchPhase(flowPhase) || flowPhase === Phase.ChampSelect;
}

/** The controllers act only on a known player in a supported queue. Null for every other state. */
export function followedSessionOf(state: LcuState): { flowPhase: Phase; player: TftCurrentSummoner } | null {
  const { flowPhase, isGameSupported, observableSummoner } = state;
  const player = currentSummonerOf(state);
  // A support flag that is not yet known stops the chain as `false` does. The summoner needs
  // `riotRegion` too, besides the `region` that `currentSummonerOf` asks for.
  const isFollowed = flowPhase && player && observableSummoner?.riotRegion && isGameSupported;
  return isFollowed ? { flowPhase, player } : null;
}
