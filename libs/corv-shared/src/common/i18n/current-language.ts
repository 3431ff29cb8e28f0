import { DEFAULT_LANGUAGE, type SupportedLanguage } from './languages';

let current: SupportedLanguage = DEFAULT_LANGUAGE;

/** The language of this process or page. The main process keeps the default, whatever the user's setting. */
export function getLang(): SupportedLanguage {
  return current;
}

export function setLang(language: SupportedLanguage): void {
  current = language;
}
