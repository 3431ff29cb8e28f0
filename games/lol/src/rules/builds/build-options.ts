// In a list of builds, each is known by its first items and its rune paths.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import {
  type LolChampionBuildAugmentRarity,
  LolChampionBuildItemsListType,
  LolChampionBuildType,
} from '../../api/dynamic/enums.generated';
import type { ChampionBuildFragment } from '../../api/dynamic/operations.generated';
import type { Dict } from '../content';
import { type CommonGameItem, isPrismaticItem } from '../items/items';
import { type ArenaAugment, type AugmentsRound, formatAugments } from './arena-augments';
import { itemIdsOf } from './build-items';
import { calcPickRate, percentOf } from './build-stats';
import { filterProPlayersBuilds, filterVsChampionsBuild } from './build-types';
import type { CommonPerk } from './runes';

export interface ItemReference {
  riotId: number;
  name: string;
}

/**
 * Ids are strings here but numbers in `ItemReference`, so convert one before comparing it with a
 * perk's `riotId`.
 */
export interface RunesPath {
  keystone: { name: string; riotId: string };
  secondary: { name: string; riotId: string };
}

interface OptionFields<Champion> {
  bootsItem: ItemReference | null;
  vsChampion: Champion | null;
  name: null;
}

/**
 * What a list shows of a build, on top of the build's own fields. `mythicItem` is the first item
 * of the first core list.
 */
export type ChampionBuildOption<Champion> = ChampionBuildFragment &
  OptionFields<Champion> & {
    mythicItem: ItemReference | null;
    runesPath: RunesPath | null;
    winRate?: number;
  };

/**
 * The Arena form: the prismatic item takes the place of the mythic one, and augments that of the
 * rune path.
 */
export type ChampionArenaBuildOption<Champion> = ChampionBuildFragment &
  OptionFields<Champion> & {
    prismaticItem: ItemReference | null;
    augments: AugmentsRound[] | null;
    winRate: number | null;
    pickRate: number | null;
  };

/**
 * The few fields that the formatters below read, so they also accept a record that is not a whole
 * fragment.
 */
type Build = Pick<ChampionBuildFragment, 'type' | 'items' | 'perks'>;
type Items = Nullable<Dict<CommonGameItem>>;

const { Core, FirstCore } = LolChampionBuildItemsListType;

/**
 * All or nothing: the first perk id gives the keystone and `subStyle` the secondary path, and if
 * either can't be found there is no path at all.
 */
export function formatBuildRunesPath(
  build: Build,
  perkByRiotId: Nullable<Dict<CommonPerk>>,
): RunesPath | null {
  // A missing dictionary and an id that it lacks both give undefined, so the one check below
  // covers them.
  const keystone = perkByRiotId?.[build.perks?.IDs?.[0] ?? ''];
  const secondary = perkByRiotId?.[build.perks?.subStyle ?? ''];
  if (!keystone || !secondary || isKnownByPerson(build)) return null;
  return {
    keystone: { name: keystone.name, riotId: String(keystone.riotId) },
    secondary: { name: secondary.name, riotId: String(secondary.riotId) },
  };
}

/**
 * Null when the build has no such list, when the dictionary lacks the item, or when the build is
 * known by a person.
 */
export function formatFirstCoreItem(build: Build, itemsByRiotId: Items): ItemReference | null {
  return referenceTo(build, itemIdsOf(build.items, FirstCore)[0], itemsByRiotId);
}

export function formatPrismaticItem(build: Build, itemsByRiotId: Items): ItemReference | null {
  // Searches the whole core by item type, so the prismatic item may stand anywhere in it; the
  // first one wins. An id that the dictionary lacks is tested with an undefined type.
  const riotId = itemIdsOf(build.items, Core).find((id) => isPrismaticItem(itemsByRiotId?.[id]?.type));
  return referenceTo(build, riotId, itemsByRiotId);
}

/** The first item of the core, which is usually the boots. */
export function formatBootsItem(build: Build, itemsByRiotId: Items): ItemReference | null {
  // Only the position counts. A core of [3, 2] gives item 3, which `bootsBeside` then drops if it
  // is also the option's first item.
  return referenceTo(build, itemIdsOf(build.items, Core)[0], itemsByRiotId);
}

// @unused
export function connectChampionBuildsOptions<Champion>(
  options: readonly ChampionBuildFragment[],
  championBySlug: Dict<Champion>,
  itemsByRiotId: Items,
  perkByRiotId: Nullable<Dict<CommonPerk>>,
): ChampionBuildOption<Champion>[] {
  return options.map((option) => {
    // Worked out before the option is put together, because the choice of boots depends on it.
    const mythicItem = formatFirstCoreItem(option, itemsByRiotId);
    return omitAbsent({
      ...option,
      mythicItem,
      bootsItem: bootsBeside(mythicItem, option, itemsByRiotId),
      runesPath: formatBuildRunesPath(option, perkByRiotId),
      vsChampion: opponentOf(option, championBySlug),
      winRate: percentOf(option.stats?.wins, option.stats?.matchCount),
      name: null,
    });
  });
}

/** Arena's figures count no wins: `winRate` holds the pick rate too. */
// @unused
export function connectChampionArenaBuildsOptions<Champion>(
  options: readonly ChampionBuildFragment[],
  championBySlug: Dict<Champion>,
  selectedAugmentRarity: Nullable<LolChampionBuildAugmentRarity>,
  itemsByRiotId: Items,
  augmentByRiotId: Nullable<Dict<ArenaAugment>>,
): ChampionArenaBuildOption<Champion>[] {
  return options.map((option) => {
    // As with the mythic item above, the boots are compared with this one, so it comes first.
    const prismaticItem = formatPrismaticItem(option, itemsByRiotId);
    // The build's share of all matches: 5 of 200 give 2.5. It is null when either count is 0.
    const pickRate = calcPickRate(option.stats?.matchCount, option.stats?.totalMatches);
    // The fields after the spread replace the option's own, so `type` and `topPlayer` must stay
    // below it. The helpers still get `option` itself, and so judge the build by its original
    // type, not by ALTERNATIVE.
    return {
      ...option,
      type: LolChampionBuildType.ALTERNATIVE,
      prismaticItem,
      bootsItem: bootsBeside(prismaticItem, option, itemsByRiotId),
      augments: formatAugments(option.augmentOptions, augmentByRiotId, selectedAugmentRarity),
      vsChampion: opponentOf(option, championBySlug),
      winRate: pickRate,
      pickRate,
      name: null,
      topPlayer: null,
    };
  });
}

/** The champion that the build is made to beat. */
export function opponentOf<Champion>(
  { vsChampionSlug }: ChampionBuildFragment,
  championBySlug: Dict<Champion>,
): Champion | null {
  // A build without an opponent and a slug that the dictionary lacks both end as null; the caller
  // can't tell them apart.
  return (vsChampionSlug && championBySlug[vsChampionSlug]) || null;
}

/** A list shows the opponent or the professional player in place of such a build's items and runes. */
function isKnownByPerson(build: Build): boolean {
  // The rune path asks this directly and the item formatters through `referenceTo`, so for such a
  // build all of them give null. `opponentOf` doesn't ask, and still finds the champion to show.
  return filterVsChampionsBuild(build) || filterProPlayersBuilds(build);
}

/**
 * The common end of the item formatters. It accepts an undefined id, so they can pass on the
 * result of an empty list or a failed search unchecked, and it keeps only the id and name of the
 * item.
 */
function referenceTo(build: Build, riotId: number | undefined, itemsByRiotId: Items): ItemReference | null {
  const item = itemsByRiotId?.[riotId ?? ''];
  return item && !isKnownByPerson(build) ? { riotId: item.riotId, name: item.name } : null;
}

/** One item isn't shown twice. */
function bootsBeside(
  firstItem: ItemReference | null,
  build: Build,
  itemsByRiotId: Items,
): ItemReference | null {
  const boots = formatBootsItem(build, itemsByRiotId);
  // With no first item, a boots id of 2 is compared with undefined and the boots stay. With first
  // item 3 and a core of [3, 2], both ids are 3 and the result is null: the search doesn't go on
  // to item 2. If both are missing, the result is null as well.
  return boots?.riotId === firstItem?.riotId ? null : boots;
}
