/*
 * Checks the paths as whole strings, which pins lower case, left-out segments, encoding and
 * queries at once.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { setLang } from '@corvantile/corv-shared/common/i18n/current-language';
import { DEFAULT_LANGUAGE } from '@corvantile/corv-shared/common/i18n/languages';
import { expect, onTestFinished, test } from 'vitest';
import {
  genChampionPath,
  genHomePagePath,
  genItemsPath,
  genPostGameWebPath,
  genProfilePath,
  genTierListPath,
  genVrxPath,
} from './paths';

// The query keeps its capitals while the path loses them, and a null role leaves no empty segment.
cases(
  genChampionPath,
  [['Ahri'], '/lol/champions/ahri/build'],
  [
    ['Ahri', 'counters', { rank: 'GoldPlus' }, 'MID', 'Zed'],
    '/lol/champions/ahri/counters/mid/vs-zed?rank=GoldPlus',
  ],
  [['Ahri', undefined, {}, null, 'Zed'], '/lol/champions/ahri/build/vs-zed'],
);
// Encoded characters end up in lower case too, `%2F` as `%2f`.
cases(genProfilePath, [
  ['EUW', 'Some Player/?', 'EUW1'],
  '/lol/profile/euw/some%20player%2f%3f-euw1/overview',
]);
// The space stays as it is here.
cases(genVrxPath, [['EUW', 'Some Player', 'EUW1'], '/lol/vrx/euw/some player-euw1']);
cases(genPostGameWebPath, [['NA', 'A', 'B', 'NA1_7'], '/lol/match/na/a-b/na1_7']);
cases(
  genTierListPath,
  [[], '/lol/tier-list'],
  [['low-elo', 'ADC'], '/lol/tier-list/adc'],
  [['high-elo', 'ADC'], '/lol/tier-list/high-elo/adc'],
);
// The empty list drops its key.
cases(genItemsPath, [[{ tags: ['AD', 'crit'], none: [] }], '/lol/items?tags=AD%2Ccrit']);

test('a path begins with the language unless that is the default', () => {
  // The language is shared state; registered before the change, the reset also runs when the
  // expectation fails.
  onTestFinished(() => setLang(DEFAULT_LANGUAGE));
  setLang('de_de');
  expect(genHomePagePath()).toBe('/de_de/lol');
});
