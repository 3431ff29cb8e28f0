import { toBCP_78 } from '../format/date-time-conversion';
import { normalizeTierLevel } from '../format/normalization';
import { getLang } from '../i18n/current-language';
import { TierLevel } from '../types/globalTypes';
import { isDef, type Nullable } from '../types/lang';
import { SortDirection } from '../types/sorting';
import { createDict } from './object';
import { semverCompare } from './semver';

export type Comparator<T> = (a: T, b: T) => number;

/** A higher rank is a better tier. */
export const TierLevelSortingOrder = createDict({
  [TierLevel.S]: 6,
  [TierLevel.A]: 5,
  [TierLevel.B]: 4,
  [TierLevel.C]: 3,
  [TierLevel.D]: 2,
  [TierLevel.E]: 1,
  [TierLevel.M]: 0,
  [TierLevel.NoTier]: -1,
}) as Readonly<Record<TierLevel, number>>;

// Made at the first comparison and kept, so that lists on screen never change their order.
let collator: Intl.Collator | undefined;

/** -1 when either side is missing. */
export function numberComparator(a: Nullable<number>, b: Nullable<number>): number {
  return isDef(a) && isDef(b) ? a - b : -1;
}

/** Ignores case, accents and punctuation. -1 when either side is missing. */
export function stringComparator(a: Nullable<string>, b: Nullable<string>): number {
  if (!isDef(a) || !isDef(b)) return -1;
  collator ??= new Intl.Collator(toBCP_78(getLang()), { sensitivity: 'base', ignorePunctuation: true });
  return collator.compare(a, b);
}

/** -1 when either side is missing. */
export function semverStringComparator(a: Nullable<string>, b: Nullable<string>): number {
  return isDef(a) && isDef(b) ? semverCompare(a, b) : -1;
}

/** 0 when either side is missing. */
export function tierLevelComparator(a: Nullable<TierLevel>, b: Nullable<TierLevel>): number {
  return isDef(a) && isDef(b) ? numberComparator(TierLevelSortingOrder[a], TierLevelSortingOrder[b]) : 0;
}

/** For tier letters in either case. 0 when a side is no tier letter. */
export function tierComparator(a: Nullable<string>, b: Nullable<string>): number {
  return tierLevelComparator(normalizeTierLevel(a), normalizeTierLevel(b));
}

/**
 * A stable sort, descending unless told otherwise. Missing keys make the comparators above contradict
 * themselves; the engine's sort is a merge sort, which ends and keeps every item whatever they answer.
 */
export function sortBy<T, Key>(
  list: readonly T[],
  keyOf: (item: T) => Key,
  comparator: Comparator<Key>,
  direction?: Nullable<SortDirection>,
  safeCopy = true,
): T[] {
  const items = safeCopy ? [...list] : (list as T[]);
  return direction === SortDirection.ASC
    ? items.sort((a, b) => comparator(keyOf(a), keyOf(b)))
    : items.sort((a, b) => comparator(keyOf(b), keyOf(a)));
}

/** The column and direction after a click on a column's head: the same column flips, another starts anew. */
// @unused
export function toggleSortingParams<Key>(
  key: Key,
  currentKey: Nullable<Key>,
  currentDirection: Nullable<SortDirection>,
  defaultDirection: SortDirection = SortDirection.DESC,
): [Key, SortDirection] {
  const isSameColumn = isDef(currentKey) && currentKey !== '' && key === currentKey;
  if (!isSameColumn) return [key, defaultDirection];
  return [key, currentDirection === SortDirection.DESC ? SortDirection.ASC : SortDirection.DESC];
}
