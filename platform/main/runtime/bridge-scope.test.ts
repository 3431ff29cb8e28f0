/*
 * Checks which addresses `isInScope` accepts for one web origin and one folder, with near misses
 * in host, port, scheme and path.
 */
import { expect, test } from 'vitest';
import { isInScope } from './bridge-scope';

/**
 * The folder has a small drive letter and `%7E` where the addresses have `C:` and `~`, so both
 * sides must be normalised to match.
 */
const SCOPE = ['https://app.example', 'file:///c:/Users/J%C3%B6rg%7E1/build'];

test.each([
  ['https://app.example/lol?to=1#top', true],
  ['file:///C:/Users/J%C3%B6rg~1/build/offline/index.html', true],
  ['https://app.example.evil.test/', false],
  ['https://app.example@evil.test/', false],
  ['https://app.example:8443/', false],
  ['http://app.example/', false],
  ['blob:https://app.example/1', false],
  ['file:///C:/Users/J%C3%B6rg~1/build-other/index.html', false],
  ['file:///C:/Users/J%C3%B6rg~1/build/..%2Fdownload.html', false],
  ['file://server/C:/Users/J%C3%B6rg~1/build/index.html', false],
  ['about:blank', false],
  ['', false],
])('%s is in scope: %s', (address, expected) => {
  expect(isInScope(address, SCOPE)).toBe(expected);
});
