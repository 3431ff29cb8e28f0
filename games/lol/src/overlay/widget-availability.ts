// Which widgets make sense in which queue: ARAM has no jungle and no lanes to compare, Arena no two teams.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isLolQueueSupported, QueueId } from '../client/queue-ids';
import { WidgetName } from './widgets';

const { GAME_OVERVIEW, GOLD_DIFFERENCE, JUNGLE_TIMERS, MATCHUP_INFO, PERFORMANCE_TRACKER, PLAYER_OVERVIEW } =
  WidgetName;

/** Widgets that exist in the listed queues only. */
const exclusiveQueueWidgets = new Map<WidgetName, readonly number[]>([
  [WidgetName.MAYHEM_AUGMENTS_TIERS, [QueueId.LOL_ARAM_MAYHEM, QueueId.LOL_ARAM_MAYHEM_CUSTOM]],
]);

/**
 * Also spread into the lists of Mayhem, Arena and Nexus Blitz, so a widget added here disappears
 * there too.
 */
const NOT_IN_ARAM = [JUNGLE_TIMERS, PLAYER_OVERVIEW, PERFORMANCE_TRACKER];
const NOT_IN_MAYHEM = [...NOT_IN_ARAM, GAME_OVERVIEW, WidgetName.ARENA_AUGMENTS_PICK_RATES];
const NOT_IN_ARENA = [...NOT_IN_ARAM, GAME_OVERVIEW, MATCHUP_INFO, GOLD_DIFFERENCE];
const NOT_IN_URF = [MATCHUP_INFO, JUNGLE_TIMERS];
const NOT_IN_DOOM_BOTS = [JUNGLE_TIMERS, PLAYER_OVERVIEW, GAME_OVERVIEW, GOLD_DIFFERENCE];

/**
 * A queue without an entry loses nothing here. Widgets bound to certain queues are not repeated in
 * these lists, since the map above already rules them out elsewhere.
 */
const disabledLivePhaseWidgetsByQueue = new Map<number, readonly WidgetName[]>([
  [QueueId.LOL_ARAM_UNRANKED_5x5, NOT_IN_ARAM],
  [QueueId.LOL_ARAM_CLASH, NOT_IN_ARAM],
  [QueueId.LOL_ARAM_BLIND_PRACTICE, NOT_IN_ARAM],
  [QueueId.LOL_ARAM_MAYHEM, NOT_IN_MAYHEM],
  [QueueId.LOL_ARAM_MAYHEM_CUSTOM, NOT_IN_MAYHEM],
  [QueueId.LOL_ARENA, NOT_IN_ARENA],
  [QueueId.LOL_ARENA_2, NOT_IN_ARENA],
  [QueueId.LOL_ARENA_3v3, NOT_IN_ARENA],
  [QueueId.LOL_NEXUS_BLITZ, [...NOT_IN_ARAM, GAME_OVERVIEW, GOLD_DIFFERENCE]],
  [QueueId.LOL_ARURF, NOT_IN_URF],
  [QueueId.LOL_URF, NOT_IN_URF],
  [QueueId.LOL_BRAWL, [JUNGLE_TIMERS]],
  [QueueId.LOL_DOOM_BOTS, NOT_IN_DOOM_BOTS],
  [QueueId.LOL_DOOM_BOTS_VEIGAR_CURSE, NOT_IN_DOOM_BOTS],
]);

/** By the number of `getServedQueueId`. */
export function isWidgetAvailableForQueue(widget: WidgetName, queueId: Nullable<number>): boolean {
  // Queue 0 is falsy and ends here like null, while a negative number goes on to the check for
  // support.
  if (!queueId || !isLolQueueSupported(queueId)) return false;
  // The comparison with false matters: a widget without an entry yields undefined and must pass. A
  // plain negation would hide every widget that is not exclusive.
  if (exclusiveQueueWidgets.get(widget)?.includes(queueId) === false) return false;
  // Without a list for the queue this negates undefined, so the widget is available.
  return !disabledLivePhaseWidgetsByQueue.get(queueId)?.includes(widget);
}
