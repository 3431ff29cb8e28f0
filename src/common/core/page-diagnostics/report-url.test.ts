/*
 * Checks what a report shows of an address: web addresses stay whole, file addresses lose the
 * user's folders.
 */
import { expect, test } from 'vitest';
import { gameOf, pagePathOf, stripLocalPaths, toReportUrl } from './report-url';

// Without a `build` folder in the path only the file name is left, which then also serves as the
// game. A leading language such as `de_de` is passed over.
test.each([
  {
    url: 'file:///C:/Users/ann/app/build/lol/windows/overlay/index.html',
    reported: 'file:…/lol/windows/overlay/index.html',
    path: '/lol/windows/overlay/index.html',
    game: 'lol',
  },
  {
    url: 'file:///C:/Users/ann/page.html',
    reported: 'file:…/page.html',
    path: '/page.html',
    game: 'page.html',
  },
  {
    url: 'https://app.test/de_de/tft/comps?a=1#b',
    reported: 'https://app.test/de_de/tft/comps?a=1#b',
    path: '/de_de/tft/comps',
    game: 'tft',
  },
  { url: 'https://app.test', reported: 'https://app.test', path: '/', game: 'root' },
  { url: '', reported: '', path: '', game: 'root' },
])('reports $url without the folders of the user', ({ url, reported, path, game }) => {
  expect([toReportUrl(url), pagePathOf(url), gameOf(url)]).toEqual([reported, path, game]);
});

test('hides the folders in every line of a call stack', () => {
  const stack =
    'at draw (file:///C:/Users/ann/build/a.js:1:2)\nat file:///C:/Users/ann/build/lol/build/b.js:3:4';
  // The match ends at the first `/build/`, so the later one in `lol/build/b.js` survives.
  expect(stripLocalPaths(stack)).toBe('at draw (file:…/a.js:1:2)\nat file:…/lol/build/b.js:3:4');
});
