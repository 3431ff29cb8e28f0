import type { Game } from '../types/game';
import { toGameUrl } from '../types/game-url';
import { objectKeys } from './object';
import { matchRoute } from './route-matching';
import { buildRoute } from './url';

export interface LinkLocation {
  /** The current path. */
  pathname: string;
  /** The current query, with its question mark. */
  search?: string;
  /** The link's route. */
  linkUrl: string;
  isExact?: boolean;
}

/** Whether a link leads to the current page, in whatever language that is shown. */
// @unused
export function isRouteActive({ pathname, search = '', linkUrl, isExact = false }: LinkLocation): boolean {
  const route = buildRoute(linkUrl);
  return [pathname, pathname + search].some((path) => matchRoute(route, path, isExact) !== null);
}

export function getWhitelistedKeys<Flags extends object>(flags: Flags): (keyof Flags & string)[] {
  return objectKeys(flags).filter((key) => flags[key]);
}

// @unused
export function generateGameRootPath(game: Game): string {
  return `/${toGameUrl(game)}`;
}
