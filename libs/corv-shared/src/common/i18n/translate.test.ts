/*
 * Checks looking up terms, filling their placeholders and replacing languages in the shared
 * translation store. Language and translations are module state, so they are set anew before each
 * test.
 */
import { beforeEach, expect, test } from 'vitest';
import { cases } from '../../cases.fixture';
import { setLang } from './current-language';
import { getTranslates, resetTranslates, t } from './translate';
import {
  addLanguage,
  getTranslation,
  hasGame,
  hasLanguage,
  setLanguages,
  type TranslationsMap,
} from './translations';

beforeEach(() => {
  setLang('de_de');
  setLanguages({
    de_de: { lol: { 'Hi {{name}}': 'Hallo {{ NAME }}', Empty: '', Gold: 'Geld' }, tft: { Gold: 'Münzen' } },
  });
});

// Values go in literally, even when they look like replacement patterns, and a dot in a key
// matches no other character. Zero fills a placeholder but an empty string leaves it standing. An
// empty translation falls back to the term, and for "Gold" the text of tft wins over that of lol.
cases(
  t,
  [['Hi {{name}}', { name: '$& \\1' }], 'Hallo $& \\1'],
  [['{{a}} {{a}} {{other}}', { a: 0 }], '0 0 {{other}}'],
  [['{{$1}} {{axb}}', { $1: 'x', 'a.b': 'y' }], 'x {{axb}}'],
  [['{{a}}', { a: '' }], '{{a}}'],
  [['Empty'], 'Empty'],
  [['Gold'], 'Münzen'],
  [['constructor'], 'constructor'],
);

// An emptied language no longer counts as present, yet the game it held is still known.
test('a map replaces the languages that it names and no others', () => {
  addLanguage('fr_fr', {});
  setLanguages({ de_de: {} });
  expect([hasLanguage('de_de'), hasLanguage('fr_fr'), hasGame('tft')]).toEqual([false, true, true]);
});

test('__proto__ is a language, a game and a term like any other', () => {
  // JSON.parse makes "__proto__" an own key, where an object literal would set the prototype
  // instead.
  setLanguages(JSON.parse('{"__proto__":{"__proto__":{"__proto__":"x"}}}') as TranslationsMap);
  expect(getTranslation('__proto__', '__proto__')).toBe('x');
  expect(hasLanguage('toString')).toBe(false);
});

test('outside pages the terms in use are recorded before they are filled', () => {
  // Clears the terms recorded by earlier tests, which would otherwise show up in the exact
  // comparison.
  resetTranslates();
  t('Hi {{name}}', { name: 'Ann' });
  expect(getTranslates()).toEqual({ 'Hi {{name}}': 'Hallo {{ NAME }}' });
});
