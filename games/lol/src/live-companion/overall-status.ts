/*
 * Translates the game client's flow phase into the companion's overall status through a fixed
 * table, and tests for the status that no phase leads to.
 */
import { LiveCompanionOverallStatus as Status } from '@corvantile/corv-shared/common-lol-tft/types/analytics.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { LcuFlowSessionPhase as Phase } from '../types/game-flow';

/**
 * Null is allowed as a key type so that a missing phase can be looked up without a check. It has
 * no entry, and so ends as null like an unlisted phase.
 */
const STATUS_OF_PHASE = new Map<Nullable<Phase>, Status>([
  [Phase.None, Status.IDLE],
  [Phase.Lobby, Status.IDLE],
  [Phase.Matchmaking, Status.SEARCHING_FOR_GAME],
  [Phase.ReadyCheck, Status.GAME_FOUND],
  [Phase.ChampSelect, Status.GAME_LIVE],
  [Phase.GameStart, Status.GAME_LIVE],
  [Phase.InProgress, Status.GAME_LIVE],
  [Phase.WaitingForStats, Status.GAME_OVER],
  [Phase.PreEndOfGame, Status.GAME_OVER],
  [Phase.EndOfGame, Status.GAME_OVER],
]);

/** Null for a phase that leaves the status line as it is, such as a reconnect. */
export function mapLolFlowPhaseToLcStatus(phase: Nullable<Phase>): Status | null {
  return STATUS_OF_PHASE.get(phase) ?? null;
}

// @unused
export function isNoOverlayAdminAccess(status: Nullable<Status>): boolean {
  return status === Status.NO_OVERLAY_ADMIN_ACCESS;
}
