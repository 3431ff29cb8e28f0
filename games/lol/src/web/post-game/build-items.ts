/*
 * Turns a player's list of final item ids into display entries, filling the main items out to a
 * fixed number of slots and adding the trinket after them before the final sort.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import type { Dict } from '../../rules/content';
import { type CommonGameItem, isPrismaticItem } from '../../rules/items/items';
import { formatBuildInto, type MatchFinalBuildEntry, sortBuildItems } from '../items/final-build';

const MAIN_SLOTS = 7;

export type ItemsById = Nullable<Dict<CommonGameItem>>;

/** Always eight slots. The last id is taken for the trinket. */
export function connectBuildItems(itemIds: readonly number[], itemsById: ItemsById): MatchFinalBuildEntry[] {
  const itemOf = (id: Nullable<number>) => itemsById?.[id ?? ''];
  const slotOf = (id: Nullable<number>): MatchFinalBuildEntry =>
    omitAbsent({ count: 1, itemRiotId: id?.toString(), itemName: itemOf(id)?.name });
  // A main slot has an isPrismatic key even when it is empty, while the trinket slot has none.
  const mainSlots = formatBuildInto(itemIds.slice(0, -1), MAIN_SLOTS).map((id) => ({
    ...slotOf(id),
    isPrismatic: isPrismaticItem(itemOf(id)?.type),
  }));
  // With an empty id list at(-1) is undefined, so the trinket slot is still there but names no
  // item.
  return sortBuildItems([...mainSlots, slotOf(itemIds.at(-1))]);
}
