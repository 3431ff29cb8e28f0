// Champions carry up to three items. A basic item is a component, and two of them combine into an advanced
// one. An item that only one champion can have is neither.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import type { Received } from '@corvantile/framework/bridge/remote';
import type { TftGameItemFragment } from '../../api/static/operations.generated';
import { GameItemType } from '../../types/set-content';
import type { TftConnectedChampion } from '../champions';
import { type Finder, type MaybeList, resolveReferences } from '../content';
import { sortItemsByCombinedAndName } from '../sorting';
import type { TftSynergy } from '../synergies';

export type RawGameItem = Received<TftGameItemFragment>;

export interface TftGameItem extends Omit<RawGameItem, 'buildsFrom' | 'buildsBy' | 'synergyBonus'> {
  id: number;
  slug: string;
  name: string;
  type: GameItemType;
  /** An advanced item's components; the same one may be there twice. */
  buildsFrom?: TftGameItem[] | null;
  /** The only champion that can have it. */
  buildsBy?: TftConnectedChampion | null;
  /** Its bearer counts toward these too. */
  synergyBonus?: TftSynergy[] | null;
}

export type ValidRawItem = RawGameItem & Pick<TftGameItem, 'id' | 'slug' | 'name'>;

export const isRawBasic = ({ buildsFrom, buildsBy }: RawGameItem) => !buildsFrom?.length && !buildsBy?.length;
export const isRawAdvanced = ({ buildsFrom, buildsBy }: RawGameItem) =>
  Boolean(buildsFrom?.length) && !buildsBy?.length;

function isConnectable(item: Nullable<RawGameItem>): item is ValidRawItem {
  return isDef(item?.id) && Boolean(item.slug && item.name);
}

/** Sorted; null when there is none. */
export function connectBasicGameItems(
  items: MaybeList<RawGameItem>,
  findSynergy: Finder<TftSynergy>,
): TftGameItem[] | null {
  return sortItemsByCombinedAndName(
    items
      ?.filter(isConnectable)
      .filter(isRawBasic)
      .map((item) => connectGameItem(item, GameItemType.BASIC, findSynergy)),
  );
}

/** In the order given. */
export function connectAdvancedGameItems(
  items: MaybeList<RawGameItem>,
  findSynergy: Finder<TftSynergy>,
  findBasicItem: Finder<TftGameItem>,
): TftGameItem[] | null {
  if (!items?.length) return null;
  return items
    .filter(isConnectable)
    .filter(isRawAdvanced)
    .map((item) => connectGameItem(item, GameItemType.ADVANCED, findSynergy, findBasicItem));
}

export function connectGameItem(
  item: ValidRawItem,
  type: GameItemType,
  findSynergy: Finder<TftSynergy>,
  findBasicItem?: Finder<TftGameItem>,
): TftGameItem {
  return {
    ...item,
    type,
    buildsFrom: findBasicItem ? resolveReferences(item.buildsFrom, findBasicItem) : null,
    buildsBy: null,
    synergyBonus: resolveReferences(item.synergyBonus, findSynergy),
  };
}

/** A plain component. Special items (radiant ones, artifacts) have no recipe either, but a category. */
export function isItemBasic(item: Nullable<TftGameItem>): boolean | null {
  return isDef(item?.slug) ? item.type === GameItemType.BASIC && !item.category?.length : null;
}

export const findGameItemInListBySlug = findBySlug<TftGameItem>;
