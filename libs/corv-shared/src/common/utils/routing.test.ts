/*
 * Checks that route templates recognise concrete paths, and that a link counts as active on the
 * right pages. The tables pair fixed inputs with results, while the last test walks through the
 * values of AppPath, so a new route is covered without an edit here.
 */
import { expect, test } from 'vitest';
import { cases } from '../../cases.fixture';
import { AppPath } from '../types/url';
import { generatePath } from './generate-path.utils';
import { matchRoute } from './route-matching';
import { isRouteActive } from './routing';
import { buildRoute } from './url';

cases(
  matchRoute,
  [
    [buildRoute(AppPath.TFT_COMPOSITION_GUIDE), '/de_de/tft/set18/comps-guide/A%20b'],
    { lang: 'de_de', set: 'set18', compositionSlug: 'A b' },
  ],
  [[AppPath.LOL_VRX_SUMMONER_PAGE, '/lol/vrx/euw/100%-euw'], { region: 'euw', urlRiotId: '100%-euw' }],
  [[AppPath.LOL_PROFILE_SUMMONER_PAGE, '/lol/profile/euw/a-b/other'], null],
  [[AppPath.MULTI_GAME_PROFILE_SUFFIXED, '/profile/ann'], null],
  [[AppPath.NOT_FOUND_ROUTE, '/any/path'], { rest: 'any/path' }],
);
// The path /lol-stats fails although isExact is off, because a prefix match must end at a segment
// boundary.
cases(
  isRouteActive,
  [[{ linkUrl: '/lol/items', pathname: '/de_de/lol/items', isExact: true }], true],
  [[{ linkUrl: '/lol', pathname: '/lol/items' }], true],
  [[{ linkUrl: '/lol', pathname: '/lol/items', isExact: true }], false],
  [[{ linkUrl: '/lol', pathname: '/lol-stats' }], false],
  [[{ linkUrl: '/', pathname: '/de_de', isExact: true }], true],
  [[{ linkUrl: '/tft?tier=a+b', pathname: '/tft', search: '?tier=a+b' }], true],
  [[{ linkUrl: '/tft?tier=a', pathname: '/tft', search: '?tier=b' }], false],
  [[{ linkUrl: '/lol/c++', pathname: '/lol/c++' }], true],
);

test('every route recognises its own path, with and without a language', () => {
  for (const template of Object.values(AppPath)) {
    const names = template.match(/(?<=:)\w+/g) ?? [];
    const path = generatePath(
      template,
      Object.fromEntries(names.map((name) => [name, name === 'section' ? 'overview' : 'ann-abc123'])),
    );
    // The template doubles as the assertion message, so a failure inside the loop tells which
    // route broke.
    expect(matchRoute(template, path), template).not.toBeNull();
    expect(matchRoute(buildRoute(template), `/ja_jp${path}`), template).not.toBeNull();
  }
});
