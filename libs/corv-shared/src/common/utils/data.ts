/*
 * Finds the first list item with a given slug, passing over null entries.
 */
import type { Nullable } from '../types/lang';

export function findBySlug<T extends { slug?: Nullable<string> }>(
  slug: Nullable<string>,
  list: Nullable<readonly Nullable<T>[]>,
): T | null {
  // Without this, a missing slug would match an item that has none.
  if (!slug) return null;
  return list?.find((item) => item?.slug === slug) ?? null;
}
