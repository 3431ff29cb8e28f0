// What each item is made of, and what each component makes.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isItemBasic, type TftGameItem } from '@corvantile/game-tft/rules/items/items';

export type ItemRecipeKind = 'component' | 'craftable' | 'notCraftable';

export interface ComponentUse {
  item: TftGameItem;
  otherComponent: TftGameItem;
}

export interface ItemsIndex {
  bySlug: ReadonlyMap<string, TftGameItem>;
  /** By a component's slug, in the order in which the set lists the other components. */
  buildsInto: ReadonlyMap<string, ComponentUse[]>;
}

export function getItemRecipeKind(item: TftGameItem): ItemRecipeKind {
  if (isItemBasic(item)) return 'component';
  return item.buildsFrom?.length === 2 ? 'craftable' : 'notCraftable';
}

/** The two components of a craftable item. Any other item has none. */
export function componentsOf(item: Nullable<TftGameItem>): readonly TftGameItem[] {
  return (item && getItemRecipeKind(item) === 'craftable' && item.buildsFrom) || [];
}

export function buildItemsIndex(gameItems: readonly TftGameItem[]): ItemsIndex {
  const buildsInto = new Map<string, ComponentUse[]>();
  const add = ({ slug }: TftGameItem, use: ComponentUse) =>
    buildsInto.set(slug, [...(buildsInto.get(slug) ?? []), use]);
  for (const item of gameItems) {
    const [first, second] = componentsOf(item);
    if (!first || !second) continue;
    add(first, { item, otherComponent: second });
    if (second.slug !== first.slug) add(second, { item, otherComponent: first });
  }

  const places = new Map(gameItems.filter(isItemBasic).map(({ slug }, place) => [slug, place]));
  const placeOf = ({ otherComponent }: ComponentUse) =>
    places.get(otherComponent.slug) ?? Number.MAX_SAFE_INTEGER;
  for (const uses of buildsInto.values()) uses.sort((a, b) => placeOf(a) - placeOf(b));
  return { bySlug: new Map(gameItems.map((item) => [item.slug, item])), buildsInto };
}
