export type SearchBehavior = 'exact' | 'leftNearest' | 'rightNearest';

/**
 * `resolver` gives 0 for a match and less for an element before the target. Without a match, the nearest modes
 * give the neighbour on that side, or the array's end where there is none; `exact` gives -1.
 */
export function binarySearchAdvanced<Item>(
  sortedArray: readonly Item[],
  resolver: (item: Item) => number,
  behavior: SearchBehavior = 'exact',
): number {
  let first = 0;
  let last = sortedArray.length - 1;
  while (first <= last) {
    const middle = Math.floor((first + last) / 2);
    const order = resolver(sortedArray[middle] as Item);
    if (order === 0) return middle;
    if (order < 0) first = middle + 1;
    else last = middle - 1;
  }
  if (behavior === 'leftNearest') return Math.max(first - 1, 0);
  if (behavior === 'rightNearest') return Math.min(first, sortedArray.length - 1);
  return -1;
}
