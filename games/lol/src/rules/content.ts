// The content store lets editors leave any field empty. To "connect" one of its records is to check it and
// to put the records that it refers to in place of the references; what lacks a required field gives null.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { extractFromFlatList } from '@corvantile/corv-shared/common/utils/squidex-data.utils';

/** A field that refers to other records of the content store, or a list that was asked of it. */
export type References<T> = Nullable<readonly Nullable<{ flatData: Nullable<T> }>[]>;

/** Records by their Riot id or their slug. */
export type Dict<T> = Readonly<Record<string, T>>;

/** `T` once the fields `Key` are known to be there. */
export type With<T, Key extends keyof T> = T & { [Field in Key]-?: NonNullable<T[Field]> };

/** `T` with some fields added or replaced. */
export type Replace<T, Fields> = Omit<T, keyof Fields> & Fields;

export interface SlugAndName {
  slug: string;
  name: string;
}

export type MaybeSlugAndName = Partial<Record<keyof SlugAndName, Nullable<string>>>;

export function recordsOf<T>(references: References<T>): T[] {
  return extractFromFlatList(references)?.filter(isDef) ?? [];
}

export function firstRecordOf<T>(references: References<T>): T | null {
  return references?.[0]?.flatData ?? null;
}

export function slugsOf(references: References<{ slug?: Nullable<string> }>): string[] {
  return recordsOf(references)
    .map(({ slug }) => slug)
    .filter(isDef);
}

export function riotIdsOf(references: References<{ riotId?: Nullable<number> }>): number[] {
  return recordsOf(references)
    .map(({ riotId }) => riotId)
    .filter(isDef);
}

export function hasSlugAndName<T extends MaybeSlugAndName>(record: Nullable<T>): record is T & SlugAndName {
  return Boolean(record?.slug && record.name);
}

/** 0 is an id. */
export function hasRiotIdAndName<T extends { riotId?: Nullable<number>; name?: Nullable<string> }>(
  record: Nullable<T>,
): record is T & { riotId: number; name: string } {
  return isDef(record?.riotId) && Boolean(record.name);
}

/** The records of those keys that have one. */
export function lookUp<T>(keys: Nullable<readonly (string | number)[]>, dict: Nullable<Dict<T>>): T[] {
  return keys?.map((key) => dict?.[key]).filter(isDef) ?? [];
}

/** An entry of the list `Field` in a part of an answer, where both may be missing. */
export type EntryOf<Parent, Field extends keyof NonNullable<Parent>> =
  NonNullable<NonNullable<Parent>[Field]> extends readonly (infer Entry)[] ? Entry : never;
