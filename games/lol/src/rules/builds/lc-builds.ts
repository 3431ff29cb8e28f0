// The builds that the live companion offers. They keep their ids, which an import writes into the game client.

import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { firstItem } from '@corvantile/corv-shared/common/utils/list';
import { LolChampionBuildType } from '../../api/dynamic/enums.generated';
import type {
  ChampionBuildFragment,
  LcChampionBuildsByRoleFragment,
} from '../../api/dynamic/operations.generated';
import type { LolChampionCustomBuildFragment } from '../../api/static/operations.generated';
import { isSkillKey, SkillKeyOrder } from '../champions/skill-keys';
import { type Dict, type Replace, riotIdsOf } from '../content';
import type { CommonGameItem } from '../items/items';
import { isRolename } from '../match/roles';
import { squidexToBeItems } from './build-items';
import {
  formatBuildRunesPath,
  formatFirstCoreItem,
  type ItemReference,
  type RunesPath,
} from './build-options';
import type { CommonPerk } from './runes';

/** A build of the backend, or an editors' build in that form, with its slug for an id. */
export type LcDesktopBuild = Replace<ChampionBuildFragment, { id: number | string }>;

export interface LcDesktopBuildOption extends LcDesktopBuild {
  runesPath: RunesPath | null;
  /** The first core item. */
  mythicItem: ItemReference | null;
}

export interface LcBuildsGroup<Option = LcDesktopBuild> {
  defaultBuilds: LcDesktopBuild[];
  buildOptions: Option[];
}

export interface LcChampionBuildsForAllRoles {
  championSlug: string;
  summonersRiftBuilds: LcBuildsGroup<LcDesktopBuildOption>;
  aramBuilds: LcBuildsGroup;
  arenaBuilds: LcBuildsGroup;
  nexusBlitzBuilds: LcBuildsGroup;
}

export interface LcChampionBuildsData {
  championSlug: string;
  data: Nullable<{ lol: Nullable<Partial<LcChampionBuildsByRoleFragment>> }>;
}

/** Null for a build that is incomplete, and while the spells are unknown. */
export function mapChampionCustomBuildToLcDesktopBuild(
  customBuild: LolChampionCustomBuildFragment,
  spellsByRiotId: Nullable<Dict<unknown>>,
): LcDesktopBuild | null {
  const { slug, role, champion, patch, items, skillOrder, spells } = customBuild;
  const perks = firstItem(customBuild.perks);
  if (!spellsByRiotId || !slug || !isRolename(role) || !champion || !items || !spells || !perks?.IDs)
    return null;
  // Leaving out a bad key would shift the rest of the order to the wrong levels.
  if (!skillOrder?.every(isSkillKey)) return null;

  return {
    id: slug,
    type: LolChampionBuildType.RECOMMENDED,
    championSlug: champion,
    role,
    patch,
    items: squidexToBeItems(items.filter((stage) => stage.items)),
    perks: { IDs: perks.IDs.map(Number), style: Number(perks.style), subStyle: Number(perks.subStyle) },
    skillOrder: skillOrder.map((key) => SkillKeyOrder[key]),
    spells: riotIdsOf(spells),
    topPlayer: null,
    queue: null,
    skillMaxOrder: null,
    vsChampionSlug: null,
    stats: null,
    vsRole: null,
    augmentOptions: null,
  };
}

/** Editors write for Summoner's Rift only. Their builds follow the backend's, among the defaults and the options. */
export function mapChampionBuildsForAllRoles(
  { championSlug, data }: LcChampionBuildsData,
  customBuilds: Nullable<readonly LolChampionCustomBuildFragment[]>,
  spellsByRiotId: Nullable<Dict<unknown>>,
  perkByRiotId: Nullable<Dict<CommonPerk>>,
  gameItemsByRiotId: Nullable<Dict<CommonGameItem>>,
): LcChampionBuildsForAllRoles {
  const groupOf = (...aliases: (keyof LcChampionBuildsByRoleFragment)[]): LcBuildsGroup => {
    const entries = aliases.map((alias) => data?.lol?.[alias]);
    return {
      defaultBuilds: entries.map((entry) => entry?.build).filter(isDef),
      buildOptions: entries.flatMap((entry) => entry?.buildsOptions?.options).filter(isDef),
    };
  };
  const rift = groupOf(
    'adcBuildOptions',
    'jungleBuildOptions',
    'midBuildOptions',
    'supportBuildOptions',
    'topBuildOptions',
  );
  const custom = (customBuilds ?? [])
    .map((build) => mapChampionCustomBuildToLcDesktopBuild(build, spellsByRiotId))
    .filter(isDef);

  return {
    championSlug,
    summonersRiftBuilds: {
      defaultBuilds: [...rift.defaultBuilds, ...custom],
      buildOptions: [...rift.buildOptions, ...custom].map((build) => ({
        ...build,
        runesPath: formatBuildRunesPath(build, perkByRiotId),
        mythicItem: formatFirstCoreItem(build, gameItemsByRiotId),
      })),
    },
    aramBuilds: groupOf('aramBuildOption'),
    arenaBuilds: groupOf('arenaBuildOptions'),
    nexusBlitzBuilds: groupOf('nexusBlitzAdcBuildOptions', 'nexusBlitzJungleBuildOptions'),
  };
}
