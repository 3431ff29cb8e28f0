// Which builds are offered, and in what order.

import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { LolChampionBuildType } from '../../api/dynamic/enums.generated';
import { ChampionBuildMinimumGameCountThreshold, LolChampionPBEBuildType } from '../../types/champions';
import { comparatorOf } from '../sorting';

export type BuildType = LolChampionBuildType | LolChampionPBEBuildType;

interface TypedBuild {
  type?: Nullable<string>;
}

const {
  MOST_POPULAR,
  HIGHEST_WIN_RATE,
  OPTIONAL,
  RECOMMENDED,
  ALTERNATIVE,
  OFF_META,
  MATCHUP_SPECIFIC,
  PRO_PLAYERS,
} = LolChampionBuildType;
const { PBE } = LolChampionPBEBuildType;

export const recommendedBuildsTypes: readonly string[] = [
  MOST_POPULAR,
  HIGHEST_WIN_RATE,
  OPTIONAL,
  RECOMMENDED,
  ALTERNATIVE,
  OFF_META,
  PBE,
];

const buildOrderByType: Record<BuildType, number> = {
  MOST_POPULAR: 0,
  HIGHEST_WIN_RATE: 1,
  OPTIONAL: 2,
  ALTERNATIVE: 3,
  OFF_META: 4,
  RECOMMENDED: 5,
  MATCHUP_SPECIFIC: 6,
  PRO_PLAYERS: 7,
  [PBE]: 8,
};
const compareTypes = comparatorOf(buildOrderByType);

/** How many games a build of this type needs before its figures are trusted. */
// @unused
export function getBuildMinGameCountThreshold(type: Nullable<string>): number {
  if (type === MATCHUP_SPECIFIC) return ChampionBuildMinimumGameCountThreshold.MATCHUP_SPECIFIC;
  if (type === PRO_PLAYERS) return ChampionBuildMinimumGameCountThreshold.PRO_PLAYERS;
  if (type === PBE) return ChampionBuildMinimumGameCountThreshold.PBE;
  return ChampionBuildMinimumGameCountThreshold.RECOMMENDED;
}

export function filterVsChampionsBuild({ type }: TypedBuild): boolean {
  return type === MATCHUP_SPECIFIC;
}

export function filterProPlayersBuilds({ type }: TypedBuild): boolean {
  return type === PRO_PLAYERS;
}

/** Where several builds that pass have one id, only the first is kept. */
export function filterBuilds<Build extends { id: unknown }>(
  builds: readonly Build[],
  predicate: (build: Build) => boolean,
): Build[] {
  const passed = builds.filter((build) => predicate(build));
  return passed.filter((build, index) => index === passed.findIndex(({ id }) => id === build.id));
}

/** By type; within a type the lower win rate first. */
// @unused
export function filterAndSortRecommendedBuilds<
  Build extends TypedBuild & { id: unknown; winRate?: Nullable<number> },
>(builds: readonly Build[]): Build[] {
  return filterBuilds(builds, ({ type }) => recommendedBuildsTypes.includes(type ?? '')).sort(
    (a, b) => compareTypes(a.type, b.type) || (a.winRate ?? 0) - (b.winRate ?? 0),
  );
}
