import { toGameUrlSegment } from '../common/types/game-url';
import { makePathWithQueryParams, type QueryParams } from '../common/utils/query-string';
import { matchRoute } from '../common/utils/route-matching';
import { buildRoute, localizeAppLink } from '../common/utils/url';

/** Query keys of the web app's builds pages. */
export const NgfFiltersSlugs = { STATUS: 'status', FAVORITE: 'favorite' } as const;
// @unused
export const NGF_TAG_FILTER_PREFIX = 'tag-';
// @unused
export const NGF_TAG_FILTER_VALUES_SEPARATOR = '~';
// @unused
export const NGF_TAG_WIDGET_STATE_KEY = 'widgets-state';

export function makeCurrentUserCreatorProfilePageUrl(gameSlug: string, queryParams?: QueryParams): string {
  return makePathWithQueryParams(localizeAppLink(`/${toGameUrlSegment(gameSlug)}/profile`), queryParams);
}

export function favoriteBuildsPath(gameSlug: string): string {
  return makeCurrentUserCreatorProfilePageUrl(gameSlug, { [NgfFiltersSlugs.FAVORITE]: 'FAVORITE' });
}

/** Whether the path is that of one of the game's builds, or of a page below one, in any language. */
export function isBuildPage(gameSlug: string, path: string): boolean {
  // The slug comes from a download, so it is compared and never made part of the pattern.
  const found = matchRoute(buildRoute('/:game/builds/:id'), path, false);
  return found?.game?.toLowerCase() === toGameUrlSegment(gameSlug).toLowerCase();
}
