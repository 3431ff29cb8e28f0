import { SECOND } from '../consts/time';
import { SupportedLanguage } from '../i18n/languages';
import { validateStrEnumValue } from '../utils/enums';

const SIMPLIFIED_CHINESE_TAG = 'zh-hans-CH';

/** Rounds up. */
// @unused
export function toUnixTimestamp(ms: number): number {
  return Math.ceil(toSeconds(ms));
}

export function toMilliSeconds(seconds: number): number {
  return seconds * SECOND;
}

export function toSeconds(ms: number): number {
  return ms / SECOND;
}

/** "pt_br" gives "pt". */
export function toIso639_1(language: string): string {
  return language.split('_')[0] ?? language;
}

/** The language tag (by BCP 47, whatever the name says) of one of our codes: "pt_br" gives "pt-BR". */
export function toBCP_78(language: string, addTerritory = true): string {
  if (language === SupportedLanguage.ZH_CHS) return addTerritory ? SIMPLIFIED_CHINESE_TAG : 'zh-hans';
  // Without their territory these two would be taken for another variety.
  if (language === 'zh_tw' || language === 'es_mx') return language.replace('_', '-');
  const [name = language, territory] = language.split('_');
  return addTerritory && territory ? `${name}-${territory.toUpperCase()}` : name;
}

// @unused
export function fromBcp_78(tag: string): SupportedLanguage | null {
  if (tag === SIMPLIFIED_CHINESE_TAG) return SupportedLanguage.ZH_CHS;
  return validateStrEnumValue(SupportedLanguage, tag.replace('-', '_').toLowerCase());
}
