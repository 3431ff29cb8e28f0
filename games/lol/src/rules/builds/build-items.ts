// A build lists its items by stage: what to start with, what to buy early, the core, the rest.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import { LolChampionBuildItemsListType } from '../../api/dynamic/enums.generated';
import type { ChampionBuildItemFragment } from '../../api/dynamic/operations.generated';
import { LolChampionCustomBuildFragment } from '../../api/static/operations.generated';
import { type Dict, lookUp, type Replace, riotIdsOf } from '../content';
import { type CommonGameItem, isPrismaticItem } from '../items/items';

type ItemLists = Nullable<readonly ChampionBuildItemFragment[]>;

export type ConnectedItemList<Item = CommonGameItem> = Replace<
  ChampionBuildItemFragment,
  { type: LolChampionBuildItemsListType; items: Item[] }
>;

/** What the rules read of an item of a build. */
export interface BuildItem extends CommonGameItem {
  mainItemTag?: Nullable<string>;
  situationalDescription?: Nullable<string>;
}

/** An item for certain games only. */
export interface SituationalItem {
  slug: string;
  riotId: number;
  name: string;
  label?: Nullable<string>;
  description?: Nullable<string>;
  isPrismatic?: boolean;
  /** The item of the usual build that it replaces. */
  alternativeTo: { riotId: number; slug: string; name: string; slotIndex: number } | null;
}

const { Starter, Early, Core, FullBuild, Situational } = LolChampionBuildItemsListType;
const SHOWN_STAGES = [Starter, Early, Core, FullBuild];

/** The Riot ids in the first list of that stage. */
export function itemIdsOf(lists: ItemLists, stage: LolChampionBuildItemsListType): number[] {
  return lists?.find(({ type }) => type === stage)?.items ?? [];
}

export function connectChampionBuildItem<Item>(
  list: ChampionBuildItemFragment,
  itemsByRiotId: Nullable<Dict<Item>>,
): ConnectedItemList<Item> | null {
  const items = lookUp(list.items, itemsByRiotId);
  return list.type && items.length > 0 ? { ...list, type: list.type, items } : null;
}

/** At most one list for each of the four stages, in the order of a game. */
export function connectBuildItems<Item>(
  lists: ItemLists,
  itemsByRiotId: Nullable<Dict<Item>>,
): ConnectedItemList<Item>[] {
  const connected = lists?.map((list) => connectChampionBuildItem(list, itemsByRiotId));
  return SHOWN_STAGES.map((stage) => connected?.find((list) => list?.type === stage)).filter(isDef);
}

/** An item's slot counts through the core and the rest of the build. Slot 0 replaces nothing. */
export function connectSituationalItems(
  lists: ItemLists,
  itemsByRiotId: Dict<BuildItem>,
): SituationalItem[] | undefined {
  const situational = lists?.find(({ type }) => type === Situational);
  const usualBuild = [...itemIdsOf(lists, Core), ...itemIdsOf(lists, FullBuild)];

  const replacedAt = (slotIndex: Nullable<number>) => {
    if (!slotIndex) return null;
    const item = itemsByRiotId[usualBuild[slotIndex] ?? ''];
    return item ? { riotId: item.riotId, slug: String(item.riotId), name: item.name, slotIndex } : null;
  };

  return situational?.items?.flatMap((riotId, position) => {
    const item = itemsByRiotId[riotId];
    if (!item?.name) return [];
    return omitAbsent({
      slug: String(riotId),
      riotId,
      name: item.name,
      label: item.mainItemTag,
      description: item.situationalDescription,
      isPrismatic: item.type && isPrismaticItem(item.type),
      alternativeTo: replacedAt(situational.slots?.[position]),
    });
  });
}

/** The stages of an editors' build, in the backend's form. Stages of an unknown type are dropped. */
export function squidexToBeItems(
  stages: NonNullable<LolChampionCustomBuildFragment['items']>,
): ChampionBuildItemFragment[] {
  return stages.flatMap(({ type, timeToTarget, items }) =>
    isStrEnumValue(LolChampionBuildItemsListType, type)
      ? { type, timeToTarget, slots: null, items: riotIdsOf(items) }
      : [],
  );
}
