/*
 * Reads quick-play settings and the two matchmaking resources. An empty matchmaking resource is
 * replaced by a full record, because validateAndNormalizeEvent would take null for a failure and
 * drop the event.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type {
  LcuMatchmakingSearch,
  LcuQuickPlaySettings,
  LcuReadyCheck,
  QuickPlayChampionSlot,
} from '@corvantile/game-lol/client/payloads';

interface RawSlot {
  championId: number;
  positionPreference: QuickPlayChampionSlot['positionPreference'] | 'UNSELECTED';
}

/** What `QuickPlaySettingsUpdateSchema` lets through. */
export interface RawQuickPlaySettings {
  data: { slotsByQueueId: Record<string, RawSlot[]> };
}

export function normalizeQuickPlaySettingsUpdate({ data }: RawQuickPlaySettings): LcuQuickPlaySettings {
  // Object keys are text, so each is turned into a number: "480" becomes 480, and a lookup by
  // numeric queue id finds its slots.
  const queues = Object.entries(data.slotsByQueueId);
  return {
    data: { slotsByQueueId: new Map(queues.map(([id, slots]) => [Number(id), slots.map(normalizeSlot)])) },
  };
}

/**
 * Only the position is rewritten, which leaves NONE as the single word for no choice; other
 * members of the slot, such as skinId, pass through.
 */
function normalizeSlot({ positionPreference, ...slot }: RawSlot): QuickPlayChampionSlot {
  return { ...slot, positionPreference: positionPreference === 'UNSELECTED' ? 'NONE' : positionPreference };
}

export function normalizeMatchmakingSearch(data: Nullable<LcuMatchmakingSearch>): LcuMatchmakingSearch {
  return data ?? { timeInQueue: 0 };
}

export function normalizeMatchmakingReadyCheck(data: Nullable<LcuReadyCheck>): LcuReadyCheck {
  return (
    data ?? {
      timer: 0,
      declinerIds: [],
      dodgeWarning: 'None',
      state: 'InProgress',
      suppressUx: true,
      playerResponse: 'None',
    }
  );
}
