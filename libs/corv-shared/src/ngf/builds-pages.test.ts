import { expect, it } from 'vitest';
import { favoriteBuildsPath, makePathWithQueryParams } from './builds-pages';

it.each([
  [{ b: 'x y', a: 1, c: null }, '/p?a=1&b=x%20y'],
  [{ a: null, b: undefined }, '/p'],
])('writes the query %j', (params, path) => {
  expect(makePathWithQueryParams('/p', params)).toBe(path);
});

it('puts the pages of a game that the app does not know under its slug', () => {
  expect(favoriteBuildsPath('new-game')).toBe('/new-game/profile?favorite=FAVORITE');
});
