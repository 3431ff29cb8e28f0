// The paths of the web app: their language prefixes, and the game that they name.

import {
  getAppLocale,
  getIsAppLocaleLinksEnabled,
  isAppLocaleGame,
  localizePath,
  PREFIXED_APP_LOCALES,
  stripAppLocalePrefix,
} from '../i18n/app-locale';
import { getLang } from '../i18n/current-language';
import { DEFAULT_LANGUAGE, SupportedLanguage, SupportedLanguagesList } from '../i18n/languages';
import { Game } from '../types/game';
import { fromGameUrlSegment, GAME_URL_SEGMENTS, toGameUrl } from '../types/game-url';
import type { Nullable } from '../types/lang';
import { getConfig } from './config/config';
import { validateStrEnumValue } from './enums';
import { generateLowerCasePath, generatePath, type PathParams } from './generate-path.utils';

export const NON_GAME_ROOT_SEGMENTS: readonly string[] = [
  'login',
  'signup',
  'auth-callback',
  'account-connect-callback',
  'bye-bye',
  'not-found',
  'onboarding',
  'connect-game-account',
];

export const LANG_RE_GROUP = `(${SupportedLanguagesList.join('|')})`;
export const APP_LOCALE_RE_GROUP = `(${PREFIXED_APP_LOCALES.join('|')})`;
export const ROOT_PATH_RE = new RegExp(`^/${LANG_RE_GROUP}$`);
export const OTHER_PATHS_RE = new RegExp(`^/${LANG_RE_GROUP}/`);
export const GAME_RE = new RegExp(`/(${GAME_URL_SEGMENTS.join('|')})(?:[/?#]|$)`);
export const ROOT_SEGMENT_RE = new RegExp(
  `^(?:/${LANG_RE_GROUP})?(?:/${APP_LOCALE_RE_GROUP})?/(?<root>[a-z0-9-]+)(?:[/?#]|$)`,
);

const PATH_PREFIXES: ReadonlySet<string> = new Set([...SupportedLanguagesList, ...PREFIXED_APP_LOCALES]);

/** The first piece of a path that is neither a language nor an app locale. */
export function rootPieceOf(path: string): string | undefined {
  return path.split('/').find((piece) => piece && !PATH_PREFIXES.has(piece));
}

export function buildAppLocaleRoute(route: string): string {
  return `/:appLocale${APP_LOCALE_RE_GROUP}?${stripAppLocalePrefix(route)}`;
}

/** A pattern that matches the route in every language and app locale. */
export function buildRoute(route: string): string {
  return `/:lang${LANG_RE_GROUP}?${buildAppLocaleRoute(route)}`;
}

/** Undoes `buildRoute`. */
// @unused
export function cleanRoutePath(pattern: string): string {
  return pattern.replace(/\/:lang\([A-Za-z_|]+\)\?/, '').replace(/\/:appLocale\([a-z|]+\)\?/, '');
}

/** The path without its language prefix and trailing slash. */
export function cleanRoute(path: string): string {
  return path.replace(ROOT_PATH_RE, '').replace(OTHER_PATHS_RE, '/').replace(/\/$/, '');
}

/** The default language has no prefix, unless `ignoreDefault` asks for one. */
export function buildUrlForLang(
  template: string,
  language: SupportedLanguage,
  ignoreDefault = false,
): string {
  const prefix = language === DEFAULT_LANGUAGE && !ignoreDefault ? '' : `/${language}`;
  return prefix + cleanRoute(template);
}

export function buildPathForLang(
  template: string,
  language: SupportedLanguage,
  params?: PathParams,
  ignoreDefault = false,
  caseSensitive = false,
): string {
  const fill = caseSensitive ? generatePath : generateLowerCasePath;
  return fill(buildUrlForLang(template, language, ignoreDefault), params);
}

/** A page's path in the current language; in lower case, values included, unless `caseSensitive`. */
export function buildPath(template: string, params?: PathParams, caseSensitive = false): string {
  return localizeAppLink(buildPathForLang(template, getLang(), params, false, caseSensitive));
}

export function localizeAppLink(path: string): string {
  return getIsAppLocaleLinksEnabled() ? localizeAppPath(path, getAppLocale()) : path;
}

/** Only the pages of games that use app locales change. */
export function localizeAppPath(path: string, locale: string): string {
  const game = fromGameUrlSegment(extractGameUrlSegmentFromPath(path) ?? '');
  return game && isAppLocaleGame(game) ? localizePath(path, locale) : path;
}

// @unused
export function extractLangFromPath(path: string): SupportedLanguage | null {
  const match = ROOT_PATH_RE.exec(path) ?? OTHER_PATHS_RE.exec(path);
  return validateStrEnumValue(SupportedLanguage, match?.[1]);
}

/** The first known game that is a whole segment anywhere in the path or address. */
export function extractGameFromPath(path: string): Game | null {
  return fromGameUrlSegment(GAME_RE.exec(path)?.[1] ?? '');
}

/** The first segment after the prefixes, where it can name a game: also one that only a manifest knows. */
export function extractGameUrlSegmentFromPath(path: string): string | null {
  const segment = ROOT_SEGMENT_RE.exec(path)?.groups?.root;
  return segment && !NON_GAME_ROOT_SEGMENTS.includes(segment) ? segment : null;
}

/** On the web app's origin only the path counts, not a game named in the query. */
// @unused
export function getSupportedGameFromUrl(url: Nullable<string>): Game | null {
  if (!url) return null;
  const searched = url.startsWith(getConfig().APP_ORIGIN) ? URL.parse(url)?.pathname : url;
  return extractGameFromPath(searched ?? '');
}

/** The path of a user's multi-game profile, as seen from one game. */
// @unused
export function makeMgpUrl(game: Game, username: string): string {
  const root = game === Game.MGP ? '' : `/${toGameUrl(game)}`;
  return buildPath(`${root}/profile/${username}`);
}
