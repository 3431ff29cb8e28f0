/** From the English text to its translation, which is empty where there is none. */
export type TranslationTable = Record<string, string>;

/** By language, then by game. */
export type LoadedTranslations = Record<string, Record<string, TranslationTable>>;

/** The user's language and the tables that ship with the app. Pages do the translating. */
export interface I18nAccess {
  getCurrentLang(): string;
  /** Announced as `LANGUAGE_CHANGED`. */
  setCurrentLang(lang: string): void;
  /** All that has been loaded so far. */
  getTranslationsMap(): LoadedTranslations;
  /** An empty table when there is no such file; no other language stands in. */
  loadTranslationsForGame(lang: string, game: string): Promise<TranslationTable>;
}
