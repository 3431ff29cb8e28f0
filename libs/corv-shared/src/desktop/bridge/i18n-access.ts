import type { Terms, TranslationsMap } from '../../common/i18n/translations';

/** The user's language and the tables that ship with the app. Pages do the translating. */
export interface I18nAccess {
  getCurrentLang(): string;
  /** Announced as `LANGUAGE_CHANGED`. */
  setCurrentLang(lang: string): void;
  /** All that has been loaded so far. */
  getTranslationsMap(): TranslationsMap;
  /** An empty table when there is no such file; no other language stands in. */
  loadTranslationsForGame(lang: string, game: string): Promise<Terms>;
}
