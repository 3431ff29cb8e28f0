import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { GameOverlayNotification } from '@corvantile/corv-shared/common/types/game-overlay-item.types';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import type {
  GameItemCommonFragment,
  GameItemTypeFragment,
  LcItemFragment,
  LolGameItemFragment,
  LolGameItems,
  LolGameItemTooltipFragment,
} from '../../api/static/operations.generated';
import {
  firstRecordOf,
  hasRiotIdAndName,
  hasSlugAndName,
  recordsOf,
  type Replace,
  type SlugAndName,
  slugsOf,
  type With,
} from '../content';

/** The least that a list of items shows. */
export interface CommonGameItem {
  riotId: number;
  name: string;
  /** The slugs of its types. */
  type?: string[];
}

/** An item with all that the live companion and the overlay know of it. */
export type LolGameItem = Replace<
  LcItemFragment,
  { type?: string[]; gameOverlayNotification: GameOverlayNotification | null }
>;

export type GameItemType = With<GameItemTypeFragment, 'slug' | 'name'>;

/** An item of the catalogue. */
export type ConnectedGameItem = Replace<
  With<LolGameItemFragment, 'riotId' | 'name'>,
  { type: GameItemType; tags?: SlugAndName[]; fitForChampionType?: SlugAndName[] }
>;

export interface ItemBuildPaths<Item> {
  /** Its components, each with its own. */
  connectedBuildFrom: { item: string; buildsFrom?: Nullable<readonly string[]> }[] | null;
  connectedBuildInto: Item[] | null;
}

interface RecipeItem {
  riotId?: Nullable<number>;
  buildsFrom?: Nullable<readonly string[]>;
  buildsInto?: Nullable<readonly string[]>;
}

/** Prismatic items are Arena's strongest; they are drawn by lot, not bought. */
export function isPrismaticItem(typeSlugs: Nullable<readonly string[]>): boolean {
  return typeSlugs?.includes('prismatic') ?? false;
}

export function formatCommonItem(item: GameItemCommonFragment): CommonGameItem | null {
  if (!hasRiotIdAndName(item)) return null;
  return { riotId: item.riotId, name: item.name, ...(item.type && { type: slugsOf(item.type) }) };
}

/** Unlike `formatCommonItem`, it refuses the id 0. */
export function connectCommonGameItem(item: GameItemCommonFragment): CommonGameItem | null {
  return item.riotId ? formatCommonItem(item) : null;
}

// @unused
export function connectBuildsGameItem<Item extends GameItemCommonFragment>(
  item: Item,
): With<Item, 'riotId' | 'name'> | null {
  return item.riotId && item.name ? (item as With<Item, 'riotId' | 'name'>) : null;
}

// @unused
export function isConnectedChampionPageItem<Item extends { riotId?: Nullable<number> }>(
  item: Item,
): item is Item & { riotId: number } {
  return Boolean(item.riotId);
}

/** Null for an item whose notification command the overlay doesn't know. */
export function normalizeLolGameItem({
  type,
  gameOverlayNotification,
  ...item
}: LcItemFragment): LolGameItem | null {
  if (isDef(gameOverlayNotification) && !isStrEnumValue(GameOverlayNotification, gameOverlayNotification))
    return null;
  return { ...item, gameOverlayNotification, ...(type && { type: slugsOf(type) }) };
}

// @unused
export function connectGameItem(item: LolGameItemFragment): ConnectedGameItem | null {
  if (!hasRiotIdAndName(item)) return null;
  const { type: types, tags, fitForChampionType, ...fields } = item;
  const type = firstRecordOf(types);
  return {
    ...fields,
    type: hasSlugAndName(type) ? type : { slug: 'misc', name: t('Misc'), description: null },
    ...(tags && {
      tags: recordsOf(tags)
        .filter(hasSlugAndName)
        .map(({ slug, name }) => ({ slug, name })),
    }),
    ...(fitForChampionType && { fitForChampionType: recordsOf(fitForChampionType).filter(hasSlugAndName) }),
  };
}

export function getItemByRiotId<Item extends { riotId?: Nullable<number> }>(
  riotId: number,
  items: Nullable<readonly Item[]>,
): Item | null {
  return items?.find((item) => item.riotId === riotId) ?? null;
}

/** The item with what it is made of and what it can become. */
// @unused
export function connectGameItemBuildInto<Item extends RecipeItem>(
  item: Item,
  items: readonly Item[],
): Item & ItemBuildPaths<Item> {
  const find = (id: string) => getItemByRiotId(Number(id), items);
  return {
    ...item,
    connectedBuildFrom:
      item.buildsFrom
        ?.filter(Boolean)
        .map((id) => omitAbsent({ item: id, buildsFrom: find(id)?.buildsFrom })) ?? null,
    connectedBuildInto: item.buildsInto?.filter(Boolean).map(find).filter(isDef) ?? null,
  };
}

/** The content store gives at most 200 entries a list, so the items come in five. */
// @unused
export function findGameItem(
  chunks: Nullable<Partial<LolGameItems>>,
  riotId: string,
): LolGameItemTooltipFragment | undefined {
  return [
    chunks?.itemsChunk1,
    chunks?.itemsChunk2,
    chunks?.itemsChunk3,
    chunks?.itemsChunk4,
    chunks?.itemsChunk5,
  ]
    .flatMap((chunk) => recordsOf(chunk))
    .find((item) => item.riotId?.toString() === riotId);
}
