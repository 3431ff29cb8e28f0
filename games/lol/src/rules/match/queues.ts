import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { VirtualQueue } from '../../api/dynamic/enums.generated';

/** The backend has no statistics of its own for these, or spells them differently. */
const BACKEND_QUEUE = new Map<Nullable<string>, VirtualQueue>([
  [GameQueueType.ARURF, VirtualQueue.NORMAL_DRAFT],
  [GameQueueType.NEXUS_BLITZ, VirtualQueue.NEXUS_BLITZ],
  [GameQueueType.CLASH, VirtualQueue.RANKED_SOLO],
]);

const WITHOUT_SCOUTING: ReadonlySet<Nullable<GameQueueType>> = new Set([
  GameQueueType.NEXUS_BLITZ,
  GameQueueType.ARAM,
  GameQueueType.ARAM_MAYHEM,
  GameQueueType.ARENA,
  GameQueueType.OTHER,
  GameQueueType.UNKNOWN,
  GameQueueType.CO_OP_VS_BOT,
]);

const START_GOLD: Readonly<Partial<Record<GameQueueType, number>>> = {
  ARAM: 1400,
  ARAM_MAYHEM: 1400,
  BRAWL: 1400,
  NIGHTMARE_BOT: 1400,
  CLASH: 500,
  CO_OP_VS_BOT: 500,
  NORMAL_BLIND: 500,
  NORMAL_DRAFT: 500,
  OTHER: 500,
  QUICK_PLAY: 500,
  RANKED_FLEX: 500,
  RANKED_SOLO: 500,
  SWIFTPLAY: 1400,
};

/** The backend's name for the client's queue; null for one that it doesn't know. */
export function validateQueue(queueType: Nullable<string>): VirtualQueue | null {
  return BACKEND_QUEUE.get(queueType) ?? validateStrEnumValue(VirtualQueue, queueType);
}

/** Wider than the ordinary queues: wherever ranks, bans and lane matchups mean something, Clash for one. */
export function isRiftQueue(queue: Nullable<GameQueueType>): boolean {
  return !WITHOUT_SCOUTING.has(queue);
}

/** False for the queues in which the players' own figures are never asked for. */
export function hasPlayerStats(queue: Nullable<GameQueueType>): boolean {
  return isRiftQueue(queue) && !!validateQueue(queue);
}

/** The gold that a player is given at the start, and so hasn't earned. */
export function getStartGold(queue: Nullable<GameQueueType>): number {
  return START_GOLD[queue ?? GameQueueType.UNKNOWN] ?? 0;
}

/** In these queues the champions are chosen in the lobby, before the search. */
export function isQueueSupportQuickPlay(queue: Nullable<GameQueueType>): boolean {
  return (
    queue === GameQueueType.SWIFTPLAY || queue === GameQueueType.QUICK_PLAY || queue === GameQueueType.BRAWL
  );
}

/** In these queues nobody is assigned a role. */
export function isNoRoleQueueMatch(queue: Nullable<VirtualQueue>): boolean {
  return (
    queue === VirtualQueue.ARAM || queue === VirtualQueue.NORMAL_BLIND || queue === VirtualQueue.BLIND_PICK
  );
}

export function isRankedMatch(queue: Nullable<VirtualQueue>): boolean {
  return isRankedSoloMatch(queue) || queue === VirtualQueue.RANKED_FLEX;
}

export function isRankedSoloMatch(queue: Nullable<VirtualQueue>): boolean {
  return queue === VirtualQueue.RANKED_SOLO;
}
