import { isDef, isRecord, type Nullable } from '../types/lang';
import { isDeepEqual } from './deep-equal';
import { createDict } from './object';

type List<T> = Nullable<readonly T[]>;

/** Null also for an item that is 0, false or the empty text. */
export function firstItem<T>(list: List<T>): NonNullable<T> | null {
  return list?.[0] || null;
}

// @unused
export function secondItem<T>(list: List<T>): T | null {
  return itemByIndex(list, 1);
}

/** Null also for an item that is 0, false or the empty text. */
// @unused
export function lastItem<T>(list: List<T>): NonNullable<T> | null {
  return list?.at(-1) || null;
}

export function itemByIndex<T>(list: List<T>, index: number): T | null {
  return list && hasIndex(list, index) ? (list[index] as T) : null;
}

export function hasIndex(list: readonly unknown[], index: number): boolean {
  return Number.isInteger(index) && index >= 0 && index < list.length;
}

export function firstNItems<T>(list: List<T>, count: number): T[] | null {
  return list?.length ? list.slice(0, count) : null;
}

/** The same list, or null in place of an empty one. */
export function resultOrNull<L extends readonly unknown[]>(list: Nullable<L>): L | null {
  return list?.length ? list : null;
}

// @unused
export const filterNonNull = isDef;

export function removeDuplicates<T>(list: List<T>): T[] {
  return [...new Set(list)];
}

/** The distinct values of one property. */
// @unused
export function uniqueList<T, K extends keyof T>(list: List<T>, key: K): T[K][] | null {
  return list ? removeDuplicates(list.map((item) => item[key])) : null;
}

/** The items by the text of one property. The later item wins; one without the property is left out. */
export function dictByKey<T>(items: List<T> | ReadonlyMap<unknown, T>, key: keyof T): Record<string, T> {
  const dict = createDict<T>();
  for (const item of items?.values() ?? []) {
    if (item?.[key] !== undefined) dict[String(item[key])] = item;
  }
  return dict;
}

export function groupByKey<T>(list: List<T>, key: keyof T): Record<string, T[]> {
  const groups = createDict<T[]>();
  for (const item of list ?? []) (groups[String(item[key])] ??= []).push(item);
  return groups;
}

export function findByKey<T extends { key: unknown }>(
  key: T['key'],
  attributes: List<Nullable<T>>,
): T | null {
  return attributes?.find((attribute) => attribute?.key === key) ?? null;
}

/** Null also for a value that is 0, false or the empty text. */
// @unused
export function findValueByKey<T extends { key: unknown; value?: unknown }>(
  key: T['key'],
  attributes: List<Nullable<T>>,
): NonNullable<T['value']> | null {
  return findByKey(key, attributes)?.value || null;
}

type UnionEntry = Nullable<{ __typename?: string }>;
type Member<T, Name> = T extends { __typename?: infer Own } ? (Name extends Own ? T : never) : never;
type OtherMember<T, Name> = T extends { __typename: Name } ? never : T;

/** The entry of a GraphQL union when it is of the named type. */
// @unused
export function processUnionEntry<T extends UnionEntry, Name extends string>(
  entry: T,
  type: Name,
): Member<T, Name> | null {
  return entry?.__typename === type ? (entry as Member<T, Name>) : null;
}

/** The entries of the named type or, with `isOmit`, all the others. Null when none is left. */
// @unused
export function processUnionEntries<T extends UnionEntry, Name extends string>(
  list: List<T>,
  type: Name,
  isOmit?: false,
): Member<T, Name>[] | null;
export function processUnionEntries<T extends UnionEntry, Name extends string>(
  list: List<T>,
  type: Name,
  isOmit: boolean,
): OtherMember<T, Name>[] | null;
export function processUnionEntries(list: List<UnionEntry>, type: string, isOmit = false): unknown[] | null {
  return resultOrNull(list?.filter((entry) => (entry?.__typename === type) !== isOmit));
}

/** Whether both hold the same elements, compared deeply, whatever their order and repetitions. */
// @unused
export function isEqualsLists<T>(a: List<T>, b: List<T>): boolean {
  if (!a || !b) return !a && !b;
  return containsAll(a, b) && containsAll(b, a);
}

function containsAll<T>(list: readonly T[], wanted: readonly T[]): boolean {
  const known = new Set(list);
  return wanted.every(
    (item) => known.has(item) || (isRecord(item) && list.some((own) => isDeepEqual(own, item))),
  );
}

/** Wraps around past the end; every negative index takes the last entry. */
// @unused
export function getPaletteItem<T>(palette: List<T>, index: number): T | null {
  if (!palette) return null;
  return itemByIndex(palette, index < 0 ? palette.length - 1 : index % palette.length);
}
