import type { Nullable } from '@corvantile/corv-shared/common/types/lang';

/** A dictionary that has crossed the bridge has a prototype again, and a slug may be "constructor". */
export function getSelectedComposition<Entry>(
  bySlug: Nullable<Readonly<Record<string, Entry>>>,
  slug: Nullable<string>,
): Entry | null {
  return (bySlug && slug && Object.hasOwn(bySlug, slug) && bySlug[slug]) || null;
}
