// The pages of the newer games carry a short app locale ("/de/deadlock") where the first four carry
// a language code ("/de_de/lol").

import { Game } from '../types/game';
import type { Nullable } from '../types/lang';
import { objectKeys } from '../utils/object';

export const APP_LOCALE_LABELS = { en: 'english', de: 'german' } as const;
export type AppLocale = keyof typeof APP_LOCALE_LABELS;

export const DEFAULT_APP_LOCALE: AppLocale = 'en';
export const SUPPORTED_APP_LOCALES: readonly AppLocale[] = objectKeys(APP_LOCALE_LABELS);
/** The default locale never shows in a path. */
export const PREFIXED_APP_LOCALES: readonly AppLocale[] = SUPPORTED_APP_LOCALES.filter(
  (locale) => locale !== DEFAULT_APP_LOCALE,
);

export const LEGACY_LANGUAGE_GAMES: ReadonlySet<Game> = new Set([
  Game.LOL,
  Game.TFT,
  Game.VALORANT,
  Game.DESTINY_2,
]);

type AppLocaleResolver = () => Nullable<AppLocale>;

let areLinksEnabled = false;
let storedLocale: AppLocale = DEFAULT_APP_LOCALE;
let resolveLocale: AppLocaleResolver | null = null;

export function isLegacyLanguageGame(game: Game): boolean {
  return LEGACY_LANGUAGE_GAMES.has(game);
}

export function isAppLocaleGame(game: Game): boolean {
  return game !== Game.MGP && !isLegacyLanguageGame(game);
}

// @unused
export function toAppLocale(text: Nullable<string>): AppLocale | null {
  return SUPPORTED_APP_LOCALES.find((locale) => locale === text) ?? null;
}

export function toPrefixedAppLocale(text: Nullable<string>): AppLocale | null {
  return PREFIXED_APP_LOCALES.find((locale) => locale === text) ?? null;
}

// @unused
export function getAppLocaleFromPath(path: string): AppLocale {
  return toPrefixedAppLocale(path.split('/')[1]) ?? DEFAULT_APP_LOCALE;
}

export function stripAppLocalePrefix(path: string): string {
  const [, first, ...rest] = path.split('/');
  return toPrefixedAppLocale(first) ? `/${rest.join('/')}` : path;
}

/** The path with this locale's prefix in the place of any that it had. */
export function localizePath(path: string, locale: string): string {
  const bare = stripAppLocalePrefix(path.startsWith('/') ? path : `/${path}`);
  if (locale === DEFAULT_APP_LOCALE) return bare;
  return bare === '/' ? `/${locale}` : `/${locale}${bare}`;
}

export function getIsAppLocaleLinksEnabled(): boolean {
  return areLinksEnabled;
}

// @unused
export function setIsAppLocaleLinksEnabled(isEnabled: boolean): void {
  areLinksEnabled = isEnabled;
}

export function getAppLocale(): AppLocale {
  return resolveLocale?.() ?? storedLocale;
}

// @unused
export function setAppLocale(locale: AppLocale): void {
  storedLocale = locale;
}

/** A resolver's answer comes before the stored locale. */
// @unused
export function setAppLocaleResolver(resolver: AppLocaleResolver | null): void {
  resolveLocale = resolver;
}
