/** Totals by key, in the order in which the keys were first seen. */
export type Counts = Map<string, number>;

/** The greatest totals, largest first, in the form that a report carries. */
export type Ranking = Record<string, number>;

export function increment(counts: Counts, key: string, by = 1): void {
  counts.set(key, (counts.get(key) ?? 0) + by);
}

export function totalOf(counts: Counts): number {
  return counts.values().reduce((sum, count) => sum + count, 0);
}

/** The largest totals first, and equal ones in the order in which they were first seen. */
export function topCounts(counts: Counts, limit: number): Ranking {
  return Object.fromEntries([...counts].toSorted(([, a], [, b]) => b - a).slice(0, limit));
}

/** How many of those created under each key are no longer alive. */
export function removedCounts(created: Counts, live: Counts): Counts {
  const removed: Counts = new Map();
  for (const [key, count] of created) {
    const gone = count - (live.get(key) ?? 0);
    if (gone > 0) removed.set(key, gone);
  }
  return removed;
}

/** Makes one key of names that differ only by a running number, such as "row-1" and "row-2". */
export function withoutNumbers(name: string, maxLength: number): string {
  return name.replace(/\d+/g, 'N').slice(0, maxLength);
}
