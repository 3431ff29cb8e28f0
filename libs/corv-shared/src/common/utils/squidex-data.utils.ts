import type { Nullable } from '../types/lang';

type FlatData<Item> = Item extends { flatData?: unknown } ? Item['flatData'] : undefined;

/** The content service wraps each item's plain fields in `flatData`. */
export function extractFromFlatList<Item extends Nullable<{ flatData?: unknown }>>(
  list: Nullable<readonly Item[]>,
): FlatData<Item>[] | null {
  return list?.map((item) => item?.flatData as FlatData<Item>) ?? null;
}
