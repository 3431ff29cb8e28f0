import { binarySearchAdvanced } from '@corvantile/common/utils/binary-search';
import type { LiveGameTimeline, LiveGameTimelineEntry } from '@corvantile/game-lol/live-data/live-game-state';

/** In seconds of game time. */
export interface TimeWindow {
  startTime: number;
  endTime: number;
}

/** The live timeline of a finished match, searchable by game time. A time beyond either end finds that end. */
export class StateHistory {
  readonly #times: number[];
  readonly #states: LiveGameTimelineEntry[];

  constructor(timeline: LiveGameTimeline) {
    const entries = [...timeline].sort(([a], [b]) => a - b);
    this.#times = entries.map(([time]) => time);
    this.#states = entries.map(([, state]) => state);
  }

  pickLiveGameStateBeforeTime(time: number): LiveGameTimelineEntry | undefined {
    return this.#states[this.#indexOf(time, 'leftNearest')];
  }

  pickLiveGameStateAfterTime(time: number): LiveGameTimelineEntry | undefined {
    return this.#states[this.#indexOf(time, 'rightNearest')];
  }

  /** From the last state before the window to the first one after it. */
  statesAround({ startTime, endTime }: TimeWindow): LiveGameTimelineEntry[] {
    return this.#states.slice(
      this.#indexOf(startTime, 'leftNearest'),
      this.#indexOf(endTime, 'rightNearest') + 1,
    );
  }

  #indexOf(time: number, side: 'leftNearest' | 'rightNearest'): number {
    return binarySearchAdvanced(this.#times, (known) => known - time, side);
  }
}
