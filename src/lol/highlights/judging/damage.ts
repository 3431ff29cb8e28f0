import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { LiveGameTimelineEntry } from '@corvantile/game-lol/live-data/live-game-state';
import { LiveGameDamageStatsType as Counter } from '@corvantile/game-lol/live-data/provider-data';

type States = readonly Pick<LiveGameTimelineEntry, 'damageStats'>[];
type Counters = readonly [physical: Counter, magic: Counter, pure: Counter];

const DEALT: Counters = [
  Counter.PHYSICAL_DAMAGE_DEALT_TO_CHAMPIONS,
  Counter.MAGIC_DAMAGE_DEALT_TO_CHAMPIONS,
  Counter.TRUE_DAMAGE_DEALT_TO_CHAMPIONS,
];
const TAKEN: Counters = [
  Counter.PHYSICAL_DAMAGE_TAKEN,
  Counter.MAGIC_DAMAGE_TAKEN,
  Counter.TRUE_DAMAGE_TAKEN,
];

export function calcTotalDamage(
  ap: Nullable<number>,
  ad: Nullable<number>,
  trueDamage: Nullable<number>,
): number {
  return (ap ?? 0) + (ad ?? 0) + (trueDamage ?? 0);
}

/** By how much a running total rose from the first of the states to the last. */
export function riseOf(counter: Counter, states: States): number {
  return (states.at(-1)?.damageStats[counter] ?? 0) - (states[0]?.damageStats[counter] ?? 0);
}

/** What the player dealt to champions and took: a value for each step between two states, and totals by kind. */
export function calcDamageDistribution(states: States) {
  return { dealt: summarize(DEALT, states), taken: summarize(TAKEN, states) };
}

function summarize([physical, magic, pure]: Counters, states: States) {
  const totals = states.map(({ damageStats: stats }) =>
    calcTotalDamage(stats[magic], stats[physical], stats[pure]),
  );
  const data = totals.slice(1).map((total, step) => total - totals[step]!);
  return {
    data,
    duration: data.filter((rise) => rise > 0).length,
    adDamage: riseOf(physical, states),
    apDamage: riseOf(magic, states),
    trueDamage: riseOf(pure, states),
  };
}
