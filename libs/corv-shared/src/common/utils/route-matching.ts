import { match, type MatchFunction } from 'path-to-regexp';
import { decodeUriComponentSafe } from './encoding';

export type RouteParams = Partial<Record<string, string>>;

// Outside a parameter the matcher's special characters are plain text, as in a link with a query.
const PARAMETER_OR_SPECIAL = /(?<=\/):\w+(?:\([^)]+\))?\??|[\\:*+?(){}]/g;

// Compiling a template costs twenty times as much as using it.
const matchers = new Map<string, MatchFunction<RouteParams>>();

/**
 * The decoded parameters when the path fits the template, else null. Letter case and a trailing slash
 * don't matter. Without `isExact` the leading segments are enough. `buildRoute` admits the language prefixes.
 */
export function matchRoute(template: string, path: string, isExact = true): RouteParams | null {
  const key = `${isExact}:${template}`;
  const matcher = matchers.get(key) ?? compile(template, isExact);
  matchers.set(key, matcher);
  const found = matcher(path);
  return found ? found.params : null;
}

function compile(template: string, isExact: boolean): MatchFunction<RouteParams> {
  const pattern = template
    .replace(/\/$/, '')
    .replace(PARAMETER_OR_SPECIAL, (token) => (token.length > 1 ? token : `\\${token}`))
    .replace(/\/?\\\*$/, '/:rest(.*)?');
  return match<RouteParams>(pattern, { end: isExact, decode: decodeUriComponentSafe });
}
