import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { LcDesktopBuild } from '../rules/builds/lc-builds';
import { getFreeAbilitiesPoints, type PlayerAbilities } from '../rules/skill-highlighter/ability-points';
import type { LcImportStatus, LcPlayer } from './lc-player';

type BuildName = Pick<LcDesktopBuild, 'id' | 'championSlug'>;

interface BuildsOfPlayer extends Pick<LcPlayer, 'buildOptions' | 'defaultBuilds' | 'role'> {
  importedBuild: Pick<LcImportStatus, 'buildId'> | null;
}

interface SkillHighlighterData {
  build: Pick<LcDesktopBuild, 'championSlug'>;
  level: number;
  abilities: PlayerAbilities;
}

/** The build that the player is taken to follow: the imported one, else the usual one of their role, else any. */
export function getObservablePlayerBuild({ player }: { player: BuildsOfPlayer }): LcDesktopBuild | undefined {
  const { buildOptions, importedBuild, defaultBuilds } = player;
  return (
    buildOptions?.find(({ id }) => id === importedBuild?.buildId) ??
    defaultBuilds?.find(({ role }) => role === player.role) ??
    defaultBuilds?.[0]
  );
}

/** An id is unique only among the builds of one champion. */
export function isSameBuild(a: Nullable<BuildName>, b: Nullable<BuildName>): boolean {
  return !!a && !!b && a.id === b.id && a.championSlug === b.championSlug;
}

export function isThereFreeAbilitiesPoints(data: Nullable<SkillHighlighterData>): boolean {
  return !!data && getFreeAbilitiesPoints(data.build.championSlug ?? '', data.level, data.abilities) > 0;
}
