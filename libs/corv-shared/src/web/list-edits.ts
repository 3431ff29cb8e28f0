import { isDef, type Nullable } from '../common/types/lang';
import { hasIndex } from '../common/utils/list';

/** A copy without the item's first occurrence, or with the item appended when it has none. */
export function toggleInList<T>(
  item: T,
  list: Nullable<readonly T[]>,
  findIndex: (item: T, list: readonly T[]) => number = (wanted, items) => items.indexOf(wanted),
): T[] {
  if (!list) return [item];
  const index = findIndex(item, list);
  return index < 0 ? [...list, item] : list.toSpliced(index, 1);
}

/** A copy without any occurrence of the element, or with the element appended when it has none. */
export function changeArray<T>(element: Nullable<T>, list: Nullable<readonly T[]>): T[] | null {
  if (!isDef(element)) return null;
  if (!list) return [element];
  const others = list.filter((item) => item !== element);
  return others.length < list.length ? others : [...list, element];
}

/** A copy with the element in the place of the first one of its identity; the same list when there is none. */
export function modifyArray<T>(
  element: T,
  list: Nullable<T[]>,
  identityOf: (item: T) => unknown,
): T[] | null {
  if (!list) return null;
  const identity = identityOf(element);
  const index = list.findIndex((item) => identityOf(item) === identity);
  return index < 0 ? list : list.with(index, element);
}

export function replaceOrPushItemToArray<T>(
  element: T,
  list: Nullable<T[]>,
  identityOf: (item: T) => unknown,
): T[] | null {
  if (!list) return null;
  const modified = modifyArray(element, list, identityOf);
  return modified === list ? [...list, element] : modified;
}

/** A copy with one item moved; a target past the end appends it. */
export function moveItem<T>(list: Nullable<readonly T[]>, from: number, to: number): T[] | null {
  return list ? moveItems(list, from, Math.min(to, list.length - 1), 1) : null;
}

/** A copy in which a run moved down lands just after the item at `to`, and a run moved up just before it. */
export function moveItems<T>(
  list: Nullable<readonly T[]>,
  from: number,
  to: number,
  count: number,
): T[] | null {
  if (!list) return null;
  const copy = [...list];
  if (!hasIndex(list, from) || !hasIndex(list, to)) return copy;
  const run = copy.splice(from, count);
  copy.splice(to > from ? Math.max(0, to - count + 1) : to, 0, ...run);
  return copy;
}

/** Changes the list in place. A negative index counts back from the end. */
export function removeByIndex(list: Nullable<unknown[]>, index: number): void {
  if (list && index >= -list.length) list.splice(index, 1);
}
