import { type EnumValue, getStrEnumValues } from '../utils/enums';

export const SupportedLanguage = {
  CS_CZ: 'cs_cz',
  DE_DE: 'de_de',
  EN_US: 'en_us',
  ES_ES: 'es_es',
  FR_FR: 'fr_fr',
  IT_IT: 'it_it',
  HU_HU: 'hu_hu',
  EL_GR: 'el_gr',
  JA_JP: 'ja_jp',
  KO_KR: 'ko_kr',
  PL_PL: 'pl_pl',
  PT_BR: 'pt_br',
  RO_RO: 'ro_ro',
  RU_RU: 'ru_ru',
  TR_TR: 'tr_tr',
  ZH_CHS: 'zh_chs',
} as const;
export type SupportedLanguage = EnumValue<typeof SupportedLanguage>;

/** Each language's name for itself, in the order of the language menu. */
// @unused
export const SupportedLanguageNames: Readonly<Record<SupportedLanguage, string>> = {
  cs_cz: 'čeština',
  de_de: 'Deutsch',
  en_us: 'English',
  ru_ru: 'Русский',
  es_es: 'Español',
  fr_fr: 'Français',
  it_it: 'Italiano',
  hu_hu: 'Magyar',
  el_gr: 'Ελληνικά',
  ja_jp: '日本語',
  ko_kr: '한국어',
  pl_pl: 'Polski',
  ro_ro: 'Română',
  pt_br: 'Português',
  tr_tr: 'Türkçe',
  zh_chs: '简体中文',
};

export const SupportedLanguagesList: readonly SupportedLanguage[] = getStrEnumValues(SupportedLanguage);

export const DEFAULT_LANGUAGE = SupportedLanguage.EN_US;

/** The version part in the names of the translation files. */
// @unused
export const DEFAULT_LANGUAGE_VERSION = 'latest';
