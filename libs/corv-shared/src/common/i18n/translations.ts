import type { Nullable } from '../types/lang';
import { getPageGlobal } from '../utils/dom';
import { createDict } from '../utils/object';

/** Translated texts by their English source text. One translation file holds one of these. */
export type Terms = Record<string, string>;
/** Terms by language code, then by game slug. */
export type TranslationsMap = Record<string, Record<string, Terms>>;
/** Terms by language code, the games merged. */
type FlatTranslations = Record<string, Terms>;

interface PageI18nState {
  translationsMap?: Nullable<TranslationsMap>;
}

const translationsLoadedForGames = new Set<string>();
const languages = syncLanguagesCache(getPageGlobal<PageI18nState>('__APP_I18N__'));

export function getTranslation(language: string, term: string): string | undefined {
  return languages[language]?.[term];
}

/** Merges the terms over those that the language has. */
// @unused
export function addLanguage(language: string, terms: Terms): void {
  languages[language] = createDict(languages[language], terms);
}

/** Replaces the languages that the map names and leaves the others. */
export function setLanguages(map: TranslationsMap): void {
  for (const language of Object.keys(map)) delete languages[language];
  Object.assign(languages, convertGamesTranslationsToFlatTranslations(map));
}

/** The live store. */
// @unused
export function getLanguages(): FlatTranslations {
  return languages;
}

// @unused
export function hasLanguage(language: string): boolean {
  return language in languages;
}

/** Where two games share a term the later one wins. Every game in the map counts as loaded from then on. */
export function convertGamesTranslationsToFlatTranslations(map: TranslationsMap): FlatTranslations {
  const flat = createDict<Terms>();
  for (const [language, games] of Object.entries(map)) {
    for (const [game, terms] of Object.entries(games)) {
      addTranslationsLoadedForGames(game);
      Object.assign((flat[language] ??= createDict()), terms);
    }
  }
  return flat;
}

export function syncLanguagesCache(state: Nullable<PageI18nState>): FlatTranslations {
  return convertGamesTranslationsToFlatTranslations(state?.translationsMap ?? {});
}

/** Whether the game's translations were loaded, in any language. */
// @unused
export function hasGame(game: string): boolean {
  return translationsLoadedForGames.has(game);
}

export function addTranslationsLoadedForGames(game: string): void {
  translationsLoadedForGames.add(game);
}
