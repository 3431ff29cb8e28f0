// The orders of LoL's lists. `sortBy` puts the highest number first unless it is told otherwise.

import type { TierLevel } from '@corvantile/corv-shared/common/types/globalTypes';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import {
  type Comparator,
  numberComparator,
  sortBy,
  stringComparator,
} from '@corvantile/corv-shared/common/utils/sorting';
import type {
  ChallengeTier,
  LolChampionRankFilter,
  LolPlayerVrxType,
  PlaystyleBadgeType,
  SummonerTier,
  VirtualQueue,
} from '../api/dynamic/enums.generated';
import type { TierListChampionTierTags } from '../format/tier-list-page';
import type { LolSummonerRank } from '../types/ranks';

/**
 * Only the relation between the numbers counts, not the distance. Zero and negative numbers are
 * places like the others.
 */
type Order = Readonly<Record<string, number>>;
type KeyComparator = Comparator<Nullable<string>>;

/** The lower number first; -1 when a key is missing or has no number. */
export function comparatorOf(order: Order): KeyComparator {
  // A map finds just the entries put into it, while a plain object would also answer to inherited
  // names such as `constructor`. It is filled once, so a later change to `order` has no effect on
  // the comparator.
  const numbers = new Map<Nullable<string>, number>(Object.entries(order));
  // With a missing key the answer is -1 whichever way round the two are passed, so such keys have
  // no consistent place in a plain sort.
  return (a, b) => numberComparator(numbers.get(a), numbers.get(b));
}

/** A sorted copy, the highest number first. Keys that have none, which would upset the sort, come last. */
export function sortHighestFirst<T>(
  list: readonly T[],
  keyOf: (item: T) => Nullable<string>,
  compare: KeyComparator,
): T[] {
  // A key with a number equals itself and gives 0, while one without gives -1 even against itself.
  // This finds the keys to set apart without access to the order behind `compare`.
  const hasNumber = (item: T) => compare(keyOf(item), keyOf(item)) === 0;
  // The items without a number keep their order from `list`, which itself stays as it was.
  return [...sortBy(list.filter(hasNumber), keyOf, compare), ...list.filter((item) => !hasNumber(item))];
}

/**
 * Turns the order round for sorts that put the lowest first, such as `toSorted`.
 */
function reversed(compare: KeyComparator): KeyComparator {
  // Swapping the arguments, unlike negating the result, keeps -1 as the answer for a missing key.
  // For iron (1) against All (16) it compares 16 with 1 and gives 1, so All goes first.
  return (a, b) => compare(b, a);
}

/**
 * The `Record` over the union makes the compiler demand a number for each tag.
 */
const TierListChampionTierTagsOrder: Record<TierListChampionTierTags, number> = {
  'pick-of-the-patch': 5,
  hot: 4,
  new: 3,
  buffed: 2,
  nerfed: 1,
};

const VirtualQueueOrder: Record<VirtualQueue, number> = {
  ARENA: 13,
  NEXUS_BLITZ: 12,
  ARAM: 11,
  RANKED_SOLO: 10,
  RANKED_FLEX: 9,
  NORMAL_DRAFT: 8,
  NORMAL_BLIND: 7,
  BLIND_PICK: 6,
  SWIFTPLAY: 5,
  QUICK_PLAY: 4,
  SCOUTING_GROUNDS: 3,
  OTHER: 2,
  UNKNOWN: 1,
};

/**
 * Typed by its own keys alone, so the compiler won't notice a category that is left out; it would
 * compare as a missing key.
 */
const GameCategoriesOrder = {
  'attack-damage': 14,
  'crit-chance': 13,
  'attack-speed': 12,
  'armor-penetration': 11,
  'on-hit': 10,
  'ability-power': 9,
  mana: 8,
  'magic-penetration': 7,
  health: 6,
  armor: 5,
  'magic-resist': 4,
  'ability-haste': 3,
  'movement-speed': 2,
  'omni-vamp': 1,
};

const GameCategoriesSectionOrder = { ad: 4, ap: 3, defence: 2, other: 1 };

/**
 * The 0 of `misc` is a real place below `boots`, not a missing number.
 */
const GameItemTypeOrder = { mythic: 6, legendary: 5, epic: 4, basic: 3, starter: 2, boots: 1, misc: 0 };

/** Counts upwards, unlike the others. */
const GameItemsChampionTypesOrder = { fighter: 1, marksman: 2, assassin: 3, mage: 4, tank: 5, support: 6 };

/**
 * `No Tier` has a number of its own, so it ranks below M instead of counting as a missing key.
 */
export const TierLevelSortingOrder: Readonly<Record<TierLevel, number>> = {
  S: 8,
  A: 7,
  B: 6,
  C: 5,
  D: 4,
  E: 3,
  M: 2,
  'No Tier': 1,
};

const VrxSortingOrder: Record<LolPlayerVrxType, number> = {
  fighting: 8,
  farming: 7,
  vision: 6,
  aggression: 5,
  survivability: 4,
  objectives: 3,
  consistency: 2,
  versatility: 1,
};

/** As a menu offers them: the groups of tiers before the single ones. */
const LolChampionRankFilterOrder: Record<LolChampionRankFilter, number> = {
  DiamondPlus: 16,
  Diamond2Plus: 15,
  EmeraldPlus: 14,
  PlatinumPlus: 13,
  MasterPlus: 12,
  All: 11,
  Challenger: 10,
  GrandMaster: 9,
  Master: 8,
  Diamond: 7,
  Emerald: 6,
  Platinum: 5,
  Gold: 4,
  Silver: 3,
  Bronze: 2,
  Iron: 1,
  Pro: 0,
  Unknown: -1,
};

/**
 * Spellings in one row compare as equal. The types check that a spelling exists, not that each one
 * is listed, and if one stood in two rows, the later row would win.
 */
const RANK_SCALE: [
  order: number,
  ...spellings: (LolChampionRankFilter | SummonerTier | LolSummonerRank | ChallengeTier)[],
][] = [
  [16, 'All'],
  [15, 'Challenger', 'CHALLENGER', 'challenger'],
  [14, 'GrandMaster', 'GRANDMASTER', 'grandmaster'],
  [13, 'MasterPlus'],
  [12, 'Master', 'MASTER', 'master', 'MASTER_PLUS'],
  [11, 'Diamond2Plus'],
  [10, 'DiamondPlus'],
  [9, 'Diamond', 'DIAMOND', 'diamond'],
  [8, 'EmeraldPlus'],
  [7, 'Emerald', 'EMERALD', 'emerald'],
  [6, 'PlatinumPlus'],
  [5, 'Platinum', 'PLATINUM', 'platinum'],
  [4, 'Gold', 'GOLD', 'gold'],
  [3, 'Silver', 'SILVER', 'silver'],
  [2, 'Bronze', 'BRONZE', 'bronze'],
  [1, 'Iron', 'IRON', 'iron'],
  [0, 'Unknown', 'UNRANKED', 'unranked', 'scouting grounds'],
  [-1, 'Pro'],
];

/** The four vocabularies of ranks on one scale. */
export const ChampionRankOrder: Order = Object.fromEntries(
  RANK_SCALE.flatMap(([order, ...spellings]) => spellings.map((rank) => [rank, order])),
);

/**
 * With the highest number first, `UNKNOWN` leads and `NEGATIVE` comes last.
 */
export const PlaystyleSortingOrder: Readonly<Record<PlaystyleBadgeType, number>> = {
  NEGATIVE: 0,
  NEUTRAL: 1,
  POSITIVE: 2,
  UNKNOWN: 3,
};

// @unused
export const virtualQueueComparator = comparatorOf(VirtualQueueOrder);
export const gameCategoryComparator = comparatorOf(GameCategoriesOrder);
export const gameCategorySectionComparator = comparatorOf(GameCategoriesSectionOrder);
export const gameItemTypeComparator = comparatorOf(GameItemTypeOrder);
// @unused
export const gameItemsChampionTypesComparator = comparatorOf(GameItemsChampionTypesOrder);
// @unused
export const tierLevelComparator = comparatorOf(TierLevelSortingOrder);
// @unused
export const vrxComparator = comparatorOf(VrxSortingOrder);
// @unused
export const ranksFilterOptionsComparator = reversed(comparatorOf(ChampionRankOrder));
// @unused
export const lolChampionRankFilterOrderComparator = reversed(comparatorOf(LolChampionRankFilterOrder));

const compareTierTags = comparatorOf(TierListChampionTierTagsOrder);

/** A champion without a tag counts less than one with any. */
// @unused
export function championTierTagsComparator(a: Nullable<string>, b: Nullable<string>): number {
  // Only a tag against none needs a case of its own, as the table would answer -1 there. None
  // against a tag gives -1 already, and so do two missing tags.
  return isDef(a) && !isDef(b) ? 1 : compareTierTags(a, b);
}

type Badge = Nullable<{ type?: Nullable<string> }>;
export const playstyleTypeComparator = comparatorOf(PlaystyleSortingOrder);

// @unused
export function playstyleBadgesComparator(a: Badge, b: Badge): number {
  // A missing badge and a badge without a type both end up as a key without a number.
  return playstyleTypeComparator(a?.type, b?.type);
}

type Widget = Nullable<{ displayOrder?: Nullable<number> }>;

// @unused
export function lcWidgetsOrderComparator(a: Widget, b: Widget): number {
  // The widget carries its number itself, so no table is needed.
  return numberComparator(a?.displayOrder, b?.displayOrder);
}

/** Sorts in place: the cheapest first, then by name. No cost counts as 0. */
export function sortItemBuCostAndName<Item extends { cost?: Nullable<number>; name?: Nullable<string> }>(
  items: Item[],
): Item[] {
  // The name decides only when the costs compare as 0. Costs of 300, null and 300 put the null
  // first, then the other two by name. The array returned is the one passed in.
  return items.sort((a, b) => numberComparator(a.cost ?? 0, b.cost ?? 0) || stringComparator(a.name, b.name));
}
