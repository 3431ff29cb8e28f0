/*
 * Checks that a slug the app does not know goes into the favorites path unchanged.
 */
import { expect, it } from 'vitest';
import { favoriteBuildsPath } from './builds-pages';

it('puts the pages of a game that the app does not know under its slug', () => {
  expect(favoriteBuildsPath('new-game')).toBe('/new-game/profile?favorite=FAVORITE');
});
