/*
 * Reads single figures out of rate histories, by the latest patch or by a given one.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';

interface RatePoint {
  /** The patch, such as "14.10". */
  x: string;
  value: number;
}

type RateHistory = Nullable<readonly RatePoint[]>;

/** Patch 14.10 comes after 14.9. */
export function getStatsLatestPatch(history: RateHistory): RatePoint | null {
  // For "14.10" index 0 gives 14 and index 1 gives 10.
  const part = ({ x }: RatePoint, index: number) => Number((x || '0.0').split('.')[index]);
  // Sorts a copy. Parts that are not numbers give NaN, which `|| 0` turns into a tie.
  return history?.toSorted((a, b) => part(b, 0) - part(a, 0) || part(b, 1) - part(a, 1) || 0)[0] ?? null;
}

export function getStatByLatestPatch(history: RateHistory): number | undefined {
  return getStatsLatestPatch(history)?.value;
}

export function getStatByPatch(history: RateHistory, patch: string | undefined): number | undefined {
  return history?.find(({ x }) => x === patch)?.value;
}
