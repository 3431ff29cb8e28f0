// A set's content, connected and indexed once for each load.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';
import { ownValue } from '@corvantile/corv-shared/common/utils/object';
import type { Received } from '@corvantile/framework/bridge/remote';
import { type Dict, recordsOf, type References } from '@corvantile/game-lol/rules/content';
import type { TftBadgeStaticFragment, TftOverlayCommonDataQuery } from '../api/static/operations.generated';
import { formatTftAugments, type TftAugment } from '../rules/augments';
import { connectStaticChampion, formatSummonedUnits, type TftConnectedChampion } from '../rules/champions';
import { genPlayStyles, type PlayStyle } from '../rules/compositions/play-styles';
import { connectAdvancedGameItems, connectBasicGameItems, type TftGameItem } from '../rules/items/items';
import { formatSynergy, type TftSynergy } from '../rules/synergies';

/** A remark on a player's habits, shown beside the profile. */
export type TftBadge = Received<TftBadgeStaticFragment>;

/** Each dictionary is a plain record by slug. Before the first load, every member is null. */
export interface TftStaticData {
  connectedSynergies?: TftSynergy[] | null;
  connectedSynergiesDict?: Dict<TftSynergy> | null;
  /**
   * Filtered from `connectedChampions`, so both lists hold the same objects in the same order.
   */
  connectedChampionsWithoutHidden?: TftConnectedChampion[] | null;
  connectedChampions?: TftConnectedChampion[] | null;
  /**
   * Includes hidden champions, so a lookup by slug can return one that the list without hidden
   * ones lacks.
   */
  connectedChampionsDict?: Dict<TftConnectedChampion> | null;
  playStyles?: PlayStyle[] | null;
  /** Hidden ones too, since the game may still offer them. */
  hextechAugments?: TftAugment[] | null;
  hextechAugmentsDict?: Dict<TftAugment> | null;
  basicGameItems?: TftGameItem[] | null;
  advancedGameItems?: TftGameItem[] | null;
  /** The basic ones, then the advanced. None is hidden. */
  gameItems?: TftGameItem[] | null;
  gameItemsDict?: Dict<TftGameItem> | null;
  badges?: TftBadge[] | null;
  badgesDict?: Dict<TftBadge> | null;
}

/**
 * Dictionaries are null here but empty after a load whose answer had no lists, so the two states
 * can be told apart.
 */
export const NO_STATIC_DATA: TftStaticData = {
  connectedSynergies: null,
  connectedSynergiesDict: null,
  connectedChampionsWithoutHidden: null,
  connectedChampions: null,
  connectedChampionsDict: null,
  playStyles: null,
  hextechAugments: null,
  hextechAugmentsDict: null,
  basicGameItems: null,
  advancedGameItems: null,
  gameItems: null,
  gameItemsDict: null,
  badges: null,
  badgesDict: null,
};

type Find<T> = (slug: Nullable<string>) => T | null;

/** These functions can be passed on singly. */
export interface TftFinders {
  readonly findChampionBySlug: Find<TftConnectedChampion>;
  readonly findSynergyBySlug: Find<TftSynergy>;
  readonly findGameItemBySlug: Find<TftGameItem>;
  /**
   * Finds no advanced item: a slug such as `greatsword` in the test set gives null here, but a
   * record from `findGameItemBySlug`.
   */
  readonly findBasicGameItemBySlug: Find<TftGameItem>;
}

/**
 * The dictionaries are read when this is called, so finders made from one set keep answering from
 * it. After a reload, make new ones from the new data.
 */
export function findersOf(data: TftStaticData): TftFinders {
  return {
    findChampionBySlug: finderOf(data.connectedChampionsDict),
    findSynergyBySlug: finderOf(data.connectedSynergiesDict),
    findGameItemBySlug: finderOf(data.gameItemsDict),
    // Basic items have no dictionary of their own, and `gameItemsDict` would let advanced ones
    // through, so this looks in the list.
    findBasicGameItemBySlug: (slug) => findBySlug(slug, data.basicGameItems),
  };
}

/** A list that the answer lacks stays null, and its dictionary is empty. */
export function buildStaticData(answer: Received<TftOverlayCommonDataQuery>): TftStaticData {
  // Synergies come first because both items and champions resolve their synergy slugs through
  // `findSynergy`.
  const connectedSynergies = connectAll(answer.synergies, formatSynergy);
  const connectedSynergiesDict = dictByKey(connectedSynergies, 'slug');
  const findSynergy = finderOf(connectedSynergiesDict);

  // Hidden items go before anything is connected, which keeps them out of the lists, the
  // dictionary and the recipes alike. Filtering later would leave them inside `buildsFrom`.
  const items = [...recordsOf(answer.gameItems1), ...recordsOf(answer.gameItems2)].filter(
    (item) => !item.isHidden,
  );
  const basicGameItems = connectBasicGameItems(items, findSynergy);
  // Parts are looked up among the basic items just built, so this must follow that step, and a
  // recipe points to the same records as the basic list.
  const advancedGameItems = connectAdvancedGameItems(items, findSynergy, (slug) =>
    findBySlug(slug, basicGameItems),
  );
  const gameItems = [...(basicGameItems ?? []), ...(advancedGameItems ?? [])];
  const gameItemsDict = dictByKey(gameItems, 'slug');

  const summonedUnits = formatSummonedUnits(recordsOf(answer.championsSummonedUnits));
  // Needs the finished item dictionary and the synergies. Hidden champions stay at this point and
  // are filtered out only for the separate list below.
  const connectedChampions = connectAll(answer.champions, (champion) =>
    connectStaticChampion(champion, finderOf(gameItemsDict), findSynergy, summonedUnits),
  );
  const hextechAugments = formatTftAugments([answer.hextechAugments1, answer.hextechAugments2], false);
  const badges = connectAll(answer.badges, (badge) => badge);
  return {
    connectedSynergies,
    connectedSynergiesDict,
    connectedChampionsWithoutHidden: connectedChampions?.filter(({ isHidden }) => !isHidden) ?? null,
    connectedChampions,
    connectedChampionsDict: dictByKey(connectedChampions, 'slug'),
    playStyles: genPlayStyles(recordsOf(answer.teamCompositionTags)),
    hextechAugments,
    hextechAugmentsDict: dictByKey(hextechAugments, 'slug'),
    basicGameItems,
    advancedGameItems,
    gameItems,
    gameItemsDict,
    badges,
    badgesDict: dictByKey(badges, 'slug'),
  };
}

/**
 * Keeps a missing list apart from an empty one: null gives null, while an empty list gives an
 * empty list. An entry for which `connect` returns null is dropped and the rest keep their order,
 * so three entries with one failure give two results.
 */
function connectAll<Raw, Connected>(
  entries: References<Raw>,
  connect: (raw: Raw) => Connected | null,
): Connected[] | null {
  // `map` also passes the index and the array, so wrap a `connect` function that has an optional
  // second parameter, or it would receive the index.
  return entries ? recordsOf(entries).map(connect).filter(isDef) : null;
}

/**
 * Accepts a null dictionary, so finders can also be made from `NO_STATIC_DATA`.
 */
function finderOf<T>(dict: Nullable<Dict<T>>): Find<T> {
  // Reads own entries only, since slugs may match names that each plain object inherits.
  return (slug) => ownValue(dict, slug);
}
