// The words that TFT's rules share. Their records cross to pages, where the result of a call has lost its
// null members: so whatever may be null is also optional, and the backends' records are taken as `Received`.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { type References, slugsOf } from '@corvantile/game-lol/rules/content';

export type MaybeList<T> = Nullable<readonly Nullable<T>[]>;

export type Finder<T> = (slug: Nullable<string>) => Nullable<T>;

/** How the dynamic backend names a record of the set. */
export interface BySlug {
  slug?: Nullable<string>;
}

/** The records of those entries that have one, in order. */
export function findAll<T>(entries: MaybeList<BySlug>, find: Finder<T>): T[] {
  return entries?.map((entry) => find(entry?.slug)).filter(isDef) ?? [];
}

/** The same for a field of the content store. Null when the field is missing. */
export function resolveReferences<T>(references: References<BySlug>, find: Finder<T>): T[] | null {
  return references ? slugsOf(references).map(find).filter(isDef) : null;
}
