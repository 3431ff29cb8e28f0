/*
 * Feeds single entries to `isValidManifest` for an app at 2.3.4, and checks both the verdict and
 * whether a malformed entry is logged.
 */
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, it } from 'vitest';
import { manifestOf } from '../../ngf/ngf.fixture';
import { isValidManifest } from './manifest-rules';

// A minimum of 2.3.4 compares equal and passes; 2.3.5 is turned down without a log line, being
// well-formed.
it.each([
  ['for exactly this app', manifestOf({ minDesktopVersion: '2.3.4' }), true, false],
  ['for the next patch', manifestOf({ minDesktopVersion: '2.3.5' }), false, false],
  ['that is no object', null, false, false],
  ['without windows', { ...manifestOf(), windows: null }, false, true],
  ['with a single id', { ...manifestOf(), gameIds: 1 }, false, true],
  ['with a number for a version', { ...manifestOf(), version: 2 }, false, true],
])('judges a manifest %s', (_, entry, isValid, isLogged) => {
  expect(isValidManifest(entry, '2.3.4')).toBe(isValid);
  expect(loggedText().includes('Invalid manifest structure for game: deadlock')).toBe(isLogged);
});
