// A build as the build screens show it, with records in place of its ids.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { hPosition } from '@corvantile/corv-shared/common/types/position';
import { omitAbsent } from '@corvantile/corv-shared/common/utils/object';
import type { LolChampionBuildAugmentRarity } from '../../api/dynamic/enums.generated';
import type { ChampionBuildFragment } from '../../api/dynamic/operations.generated';
import type { LolChampionCustomBuildFragment } from '../../api/static/operations.generated';
import { validateRoleName } from '../../format/normalization';
import { type ArenaAugment, type AugmentsRound, formatAugments } from '../../rules/builds/arena-augments';
import {
  type BuildItem,
  connectBuildItems,
  type ConnectedItemList,
  connectSituationalItems,
  type SituationalItem,
  squidexToBeItems,
} from '../../rules/builds/build-items';
import { opponentOf } from '../../rules/builds/build-options';
import { percentOf } from '../../rules/builds/build-stats';
import type { BuildType } from '../../rules/builds/build-types';
import {
  type CommonPerk,
  convertPerksToRunesBuildProps,
  type RunesBuildProps,
} from '../../rules/builds/runes';
import { type CommonSummonerSpell, pickSpellsOrder } from '../../rules/builds/summoner-spells';
import { type Dict, lookUp, riotIdsOf } from '../../rules/content';
import { LolChampionPBEBuildType, LolGameMode } from '../../types/champions';
import {
  connectCustomBuildSkillOrder,
  type ConnectedSkillOrder,
  connectSkillOrder,
  type KeyedAbility,
} from './skill-order';

/**
 * What ordinary and Arena builds have in common. The picked fields keep the backend's own types,
 * and the slugs stay beside the records that were looked up by them.
 */
interface ConnectedBuildBase<Champion> extends Pick<
  ChampionBuildFragment,
  'championSlug' | 'vsChampionSlug' | 'stats' | 'vsRole' | 'role'
> {
  /**
   * The backend's id, or the slug of an editors' build.
   */
  id: number | string;
  type: BuildType | null;
  vsChampion: Champion | null;
  skillOrder: ConnectedSkillOrder | null;
  items: ConnectedItemList<BuildItem>[] | null;
  situationalItems?: SituationalItem[];
  /**
   * A percentage, so 55 and not 0.55. The key is missing when a backend build has no statistics
   * and null for an editors' build, while 0 is a real value; a truthiness test would mix them up.
   */
  winRate?: number | null;
  basedOnMatchCount?: number | null;
  gameMode: LolGameMode;
  amongProPlayers: boolean;
}

/**
 * `Champion` defaults to `never` for the editors' builds, which have no opponent: `never | null`
 * leaves `vsChampion` as plain null.
 */
export interface ConnectedChampionBuild<Champion = never>
  extends ConnectedBuildBase<Champion>, Pick<ChampionBuildFragment, 'patch' | 'topPlayer' | 'queue'> {
  /**
   * Null for the backend's builds; only editors name theirs.
   */
  name: string | null;
  runes: RunesBuildProps | null;
  spells: CommonSummonerSpell[] | null;
}

export interface ConnectedChampionArenaBuild<Champion> extends ConnectedBuildBase<Champion> {
  augments: AugmentsRound[] | null;
}

/**
 * A missing list costs a build its `skillOrder` and nothing else.
 */
type Abilities = Nullable<readonly KeyedAbility[]>;

export function connectChampionBuild<Champion>(
  build: ChampionBuildFragment,
  championBySlug: Dict<Champion>,
  abilities: Abilities,
  itemsByRiotId: Dict<BuildItem>,
  perkByRiotId: Dict<CommonPerk>,
  spellsByRiotId: Dict<CommonSummonerSpell>,
  gameMode: LolGameMode,
  amongProPlayers: boolean,
  isRoleDepended = true,
  isSwapSpells?: Nullable<boolean>,
  flashSpellPosition?: Nullable<hPosition>,
): ConnectedChampionBuild<Champion> | null {
  // Only an explicit `false` lets a build without a role through, because an omitted argument
  // becomes `true`.
  if (isRoleDepended && !build.role) return null;
  const { patch, topPlayer, queue, spells, stats } = build;
  // `omitAbsent` removes the rate that cannot be computed but leaves null fields in place. A null
  // `spells` is passed on as null, whereas an empty list is truthy and still goes through the
  // lookup and the ordering.
  return omitAbsent({
    ...connectCommonFields(build, championBySlug, abilities, itemsByRiotId),
    patch,
    topPlayer,
    queue,
    name: null,
    runes: convertPerksToRunesBuildProps(build.perks, perkByRiotId),
    spells: spells && pickSpellsOrder(lookUp(spells, spellsByRiotId), isSwapSpells, flashSpellPosition),
    winRate: percentOf(stats?.wins, stats?.matchCount),
    gameMode,
    amongProPlayers,
  });
}

/** Arena has neither roles nor runes, and `winRate` holds the pick rate. */
export function connectChampionArenaBuild<Champion>(
  build: ChampionBuildFragment,
  championBySlug: Dict<Champion>,
  abilities: Abilities,
  itemsByRiotId: Dict<BuildItem>,
  augmentByRiotId: Nullable<Dict<ArenaAugment>>,
  selectedAugmentRarity?: Nullable<LolChampionBuildAugmentRarity>,
): ConnectedChampionArenaBuild<Champion> {
  // There is no check of the role, so the result is never null. The rate is the build's matches
  // out of all matches: 50 of 200 gives 25, and `basedOnMatchCount` still says 50.
  return omitAbsent({
    ...connectCommonFields(build, championBySlug, abilities, itemsByRiotId),
    winRate: percentOf(build.stats?.matchCount, build.stats?.totalMatches),
    gameMode: LolGameMode.ARENA,
    amongProPlayers: false,
    augments: formatAugments(build.augmentOptions, augmentByRiotId, selectedAugmentRarity),
  });
}

/** A build that editors wrote. It has a name and no statistics. */
export function connectChampionCustomBuild(
  build: LolChampionCustomBuildFragment,
  itemsByRiotId: Dict<BuildItem>,
  perkByRiotId: Dict<CommonPerk>,
  spellsByRiotId: Dict<CommonSummonerSpell>,
  abilities: Abilities,
  gameMode: LolGameMode,
): ConnectedChampionBuild | null {
  const { slug, name, champion, patch, skillOrder, spells, perks, items } = build;
  // Normalised before the check below, so that `mid` passes as MID and a name that yields no role
  // stops the build.
  const role = validateRoleName(build.role);
  // Empty strings fail here, but empty arrays are truthy and pass. `patch` is not required.
  if (!slug || !name || !role || !champion || !skillOrder || !spells || !perks || !items) return null;

  // Both item fields need the same converted lists: a situational item finds the item that it
  // replaces in the other lists, so they have to be passed on whole.
  const itemLists = squidexToBeItems(items);
  // The nulls stand for statistics, matchup, queue and top player, which editors do not supply, so
  // that the result has the same shape as a backend build. `perks` is a list here, and only its
  // first page is used.
  return omitAbsent({
    id: slug,
    name,
    championSlug: champion,
    role,
    patch,
    type: LolChampionPBEBuildType.PBE,
    skillOrder: connectCustomBuildSkillOrder(skillOrder, abilities),
    spells: lookUp(riotIdsOf(spells), spellsByRiotId),
    runes: convertPerksToRunesBuildProps(perks[0], perkByRiotId),
    items: connectBuildItems(itemLists, itemsByRiotId),
    situationalItems: connectSituationalItems(itemLists, itemsByRiotId),
    gameMode,
    amongProPlayers: false,
    stats: null,
    vsRole: null,
    queue: null,
    winRate: null,
    basedOnMatchCount: null,
    vsChampionSlug: null,
    vsChampion: null,
    topPlayer: null,
  });
}

/**
 * The part that ordinary and Arena builds share. It leaves out `winRate`, because each caller
 * computes that from a different pair of numbers. The return type is inferred, so the callers'
 * spreads keep the exact field types.
 */
function connectCommonFields<Champion>(
  build: ChampionBuildFragment,
  championBySlug: Dict<Champion>,
  abilities: Abilities,
  itemsByRiotId: Dict<BuildItem>,
) {
  // A null `items` stays null in the result, but `connectSituationalItems` is called either way
  // and has to take null. Without `stats`, `basedOnMatchCount` is undefined and is left for the
  // callers' `omitAbsent`.
  const { id, championSlug, vsChampionSlug, stats, type, vsRole, role, items } = build;
  return {
    id,
    championSlug,
    vsChampionSlug,
    stats,
    type,
    vsRole,
    role,
    vsChampion: opponentOf(build, championBySlug),
    skillOrder: connectSkillOrder(build.skillOrder, abilities, build.skillMaxOrder),
    items: items && connectBuildItems(items, itemsByRiotId),
    situationalItems: connectSituationalItems(items, itemsByRiotId),
    basedOnMatchCount: stats?.matchCount,
  };
}
