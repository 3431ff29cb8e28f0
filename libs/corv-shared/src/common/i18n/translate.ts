import type { Nullable } from '../types/lang';
import { createDict } from '../utils/object';
import { escapeRegExp } from '../utils/regexp';
import { isNode } from '../utils/run-context';
import { getLang } from './current-language';
import { getTranslation, type Terms } from './translations';

export type TranslationParams = Readonly<Record<string, Nullable<string | number | boolean>>>;

// Overlays translate on every redraw, and the code knows only a few parameter names.
const placeholders = new Map<string, RegExp>();
let translates = createDict<string>();

/** The English text in the current language, or itself without a translation, with its `{{name}}`s filled. */
export function t(term: string, params?: TranslationParams): string {
  return getStringTranslationForLang(getLang(), term, params) || term;
}

export function getStringTranslationForLang(
  language: string,
  term: string,
  params?: TranslationParams,
): string {
  const text = getTranslation(language, term) || term;
  if (isNode) addTranslation(term, text);
  return params ? applyStringParams(text, params) : text;
}

/** Names and values are taken literally. A placeholder without a parameter stays as it is written. */
export function applyStringParams(text: string, params: TranslationParams): string {
  let filled = text;
  for (const [name, value] of Object.entries(params)) {
    const placeholder = placeholders.get(name) ?? genParamKey(name);
    placeholders.set(name, placeholder);
    filled = filled.replace(placeholder, () => String(value ?? ''));
  }
  return filled;
}

export function genParamKey(name: string): RegExp {
  return new RegExp(`\\{\\{\\s*${escapeRegExp(name)}\\s*\\}\\}`, 'gi');
}

/** The terms that were asked for outside pages, with the texts found. */
// @unused
export function getTranslates(): Terms {
  return translates;
}

// @unused
export function resetTranslates(): void {
  translates = createDict();
}

export function addTranslation(term: string, text: string): void {
  translates[term] = text;
}
