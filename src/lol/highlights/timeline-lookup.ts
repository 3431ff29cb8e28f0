import { binarySearchAdvanced, type SearchBehavior } from '@corvantile/common/utils/binary-search';
import type { LiveGameTimeline, LiveGameTimelineEntry } from '@corvantile/game-lol/live-data/live-game-state';

/** `keys` are the timeline's, rising. Beyond either end the nearest entry serves; null on an empty timeline. */
function pickNearest(side: SearchBehavior) {
  return (
    timeline: LiveGameTimeline,
    keys: readonly number[],
    time: number,
  ): LiveGameTimelineEntry | null => {
    const key = keys[binarySearchAdvanced(keys, (candidate) => candidate - time, side)];
    return timeline.get(time) ?? timeline.get(key ?? NaN) ?? null;
  };
}

export const pickLiveGameStateBeforeTime = pickNearest('leftNearest');
export const pickLiveGameStateAfterTime = pickNearest('rightNearest');
