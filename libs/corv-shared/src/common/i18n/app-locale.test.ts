/*
 * Checks reading, removing and replacing the locale prefix of a path, and the order in which the
 * current locale is looked up.
 */
import { expect, test } from 'vitest';
import { cases } from '../../cases.fixture';
import {
  getAppLocale,
  getAppLocaleFromPath,
  localizePath,
  setAppLocaleResolver,
  stripAppLocalePrefix,
} from './app-locale';

// Without a leading slash the second segment is read, here "x".
cases(getAppLocaleFromPath, [['/de/x'], 'de'], [['de/x'], 'en']);
// Whole segments are compared, so "dex" is no prefix.
cases(
  stripAppLocalePrefix,
  [['/de'], '/'],
  [['/de/a/b'], '/a/b'],
  [['/dex/a'], '/dex/a'],
  [['/en/a'], '/en/a'],
);
cases(
  localizePath,
  [['/', 'de'], '/de'],
  [['lol', 'de'], '/de/lol'],
  [['/de/lol', 'en'], '/lol'],
  [['/de/x', 'fr'], '/fr/x'],
);

test('a resolver without an answer leaves the stored locale', () => {
  setAppLocaleResolver(() => 'de');
  expect(getAppLocale()).toBe('de');
  setAppLocaleResolver(() => null);
  expect(getAppLocale()).toBe('en');
});
