import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { AppPath } from '@corvantile/corv-shared/common/types/url';
import type { PathParams } from '@corvantile/corv-shared/common/utils/generate-path.utils';
import { buildPath } from '@corvantile/corv-shared/common/utils/url';
import { DEFAULT_GAME_SET, type GameSet } from '../types/game-set';

/** The path of a page of the web app, in the current language. The default set has no segment. */
export function pathInSet(
  template: string,
  set: Nullable<GameSet>,
  params?: PathParams,
  keepsCase = false,
): string {
  return buildPath(template, { ...params, set: set === DEFAULT_GAME_SET ? null : set }, keepsCase);
}

export function genTeamCompsListPath(set?: Nullable<GameSet>): string {
  return pathInSet(AppPath.TFT_META_TEAM_COMPOSITIONS, set);
}
