/*
 * Pins how queries are merged, sorted and encoded.
 */
import { expect, test } from 'vitest';
import { cases } from '../../cases.fixture';
import { makePathWithQueryParams, mutatePathQueryParams } from './query-string';

// In the second case the hash is cut before the query is sought, so its question mark counts for
// nothing; z keeps both values, and the given a replaces 2.
cases(
  mutatePathQueryParams,
  [['/lol#top', {}], '/lol?'],
  [['/lol?z=1&a=2&z=3#x?y', { a: 'b c&d' }], '/lol?a=b%20c%26d&z=1&z=3'],
  [['/lol?bare&empty=&eq=a=b&gone=1', { gone: undefined, list: [] }], '/lol?bare&empty=&eq=a%3Db'],
  [['/lol?q=a+b&bad=100%', {}], '/lol?bad=100%25&q=a%20b'],
  [['/lol?__proto__=1&constructor=2', {}], '/lol?__proto__=1&constructor=2'],
);

test.each([
  [{ b: 'x y', a: 1, c: null }, '/p?a=1&b=x%20y'],
  [{ a: null, b: undefined }, '/p'],
])('writes the query %j', (params, path) => {
  expect(makePathWithQueryParams('/p', params)).toBe(path);
});
