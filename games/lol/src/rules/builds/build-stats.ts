/*
 * Reduces a champion's statistics to what can be shown: rates in percent, and histories cut down
 * to their usable points. The two rate functions build on each other, and differ in how they
 * report a count of 0. The connecting function takes the four histories through one shared helper
 * and passes the plain figures on as they are.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import type { LolLcAramTeamSummonerDynamicData } from '../../api/dynamic/operations.generated';
import type { Replace } from '../content';

type ChampionStats = NonNullable<
  NonNullable<NonNullable<LolLcAramTeamSummonerDynamicData['lol']>['champion']>['stats']
>;
type History = ChampionStats['winRateHistory'];
type HistoryName = 'keepRateHistory' | 'banRateHistory' | 'pickRateHistory' | 'winRateHistory';

export type ChampionBuildStats = Replace<ChampionStats, Partial<Record<HistoryName, NonNullable<History>>>>;

/** In percent; absent when a count is. */
export function percentOf(part: Nullable<number>, total: Nullable<number>): number | undefined {
  if (!isDef(part) || !isDef(total)) return undefined;
  // A total of 0 is returned as it stands, so nothing is divided by zero. With 110 of 200 the
  // result is 55.
  return total && (part * 100) / total;
}

/** In percent; null when a count is absent or 0. */
export function calcPickRate(matchCount: Nullable<number>, totalMatches: Nullable<number>): number | null {
  // The `||` turns both undefined and 0 into null: 200 of 8000 gives 2.5, but 0 of 8000 gives
  // null.
  return percentOf(matchCount, totalMatches) || null;
}

/** Patches without a figure are left out of the histories. */
// @unused
export function connectChampionBuildStats(stats: ChampionStats): ChampionBuildStats {
  const { totalMatchCount, rankTotal, rankValue, tier } = stats;
  const pointsOf = (history: History) =>
    history?.filter(({ x, value }) => x && value).map(({ x, value }) => ({ x, value }));
  return omitAbsent({
    totalMatchCount,
    rankTotal,
    rankValue,
    tier,
    keepRateHistory: pointsOf(stats.keepRateHistory),
    banRateHistory: pointsOf(stats.banRateHistory),
    pickRateHistory: pointsOf(stats.pickRateHistory),
    winRateHistory: pointsOf(stats.winRateHistory),
  });
}
