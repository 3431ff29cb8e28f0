/*
 * Checks how paths are filled, stripped of their prefixes, searched for a game and built for the
 * current language. The language, the app locale and its switch are shared module state that
 * `buildPath` reads.
 */
import { afterEach, expect, test } from 'vitest';
import { cases } from '../../cases.fixture';
import { setAppLocale, setIsAppLocaleLinksEnabled } from '../i18n/app-locale';
import { setLang } from '../i18n/current-language';
import { AppPath } from '../types/url';
import { getConfig } from './config/config';
import { generatePath } from './generate-path.utils';
import {
  buildPath,
  buildRoute,
  cleanRoute,
  cleanRoutePath,
  extractGameFromPath,
  extractGameUrlSegmentFromPath,
  extractLangFromPath,
  getSupportedGameFromUrl,
  makeMgpUrl,
  rootPieceOf,
} from './url';

// Without this reset, the last test's 'fr_fr' and 'de' would leak into whatever runs after it.
afterEach(() => {
  setLang('en_us');
  setAppLocale('en');
  setIsAppLocaleLinksEnabled(false);
});

// 0 and false are values and fill their place, while null leaves it out. `:constructor` shows that
// names inherited from Object do not count as parameters.
cases(
  generatePath,
  [[AppPath.LOL_TIERS_LIST, { role: 'top' }], '/lol/tier-list/top'],
  [
    [AppPath.TFT_SUMMONER_PAGE, { region: 'euw', urlRiotId: 'A b', section: 'other' }],
    '/tft/summoner/euw/A b/other',
  ],
  [[buildRoute('/lol'), { lang: 'de_de' }], '/de_de/lol'],
  [['/:a/:b/:c/:constructor', { a: 0, b: false, c: null }], '/0/false'],
  [['/'], '/'],
  [['a//b/'], 'a/b'],
  [['*'], ''],
  [['/lol*', { '*': 'x' }], '/lol/x'],
  [['/*/b??/:id.json', { '*': 'x', id: 1 }], '/*/b?/:id.json'],
);
// '/de_delol' stays whole because a language only counts as a full segment.
cases(
  cleanRoute,
  [['/'], ''],
  [['/en_us'], ''],
  [['/de_de/'], ''],
  [['/de_delol'], '/de_delol'],
  [['/de_de/lol/'], '/lol'],
);
cases(cleanRoutePath, [[buildRoute('/de/deadlock/:id')], '/deadlock/:id']);
cases(extractLangFromPath, [['/zh_chs'], 'zh_chs'], [['/de_de/lol'], 'de_de'], [['/lol/de_de'], null]);
cases(
  extractGameFromPath,
  [['/foo/lol'], 'lol'],
  [['/lol-stats'], null],
  [['https://host/poe-2?x'], 'poe-2'],
  [['/de_de/profile/lol'], 'profile'],
);
// 'new-game' is accepted without being a known game; '/Lol' fails on its capital.
cases(
  extractGameUrlSegmentFromPath,
  [['/login'], null],
  [['/de_de/de/deadlock'], 'deadlock'],
  [['/new-game#x'], 'new-game'],
  [['/Lol'], null],
);
cases(
  rootPieceOf,
  [['/de_de/lol/champions'], 'lol'],
  [['/de/fr_fr/deadlock'], 'deadlock'],
  [['/New%20game'], 'New%20game'],
  [['/de_de/'], undefined],
);
// On our own origin the query is ignored, so `to=/lol` names no game there, but in a bare path it
// does.
cases(
  getSupportedGameFromUrl,
  [[`${getConfig().APP_ORIGIN}/login?to=/lol`], null],
  [[`${getConfig().APP_ORIGIN}/tft`], 'tft'],
  [['/login?to=/lol'], 'lol'],
  [[null], null],
);
cases(makeMgpUrl, [['profile', 'Ann'], '/profile/ann'], [['tft', 'Ann'], '/tft/profile/ann']);
cases(
  buildPath,
  [['/'], ''],
  [['/fr_fr/lol/:id/', { id: 'Ab' }], '/lol/ab'],
  [['/lol/:id', { id: 'Ab' }, true], '/lol/Ab'],
);

// While the switch is off, the app locale 'de' has no effect. Once on, it goes in front of the
// language, and '/lol' and '/profile' stay without it.
test('a path takes the current language, and the app locale only for the games that use one', () => {
  setLang('fr_fr');
  setAppLocale('de');
  expect([buildPath('/'), buildPath('/deadlock')]).toEqual(['/fr_fr', '/fr_fr/deadlock']);
  setIsAppLocaleLinksEnabled(true);
  expect(['/deadlock', '/lol', '/profile'].map((path) => buildPath(path))).toEqual([
    '/de/fr_fr/deadlock',
    '/fr_fr/lol',
    '/fr_fr/profile',
  ]);
});
